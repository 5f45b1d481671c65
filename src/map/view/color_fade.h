#pragma once
#include "engine/anim/motion.h"

// Fades a colour; the change is instant while the owner is inactive.
class ColorFade {
 public:
  // Calls `show` with each intermediate colour. Cancels a running fade.
  void To(Component& owner, Color target, float seconds, bool instant, std::function<void(Color)> show) {
    motion_.Stop();
    if (instant || seconds <= 0 || !owner.Object().ActiveInTree()) return show(shown_ = target);
    motion_ =
        Motions::Value(owner, seconds, [this, from = shown_, target, show = std::move(show)](float share) {
          show(shown_ = share < 1 ? Lerp(from, target, share) : target);
        });
  }

 private:
  Color shown_;
  Motion motion_;
};
