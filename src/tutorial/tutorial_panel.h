#pragma once
#include <string>

#include "kit/kit.h"
#include "kit/ui_panel.h"

// The base of the overlay and the map hint: silent, and only their buttons take taps.
class TutorialPanel : public UIPanel {
 public:
  bool DefaultUsePanelAudio() const override { return false; }

 protected:
  // Above all panels but the toasts, which keep clear of `textBox`.
  void BringToFront(const SceneObject& textBox);
  // A box with the guide's portrait, `margin` from its upper left corner.
  SceneObject& AddGuideBox(std::string name, const kit::Place& place, kit::Frame frame, float margin);
  void LetTapsPass();  // call at the end of OnBuild
};
