/*
 * Declares a dialog whose state is small: the pending confirmation, a busy flag for cloud work and
 * two one-shot flags that silence messages. The widgets are references filled when the dialog is
 * built, and RefreshState derives their look from that state and from the services.
 */
#pragma once
#include <string>

#include "engine/ui/widgets.h"
#include "kit/confirmation.h"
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
  // Names the question being asked, so that confirming one overwrite does not confirm another.
  enum class Overwrite { LocalLoad, CloudLoad, CloudUpload };
  // Holds bare pointers that are read when the task ends, so the texts must live that long, as
  // string literals do.
  struct CloudAction {
    const char* logName;
    const char* successText;
    const char* failurePrefix;
  };
  static constexpr CloudAction UploadAction{"upload", "云存档上传成功。", "上传云存档失败: "};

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

  Routine UploadOrAsk();
  void UploadCloudSave();
  void AwaitCloudAction(const Task<ArchiveData>& task, CloudAction action);
  void RefreshState();

  Ref<SceneObject> dialog_, cloudRow_;
  Ref<Label> statusText_;
  Ref<Button> saveButton_, loadButton_, cloudUploadButton_, cloudDownloadButton_;
  Ref<Button> bgmToggleButton_, sfxToggleButton_, legendaryAutoLockToggleButton_, closeButton_;

  Confirmation<Overwrite> confirmation_;
  // True from the start of a cloud lookup or transfer until its end.
  bool isCloudActionInProgress_ = false;
  bool suppressNextSaveCompletedMessage_ = false, suppressNextLoadCompletedMessage_ = false;
};
