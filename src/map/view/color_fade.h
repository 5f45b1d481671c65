#pragma once
#include "engine/anim/motion.h"

// A colour that changes smoothly while somebody can see it.
class ColorFade {
 public:
  // `show` hears of each colour on the way. A new target ends the way to the last one.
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
