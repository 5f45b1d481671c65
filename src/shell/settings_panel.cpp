/*
 * Builds and runs the settings dialog. Each button's click goes through one wrapper that begins a
 * command on the confirmation, calls the handler and then redraws everything from current state,
 * so handlers need not update the widgets themselves. Actions that overwrite data ask first and
 * act on a repeated click. Cloud work runs asynchronously under a busy flag that disables the
 * buttons, and its end restores them. Results of local saves and loads arrive through the save
 * manager's events, which cloud actions silence so that only their own message appears.
 */
#include "shell/settings_panel.h"

#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/data/files.h"
#include "items/gameplay_settings.h"
#include "kit/kit.h"
#include "kit/notification_panel.h"
#include "kit/sound/audio_manager.h"
#include "persistence/accounts/taptap_cloud_save_service.h"
#include "persistence/save/save_identity.h"
#include "persistence/save/save_manager.h"

namespace {

// The height differs by 128, which is the cloud row's 112 plus a gap of 16. With the row, it ends
// at 708 and the switches begin at 1160 - 44 - 380 = 736. Without it, the save row ends at 580 and
// the switches begin at 608. The gap is 28 both times, so a change to the row's height must be
// repeated here.
RectTransform::Options SettingsDialogPlace(bool withCloudRow) {
  return RectTransform::Anchored({0.5f, 0}, {0.5f, 0}, {0, 236}, {960, withCloudRow ? 1160.0f : 1032.0f});
}

std::string BuildStatusText() {
  const SaveManager& saves = SaveManager::Require();
  const std::string& provider = SaveIdentityHelper::CurrentProvider();
  const std::string& userId = SaveIdentityHelper::CurrentUserId();
  const std::string path = saves.GetCurrentSavePath();
  // Read only when ModifiedAt succeeds; otherwise the text shows a dash.
  Clock::Instant savedAt;
  return fmt::format("账号: {}\n状态: {}\n最近保存: {}\nTapTap 云存档: {}\n路径: {}",
                     SaveIdentityHelper::IsGuestAccount(provider, userId) ? "guest" : provider + ":" + userId,
                     saves.HasCurrentSave() ? "有存档" : "无存档",
                     Files::ModifiedAt(path, savedAt) ? Clock::LocalDateTime(savedAt) : "-",
                     TapTapCloudSaveService::IsAvailableForCurrentLogin() ? "可用" : "不可用", path);
}

// Shows the state three ways: in words, by the frame and by the opacity of the sign. The button
// needs a descendant named "Sign", because the lookup's result is used directly.
void ShowSwitch(Button& button, std::string_view label, bool on) {
  kit::SetButtonText(button, fmt::format("{}: {}", label, on ? "开启" : "关闭"));
  kit::SetFrame(button.Get<Image>(), on ? kit::Frame::ButtonOlive : kit::Frame::Plate);
  button.Object().FindDescendant("Sign")->Get<Image>().SetColor({1, 1, 1, on ? 1 : 0.45f});
}

}  // namespace

