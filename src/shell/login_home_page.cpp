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
#include "shell/battle_mode_controller.h"

namespace {

constexpr const char* LoginChannels[] = {"taptap", "hykb"};

const char* BuildSettingOf(const std::string& channelId) {
  if (channelId == "taptap") return "CHANNEL_TAPTAP";
  if (channelId == "hykb") return "CHANNEL_HYKB";
  return "对应渠道 Define";
}

const char* OrEmpty(const std::string& text) { return IsBlank(text) ? "<empty>" : text.c_str(); }

}  // namespace

void BuildLoginPage(SceneObject& root) { AddOverlayCanvas(root, "LoginHomePage", 100).Add<LoginHomePage>(); }

void LoginHomePage::BuildContent() {
  kit::AddColor(Object(), "Sky", RectTransform::Fill(), Color::Hex(0x1b2027)).look.catchesHits = true;
  kit::AddPicture(Object(), "Background", RectTransform::AtBottom(0, 0, 1080, 1920), "scenes/scene-login");
  static constexpr struct {
    const char* picture;
    float x, y;
  } squad[] = {{"people/hero-engineer", -17, 946},
               {"people/hero-guard", 260, 942},
               {"people/hero-doctor", 476, 960},
               {"people/hero-sniper", 738, 952}};
  for (const auto& member : squad)
    kit::AddPicture(Object(), "Member", RectTransform::AtBottom(member.x, member.y, 340, 340),
                    member.picture);

  float top = 1520;
  for (const char* channel : LoginChannels) {
    if (!PlatformServiceFactory::IsChannelEnabled(channel)) continue;
    AddLoginButton(std::string("LoginButton_") + channel, RectTransform::AtBottom(170, top, 740, 148),
                   PlatformServiceFactory::GetChannelDisplayName(channel) + " 登录",
                   [this, channel = std::string(channel)] { LoginWithChannel(channel); });
    top -= 168;
  }
  if (App::DeveloperBuild())
    buttons_.emplace_back(kit::AddButton(Object(), "EditorStartButton", RectTransform::At(744, 24, 312, 96),
                                         {.text = "免登录", .size = 32, .frame = kit::Frame::ButtonSteel},
                                         [this] { LoginWithEditorBypass(); }));
  status_ = kit::AddLabel(Object(), "StatusText", RectTransform::AtBottom(90, 1690, 900, 130), "",
                          {.color = kit::colors::Quiet,
                           .vertical = TextVerticalAlign::Top,
                           .bold = false,
                           .wrap = true,
                           .minSize = 26});
}

Button& LoginHomePage::AddLoginButton(std::string name, const RectTransform::Options& place,
                                      const std::string& text, std::function<void()> login) {
  Button& button =
      kit::AddButton(Object(), std::move(name), place,
                     {.text = text, .size = 52, .scale = 1.5f, .sign = "signs/sign-enter", .signSize = 92},
                     std::move(login));
  buttons_.emplace_back(button);
  return button;
}

void LoginHomePage::OnEnable() {
  Object().FindOrAdd<CanvasGroup>().options = {};
  SetButtonsInteractable(!isLoggingIn_);
  if (LoginService::IsLoggedIn()) EnterMainPage();
}

void LoginHomePage::SetButtonsInteractable(bool interactable) {
  for (const auto& button : buttons_) button->SetInteractable(interactable);
}

void LoginHomePage::SetStatus(const std::string& message) {
  Log::Info("LoginHomePage", "{}", message);
  status_->SetText(message);
}

void LoginHomePage::LoginWithChannel(const std::string& channelId) {
  Log::Info("LoginHomePage", "Login button clicked: channel={}.", channelId);
  try {
    StartRoutine(Login(PlatformServiceFactory::CreateLoginProvider(channelId)));
  } catch (const std::exception& failure) {
    Log::Error("LoginHomePage", "Failed to create login provider for channel={}: {}", channelId,
               failure.what());
    SetStatus("登录渠道配置错误：" + channelId);
  }
}

void LoginHomePage::LoginWithEditorBypass() {
  StartRoutine(Login(std::make_shared<EditorBypassLoginProvider>()));
}

bool LoginHomePage::IsAvailable(const ILoginProvider& provider) {
  if (provider.IsAvailable()) return true;
  std::string message = provider.DisplayName() +
                        " 当前不可用。请检查 Android Scripting Define Symbols 是否为 " +
                        BuildSettingOf(provider.ChannelId()) + "。";
  Log::Warning("LoginHomePage", "{}", message);
  SetStatus(message);
  return false;
}

Routine LoginHomePage::Login(LoginProviderPtr provider) {
  if (isLoggingIn_ || !IsAvailable(*provider)) co_return;
  isLoggingIn_ = true;
  SetButtonsInteractable(false);
  SetStatus("正在登录：" + provider->DisplayName());

  Task<LoginResult> login = LoginService::LoginAsync(provider);
  co_await login;
  isLoggingIn_ = false;
  const LoginResult& result = login.Value();
  if (!result.success) {
    Log::Warning("LoginHomePage", "Login failed: provider={}, channelId={}, error={}.",
                 provider->DisplayName(), OrEmpty(result.channelId), OrEmpty(result.errorMessage));
    SetStatus(IsBlank(result.errorMessage) ? "登录失败。" : result.errorMessage);
    SetButtonsInteractable(true);
    co_return;
  }
  Log::Info("LoginHomePage", "Login success: provider={}, channelId={}, hasCredential={}.",
            provider->DisplayName(), result.channelId, !result.accessToken.empty());
  PlatformService::SetCurrent({result.channelId, provider->DisplayName(), provider});
  LoadLocalSave();
  SetStatus("登录成功。");
  EnterMainPage();
}

void LoginHomePage::LoadLocalSave() {
  SaveManager* saves = SaveManager::Instance();
  // A file that can't be loaded is kept aside by the save manager before anything else is written.
  if (saves && saves->HasCurrentSave() && !saves->LoadCurrent()) NotificationPanel::Push("读取存档失败。");
}

void LoginHomePage::EnterMainPage() {
  if (auto* modes = BattleModeController::Instance()) modes->ExitToMainMenu();
  // The camp lies behind it and can be touched at once.
  auto& group = Object().FindOrAdd<CanvasGroup>();
  group.options.blocksHits = false;
  Motions::Fade(group, 0, 0.25f).Real().OnDone([this] { Object().SetActive(false); });
}
