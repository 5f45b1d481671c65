#pragma once
#include "engine/anim/motion.h"
#include "engine/ui/canvas.h"
#include "kit/ui_panel.h"

// "战斗开始": appears, holds, closes itself. The battle starts once it is no longer open.
class BattleStartPromptPanel : public UIPanel {
 public:
  float fadeInDuration = 0.18f, holdDuration = 0.75f, fadeOutDuration = 0.2f;
  float enterStartScale = 0.92f;

  void Play() { Open(); }  // again from the beginning while it plays
  bool BlocksWorldInput() const override { return true; }

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnClose() override;

 private:
  void ResetVisualState();
  Ref<CanvasGroup> group_;
  Ref<SceneObject> message_;
  Motion play_;
};
