#pragma once
#include <array>
#include <optional>
#include <string>

#include "tutorial/tutorial_panel.h"

// Points at a control: dims everything else, frames it and shows a tip beside it. It follows the control, and
// hides shortly after the control has gone. It can also show a message alone.
class TutorialOverlayPanel : public TutorialPanel {
 public:
  bool BlocksWorldInput() const override { return true; }
  bool IsOverlayVisible() const { return overlayVisible_; }

  void ShowTarget(RectTransform& target, const std::string& message,
                  const std::string& backgroundInfoMessage = {});
  void ShowMessageOnly(const std::string& message, const std::string& backgroundInfoMessage = {});
  void HideOverlay();

  Vec2 highlightPadding{20, 14};
  float tipOffset = 92;  // from the target's edge to the tip's middle
  float viewportPadding = 24;
  float lostTargetGraceDuration = 0.2f;  // real seconds

 protected:
  void OnBuild() override;
  void OnLateUpdate() override;

 private:
  void BuildTip();
  void BuildMessage();
  void Show(RectTransform* target, const std::string& backgroundInfoMessage);
  void PlaceMessage();
  void DimBehindMessage();
  void FollowTarget();
  void DimAround(const Rect& hole);
  void PlaceTip(const Rect& target);
  void PlacePart(const SceneObject& part, const Rect& area) const;
  void OnClickExit();

  std::array<Ref<SceneObject>, 4> dimmers_;
  Ref<SceneObject> highlightFrame_, tipRoot_, messageRoot_, backgroundInfoRoot_;
  Ref<Image> tipPoint_;
  Ref<Label> tipText_, messageText_, backgroundInfoText_;
  Ref<Button> exitTutorialButton_;

  Ref<RectTransform> targetRect_;
  bool overlayVisible_ = false, messageOnlyMode_ = false, messageOverBattle_ = false;
  std::optional<double> targetMissingHideAt_;
};
