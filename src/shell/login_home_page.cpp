/*
 * Shows the login page and leads the player from it to the main menu. The channel buttons, the
 * current channel and the developer bypass differ only in the provider they pass to StartLogin,
 * which checks it, waits for the result, loads the local save and calls EnterMainPage.
 * `isLoggingIn_` allows one login at a time and decides whether the buttons react. A player who is
 * already logged in skips all this, as ApplyPresentation enters the main page directly.
 */
#include "shell/login_home_page.h"

#include "engine/anim/motion.h"
#include "engine/core/app.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/ui/canvas.h"
#include "kit/kit.h"
#include "kit/notification_panel.h"
#include "persistence/accounts/platform_service.h"
#include "persistence/save/save_manager.h"
#include "shell/main_menu_panel.h"
#include "shell/modes/battle_mode_controller.h"

namespace {

// Their order is also the order in which the buttons are placed.
constexpr const char* LoginChannels[] = {"taptap", "hykb"};

// Used just for the hint in IsAvailable; an unknown channel gets a general wording.
const char* ResolveExpectedDefine(const std::string& channelId) {
  if (channelId == "taptap") return "CHANNEL_TAPTAP";
  if (channelId == "hykb") return "CHANNEL_HYKB";
  return "对应渠道 Define";
}

// For log lines. The result may point into `text`, so it must not be kept longer than that string.
const char* OrEmpty(const std::string& text) { return IsBlank(text) ? "<empty>" : text.c_str(); }

}  // namespace

// The order of 100 puts the page above the interface canvas at 0.
LoginHomePage& BuildLoginPage(SceneObject& root) {
  return AddOverlayCanvas(root, "LoginHomePage", 100).Add<LoginHomePage>();
}

void LoginHomePage::BuildContent() {
  // Catches taps beside the buttons, which would otherwise reach the canvases below.
  kit::AddColor(Object(), "Sky", RectTransform::Fill(), Color::Hex(0x1b2027)).look.catchesHits = true;
  kit::AddPicture(Object(), "Background", RectTransform::AtBottom(0, 0, 1080, 1920), "scenes/scene-login");
  kit::AddPicture(Object(), "Title", RectTransform::AtBottom(120, 120, 840, 220), "ui/title");
  static constexpr struct {
    const char* picture;
    float x, y;
  } Squad[] = {{"people/hero-engineer", -17, 946},
               {"people/hero-guard", 260, 942},
               {"people/hero-doctor", 476, 960},
               {"people/hero-sniper", 738, 952}};
  for (const auto& member : Squad)
    kit::AddPicture(Object(), "Member", RectTransform::AtBottom(member.x, member.y, 340, 340),
                    member.picture);

  BuildPlatformButtons();
  editorStartButton_ = kit::AddButton(Object(), "EditorStartButton", RectTransform::At(744, 24, 312, 96),
                                      {.text = "免登录", .size = 32, .frame = kit::Frame::ButtonSteel},
                                      [this] { LoginWithEditorBypass(); });
  status_ = kit::AddLabel(Object(), "StatusText", RectTransform::AtBottom(90, 1690, 900, 130), "",
                          {.color = kit::colors::Quiet,
                           .vertical = TextVerticalAlign::Top,
                           .bold = false,
                           .wrap = true,
                           .minSize = 26});
}

void LoginHomePage::BuildPlatformButtons() {
  float top = 1520;
  // A copy, because the button's lambda needs the name long after the loop has ended.
  for (const std::string channel : LoginChannels) {
    const std::string name = "LoginButton_" + channel;
    Log::Info("LoginHomePage", "Bind platform button: index={}, channel={}, button={}.",
              platformButtons_.size(), channel, name);
    Button& button = kit::AddButton(Object(), name, RectTransform::AtBottom(170, top, 740, 148),
                                    {.text = PlatformServiceFactory::GetChannelDisplayName(channel) + " 登录",
                                     .size = 52,
                                     .scale = 1.5f,
                                     .sign = "signs/sign-enter",
                                     .signSize = 92},
                                    [this, channel] { LoginWithChannel(channel); });
    platformButtons_.push_back({channel, button});
    // Every channel gets a button, but a disabled one gives up its place: RefreshButtonVisibility
    // hides it and the next button is put on the same spot. With both enabled they stand at 1520
    // and 1352, a step of 148 for the button and 20 for the gap.
    if (PlatformServiceFactory::IsChannelEnabled(channel)) top -= 168;
  }
}

void LoginHomePage::OnEnable() {
  // EnterMainPage leaves the group with blocksHits off, so a page that is shown again starts from
  // the default options.
  Object().FindOrAdd<CanvasGroup>().options = {};
  RefreshButtonVisibility();
  ApplyPresentation();
}

void LoginHomePage::OnStart() {
  ApplyPresentation();
  MainMenuPanel::PreloadScreens();
  // Only worth preparing while the login, and the loading that follows it, are still to come.
  if (loadLocalSaveAfterLogin && !LoginService::IsLoggedIn()) SaveManager::Require().PrepareFirstLoad();
}

void LoginHomePage::ApplyPresentation() {
  if (LoginService::IsLoggedIn())
    EnterMainPage();
  else if (hideMainPageBeforeLogin && mainPageRoot)
    mainPageRoot->SetActive(false);
}