void SettingsPanel::OnBuild() {
  using kit::Frame;
  kit::AddVeil(Object());
  SceneObject& dialog =
      kit::AddFrame(Object(), "Dialog", SettingsDialogPlace(true), Frame::Panel, 1.5f).Object();
  dialog_ = dialog;
  kit::AddLabel(dialog, "Title", RectTransform::At(0, 22, 960, 84), "设置", {.size = 52, .shadow = true});
  kit::AddFrame(dialog, "StatusBlock", RectTransform::At(40, 116, 880, 324), Frame::Inset);
  statusText_ = kit::AddLabel(dialog, "StatusText", RectTransform::At(68, 128, 824, 300), "",
                              {.size = 28,
                               .color = kit::colors::Quiet,
                               .align = TextAlign::Left,
                               .vertical = TextVerticalAlign::Top,
                               .bold = false,
                               .wrap = true,
                               .minSize = 26});

  // Gives the buttons a common scale and sign size and wraps their handlers. The handler is
  // captured by value because the click comes long after this function has returned. BeginCommand
  // has to precede the handler, which may ask for or check a confirmation, and RefreshState has to
  // follow it to show the outcome.
  const auto add = [this](SceneObject& parent, const char* name, const kit::Place& place,
                          kit::ButtonLook look, void (SettingsPanel::*handler)()) -> Button& {
    look.scale = 1.5f;
    look.signSize = 64;
    return kit::AddButton(parent, name, place, look, [this, handler] {
      confirmation_.BeginCommand();
      (this->*handler)();
      RefreshState();
    });
  };
  saveButton_ = add(dialog, "SaveButton", RectTransform::At(40, 468, 432, 112),
                    {.text = "保存", .sign = "menu/set-save"}, &SettingsPanel::HandleClickSave);
  loadButton_ = add(dialog, "LoadButton", RectTransform::At(488, 468, 432, 112),
                    {.text = "读取存档", .frame = Frame::ButtonSteel, .sign = "menu/set-load"},
                    &SettingsPanel::HandleClickLoad);
  // The two cloud buttons share a parent so that RefreshState can hide them with one call.
  cloudRow_ = AddRect(dialog, "CloudRow", RectTransform::At(40, 596, 880, 112));
  cloudUploadButton_ =
      add(*cloudRow_, "CloudUploadButton", RectTransform::At(0, 0, 432, 112),
          {.text = "上传云存档", .frame = Frame::ButtonSteel, .sign = "menu/set-cloud-upload"},
          &SettingsPanel::HandleClickUploadCloudSave);
  cloudDownloadButton_ =
      add(*cloudRow_, "CloudDownloadButton", RectTransform::At(448, 0, 432, 112),
          {.text = "读取云存档", .frame = Frame::ButtonSteel, .sign = "menu/set-cloud-download"},
          &SettingsPanel::HandleClickDownloadCloudSave);

  // Anchored to the lower edge, which stays when the cloud row is left out.
  SceneObject& lower =
      AddRect(dialog, "Switches", RectTransform::Anchored({0.5f, 0}, {0.5f, 0}, {0, 44}, {880, 380}));
  bgmToggleButton_ = add(lower, "BgmToggleButton", RectTransform::At(0, 0, 432, 112),
                         {.text = "背景音乐", .sign = "menu/set-music", .isSwitch = true},
                         &SettingsPanel::HandleClickToggleBgm);
  sfxToggleButton_ =
      add(lower, "SfxToggleButton", RectTransform::At(448, 0, 432, 112),
          {.text = "音效", .sign = "menu/set-sound", .isSwitch = true}, &SettingsPanel::HandleClickToggleSfx);
  legendaryAutoLockToggleButton_ =
      add(lower, "LegendaryAutoLockToggleButton", RectTransform::At(0, 128, 880, 112),
          {.text = "传说物品自动加锁", .sign = "signs/sign-locked", .isSwitch = true},
          &SettingsPanel::HandleClickToggleLegendaryAutoLock);
  closeButton_ =
      add(lower, "CloseButton", RectTransform::At(224, 268, 432, 112),
          {.text = "关闭", .frame = Frame::ButtonSteel, .silent = true}, &SettingsPanel::HandleClickClose);
}

// Starts each opening without a pending question or a silenced message left from the last one. The
// events are connected before the first refresh.
void SettingsPanel::OnOpen(const std::any& context) {
  SlideAnimatedPanel::OnOpen(context);
  confirmation_.Withdraw();
  suppressNextSaveCompletedMessage_ = suppressNextLoadCompletedMessage_ = false;
  Listen(SaveManager::Require().SaveCompleted, [this] { HandleSaveCompleted(); });
  Listen(SaveManager::Require().LoadCompleted, [this] { HandleLoadCompleted(); });
  RefreshState();
}

void SettingsPanel::OnClose() {
  confirmation_.Withdraw();
  isCloudActionInProgress_ = false;
}

