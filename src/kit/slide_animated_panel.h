#pragma once
#include "engine/anim/motion.h"
#include "kit/ui_panel.h"

// A large panel that slides in from the left and out again. During either slide nothing can be tapped,
// neither in the panel nor beside it. While it slides out it is still open; opening it then cancels the
// close.
class SlideAnimatedPanel : public UIPanel {
 public:
  float enterDuration = 0.35f, enterOffset = 120;
  float exitDuration = 0.25f, exitOffset = 120;

  void Close() override;
  bool IsClosing() const { return isClosing_; }
  bool IsSliding() const { return tapCatcher_ && tapCatcher_->ActiveInTree(); }

 protected:
  virtual bool UseSlideAnimation() const { return true; }
  virtual bool SlidesIn() const { return UseSlideAnimation(); }  // false: it is there at once
  virtual Vec2 GetEnterStartPos(Vec2 openedPos, const RectTransform& rectangle) const;
  virtual Vec2 GetExitEndPos(Vec2 openedPos, const RectTransform& rectangle) const;

  // Overrides must call it.
  void OnOpen(const std::any& context) override;
  void OnDestroy() override;

 private:
  Vec2 OpenedPosition();
  void PlayEnter();
  void PlayExit();
  void SetSliding(bool sliding);

  Ref<SceneObject> tapCatcher_;
  Motion enter_, exit_;
  Vec2 openedPosition_;
  bool hasOpenedPosition_ = false, isClosing_ = false;
};
