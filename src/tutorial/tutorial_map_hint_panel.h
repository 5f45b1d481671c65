#pragma once
#include <string>

#include "tutorial/tutorial_panel.h"

// The box of advice on the tutorial's map. It can be collapsed to one button, and stays so when shown again.
// Opens with a std::string, the message, or without a context.
class TutorialMapHintPanel : public TutorialPanel {
 public:
  void ShowHint(const std::string& message = {});  // blank keeps the current message
  void HideHint() { Close(); }

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnLateUpdate() override;

 private:
  void SetMessage(const std::string& message);

  Ref<SceneObject> box_;
  Ref<Label> messageText_;
  Ref<Button> collapseButton_, expandButton_;
  bool isCollapsed_ = false;
};