// Redraws the whole dialog from the services and the panel's own flags. It may be called at any
// time after OnBuild, and must be called after a change to the confirmation or the busy flag,
// because nothing else updates the captions and buttons.
void SettingsPanel::RefreshState() {
  const AudioManager& audio = AudioManager::Require();
  const bool cloud = TapTapCloudSaveService::IsAvailableForCurrentLogin();
  cloudRow_->SetActive(cloud);
  // Only the size is taken from the place. The switches hang on the lower edge and move up with it
  // when the cloud row is hidden.
  RectOf(*dialog_).SetSize(SettingsDialogPlace(cloud).size);
  statusText_->SetText(BuildStatusText());

  // While a question is open, the button concerned carries the confirming caption, which tells the
  // player which button to press again.
  kit::SetButtonText(*loadButton_, confirmation_.IsAsking(Overwrite::LocalLoad) ? "确认读取" : "读取存档");
  kit::SetButtonText(*cloudUploadButton_,
                     confirmation_.IsAsking(Overwrite::CloudUpload) ? "确认上传云存档" : "上传云存档");
  kit::SetButtonText(*cloudDownloadButton_,
                     confirmation_.IsAsking(Overwrite::CloudLoad) ? "确认读取云存档" : "读取云存档");
  ShowSwitch(*bgmToggleButton_, "背景音乐", audio.IsBgmEnabled());
  ShowSwitch(*sfxToggleButton_, "音效", audio.IsSfxEnabled());
  ShowSwitch(*legendaryAutoLockToggleButton_, "传说物品自动加锁", GameplaySettings::AutoLockLegendaryItems());

  const bool idle = !isCloudActionInProgress_;
  // The close button is disabled as well, so it cannot close the dialog during a cloud action.
  for (const Ref<Button>& button : {saveButton_, cloudUploadButton_, cloudDownloadButton_, bgmToggleButton_,
                                    sfxToggleButton_, legendaryAutoLockToggleButton_, closeButton_})
    button->SetInteractable(idle);
  // Kept out of the loop because loading also needs an existing save.
  loadButton_->SetInteractable(idle && SaveManager::Require().HasCurrentSave());
}

// Save and load. Success is reported by the save manager's events.

void SettingsPanel::HandleClickSave() {
  SaveManager& saves = SaveManager::Require();
  // Tells whether this very call made the save manager show a failure. If the flag goes from false
  // to true, the player has already been told and no second notice follows. If it was true
  // beforehand, as on a repeated failure, the short refusal is pushed here.
  const bool shownBefore = saves.HasShownSaveFailure();
  if (saves.SaveCurrent()) return;
  const bool shownNow = !shownBefore && saves.HasShownSaveFailure();
  if (!shownNow) NotificationPanel::PushRefusal("保存失败。");
}

void SettingsPanel::HandleClickLoad() {
  SaveManager& saves = SaveManager::Require();
  if (!saves.HasCurrentSave()) return NotificationPanel::PushRefusal("没有可读取的存档。");
  // The first click only asks, and Confirm returns false, so LoadCurrent is not reached. Once
  // confirmed, the load runs, and only its failure is reported here.
  if (confirmation_.Confirm(Overwrite::LocalLoad, "再次点击读取存档，将覆盖当前未保存进度。") &&
      !saves.LoadCurrent())
    NotificationPanel::PushRefusal("读取存档失败。");
}

void SettingsPanel::HandleSaveCompleted() {
  // Reads and clears the flag in one step, so a single event is silenced and the next save is
  // announced again.
  if (!std::exchange(suppressNextSaveCompletedMessage_, false)) NotificationPanel::Push("保存成功。");
  RefreshState();
}

void SettingsPanel::HandleLoadCompleted() {
  if (!std::exchange(suppressNextLoadCompletedMessage_, false)) NotificationPanel::Push("读取成功。");
  RefreshState();
}

// The cloud.

void SettingsPanel::HandleClickUploadCloudSave() {
  if (!TapTapCloudSaveService::IsAvailableForCurrentLogin())
    return NotificationPanel::Push(TapTapCloudSaveService::UnavailableText);
  // A second click goes straight to the upload, without looking up the cloud archive again.
  if (confirmation_.IsConfirmed(Overwrite::CloudUpload)) return UploadCloudSave();
  // Set before the routine starts, so that the buttons stay disabled during the lookup and a
  // second one cannot be started from them.
  isCloudActionInProgress_ = true;
  StartRoutine(UploadOrAsk());
}

