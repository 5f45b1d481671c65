#pragma once
#include "engine/core/object.h"

// The base of the shared offer's widget and container. It hides its content but stays active itself, so that
// it can follow the cooldown and reappear when that ends.
class SharedOfferView : public Component {
 public:
  bool IsShown() const { return shown_; }

 protected:
  // A claim started or ended, or a second of the cooldown has passed.
  virtual void OnOfferStateChanged() = 0;
  virtual void OnTutorialStateChanged() = 0;

  void OnEnable() override;  // overrides call it
  void OnUpdate() override;
  void ShowContent(SceneObject& content, bool shown);  // a hidden view takes no space in a layout
  static bool IsClaimInProgress();

 private:
  static constexpr double NotScheduled = -1;
  double nextCooldownRefreshTime_ = NotScheduled;
  bool shown_ = false;
};