void LoginHomePage::RefreshButtonVisibility() {
  // The bypass needs both the setting and a developer build.
  editorStartButton_->Object().SetActive(showEditorBypassButton && App::DeveloperBuild());
  for (const LoginButtonBinding& binding : platformButtons_)
    binding.button->Object().SetActive(PlatformServiceFactory::IsChannelEnabled(binding.channelId));
  // Also brings the buttons back after a failed login, since StartLogin clears `isLoggingIn_`
  // before it calls this.
  SetButtonsInteractable(!isLoggingIn_);
}

void LoginHomePage::SetButtonsInteractable(bool interactable) {
  editorStartButton_->SetInteractable(interactable);
  for (const LoginButtonBinding& binding : platformButtons_) binding.button->SetInteractable(interactable);
}

void LoginHomePage::SetStatus(const std::string& message) {
  Log::Info("LoginHomePage", "{}", message);
  status_->SetText(message);
}

void LoginHomePage::LoginWithChannel(const std::string& channelId) {
  Log::Info("LoginHomePage", "Login button clicked: channel={}.", channelId);
  try {
    // The provider is created before StartLogin begins, so if that throws, `isLoggingIn_` is
    // untouched and the player can try again.
    StartRoutine(StartLogin(PlatformServiceFactory::CreateLoginProvider(channelId)));
  } catch (const std::exception& failure) {
    Log::Error("LoginHomePage", "Failed to create login provider for channel={}: {}", channelId,
               failure.what());
    SetStatus("登录渠道配置错误：" + channelId);
  }
}

void LoginHomePage::LoginWithCurrentChannel() { StartRoutine(StartLogin(PlatformService::Current().login)); }

void LoginHomePage::LoginWithEditorBypass() {
  StartRoutine(StartLogin(std::make_shared<EditorBypassLoginProvider>()));
}

// More than a query: a provider that is not available also puts the reason on the status line.
bool LoginHomePage::IsAvailable(const ILoginProvider& provider) {
  if (provider.IsAvailable()) return true;
  std::string message = provider.DisplayName() +
                        " 当前不可用。请检查 Android Scripting Define Symbols 是否为 " +
                        ResolveExpectedDefine(provider.ChannelId()) + "。";
  Log::Warning("LoginHomePage", "{}", message);
  SetStatus(message);
  return false;
}

// Takes the provider by value, so the coroutine holds its own pointer while it waits.
Routine LoginHomePage::StartLogin(LoginProviderPtr provider) {
  if (isLoggingIn_) co_return;
  if (!provider) {
    SetStatus("登录服务不存在。");
    co_return;
  }
  if (!IsAvailable(*provider)) co_return;
  // Set after the checks, so the early exits above leave the buttons usable.
  isLoggingIn_ = true;
  SetButtonsInteractable(false);
  SetStatus("正在登录：" + provider->DisplayName());

  Task<LoginResult> login = LoginService::LoginAsync(provider);
  co_await login;
  isLoggingIn_ = false;
  // Refers into `login`, which therefore has to stay in scope until the end.
  const LoginResult& result = login.Value();
  if (!result.success) {
    Log::Warning("LoginHomePage", "Login failed: provider={}, channelId={}, error={}.",
                 provider->DisplayName(), OrEmpty(result.channelId), OrEmpty(result.errorMessage));
    SetStatus(IsBlank(result.errorMessage) ? "登录失败。" : result.errorMessage);
    RefreshButtonVisibility();
    co_return;
  }
  // Logs whether a token came, never the token itself.
  Log::Info("LoginHomePage", "Login success: provider={}, channelId={}, hasCredential={}.",
            provider->DisplayName(), result.channelId, !result.accessToken.empty());
  PlatformService::SetCurrent({result.channelId, provider->DisplayName(), provider});
  // Comes before EnterMainPage, so the main menu opens on the loaded data.
  LoadLocalSaveIfNeeded();
  SetStatus("登录成功。");
  EnterMainPage();
}

// A player without a save passes silently. A save that can't be read brings a notice, but the
// login still goes on.
void LoginHomePage::LoadLocalSaveIfNeeded() {
  if (!loadLocalSaveAfterLogin) return;
  SaveManager& saves = SaveManager::Require();
  // The save manager backs up a file that fails to load before overwriting it.
  if (saves.HasCurrentSave() && !saves.LoadCurrent()) NotificationPanel::PushImportant("读取存档失败。");
}

void LoginHomePage::EnterMainPage() {
  // Undoes the hiding in ApplyPresentation, under the same conditions.
  if (hideMainPageBeforeLogin && mainPageRoot) mainPageRoot->SetActive(true);
  BattleModeController::Require().ExitToMainMenu();
  if (!hideLoginAfterSuccess) return;
  // The camp takes input during the fade.
  auto& group = Object().FindOrAdd<CanvasGroup>();
  group.options.blocksHits = false;
  // Switching the object off waits for the fade to end, as doing it at once would cut the fade
  // short.
  Motions::Fade(group, 0, 0.25f).Real().OnDone([this] { Object().SetActive(false); });
}