// Asks only where the account already has an archive.
Routine SettingsPanel::UploadOrAsk() {
  constexpr float SecondsToRead = 1;
  const auto latest = TapTapCloudSaveService::GetLatestArchiveOrNullAsync();
  co_await latest;
  // Wraps the lookup's failure in a failed task, so that it gets the same log entry, message and
  // cleanup as a failed upload.
  if (latest.Failed()) co_return AwaitCloudAction(Task<ArchiveData>::Broken(latest.Failure()), UploadAction);
  // With no archive in the cloud there is nothing to overwrite, so no question is needed.
  if (!latest.Value()) co_return UploadCloudSave();
  // The result is not needed here: the answer is the next click, which HandleClickUploadCloudSave
  // recognises through IsConfirmed.
  confirmation_.Confirm(Overwrite::CloudUpload, "再次点击上传云存档，将覆盖云端已有的存档。");
  // Shows the confirming caption at once, while the busy flag still keeps the button disabled for
  // the reading time.
  RefreshState();
  co_await WaitReal(SecondsToRead);  // an impatient tap may come just after the answer
  isCloudActionInProgress_ = false;
  RefreshState();
}

void SettingsPanel::UploadCloudSave() {
  // Has to be set before the upload starts, so that a SaveCompleted event raised on the way does
  // not add a message of its own.
  suppressNextSaveCompletedMessage_ = true;
  AwaitCloudAction(TapTapCloudSaveService::UploadCurrentSaveAsync(), UploadAction);
}

void SettingsPanel::HandleClickDownloadCloudSave() {
  if (!TapTapCloudSaveService::IsAvailableForCurrentLogin())
    return NotificationPanel::Push(TapTapCloudSaveService::UnavailableText);
  // Unlike the upload, this asks without first checking what the cloud holds, because the local
  // progress is at stake in any case.
  if (!confirmation_.Confirm(Overwrite::CloudLoad, "再次点击读取云存档，将覆盖当前未保存进度和本机存档。"))
    return;
  suppressNextLoadCompletedMessage_ = true;
  AwaitCloudAction(TapTapCloudSaveService::DownloadLatestSaveAsync(),
                   {"download", "云存档读取成功。", "读取云存档失败: "});
}

// Common end of the cloud actions. It holds the busy flag until the task is done, then reports the
// result and releases the dialog.
void SettingsPanel::AwaitCloudAction(const Task<ArchiveData>& task, CloudAction action) {
  isCloudActionInProgress_ = true;
  // The panel may be gone when the task ends, so the callback holds a Ref and tests it before use.
  // The action is copied because the parameter does not outlive this call.
  task.Then([self = Ref<SettingsPanel>(this), action](const Task<ArchiveData>& done) {
    if (!self) return;
    if (done.Failed()) {
      // A warning: an empty cloud or a lost connection is no fault of the game.
      Log::Warning("SettingsPanel", "Cloud {} failed: {}", action.logName, done.Failure());
      NotificationPanel::PushRefusal(action.failurePrefix + done.Failure());
    } else {
      const auto orEmpty = [](const std::string& id) { return IsBlank(id) ? "<empty>" : id; };
      Log::Info("SettingsPanel", "Cloud {} success: uuid={}, fileId={}.", action.logName,
                orEmpty(done.Value().uuid), orEmpty(done.Value().fileId));
      NotificationPanel::Push(action.successText);
    }
    // Cleared on success and failure alike. If the action ended without raising its event, a flag
    // left set would swallow the message of the next ordinary save or load.
    self->suppressNextSaveCompletedMessage_ = self->suppressNextLoadCompletedMessage_ = false;
    self->isCloudActionInProgress_ = false;
    self->RefreshState();
  });
}

// Switches.

void SettingsPanel::HandleClickToggleBgm() {
  AudioManager& audio = AudioManager::Require();
  audio.SetBgmEnabled(!audio.IsBgmEnabled());
}

void SettingsPanel::HandleClickToggleSfx() {
  AudioManager& audio = AudioManager::Require();
  audio.SetSfxEnabled(!audio.IsSfxEnabled());
}

void SettingsPanel::HandleClickToggleLegendaryAutoLock() {
  GameplaySettings::SetAutoLockLegendaryItems(!GameplaySettings::AutoLockLegendaryItems());
}
