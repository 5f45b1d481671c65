#pragma once
#include <string>

#include "engine/ui/widgets.h"
#include "kit/slide_animated_panel.h"
#include "platform/taptap_cloud.h"

// The settings dialog: save and load, the cloud archive, sound switches and the legendary lock.
class SettingsPanel : public SlideAnimatedPanel {
 public:
  bool BlocksWorldInput() const override { return true; }

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnClose() override;

 private:
  // The action that the next tap on its button carries out.
  enum class Confirmation { None, Load, CloudLoad };
  struct CloudAction {
    const char* logName;
    const char* successText;
    const char* failurePrefix;
  };

  void HandleClickSave();
  void HandleClickLoad();
  void HandleClickUploadCloudSave();
  void HandleClickDownloadCloudSave();
  void HandleClickToggleBgm();
  void HandleClickToggleSfx();
  void HandleClickToggleLegendaryAutoLock();
  void HandleClickClose() { Close(); }
  void HandleSaveCompleted();
  void HandleLoadCompleted();

  // True on the second tap in a row; the first shows the warning.
  bool Confirm(Confirmation action, const char* warning);
  void AwaitCloudAction(const Task<ArchiveData>& task, CloudAction action);
  void RefreshState();

  Ref<SceneObject> dialog_, cloudRow_;
  Ref<Label> statusText_;
  Ref<Button> saveButton_, loadButton_, cloudUploadButton_, cloudDownloadButton_;
  Ref<Button> bgmToggleButton_, sfxToggleButton_, legendaryAutoLockToggleButton_, closeButton_;

  Confirmation pending_ = Confirmation::None;
  bool isCloudActionInProgress_ = false;
  bool suppressNextSaveCompletedMessage_ = false, suppressNextLoadCompletedMessage_ = false;
};
