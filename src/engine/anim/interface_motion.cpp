/*
 * Builds motions for interface elements with Start and Between, writing each new value through a
 * captured reference.
 */
#include "engine/anim/motion_state.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"

namespace Motions {

// Uses the object as subject, just as Move does, so that the two replace each other on the same
// object.
Motion MoveAnchored(RectTransform& rect, Vec2 position, float seconds) {
  return Start(rect, &rect.Object(), MotionChannel::Position, seconds,
               Between([&rect] { return rect.Position(); }, [&rect](Vec2 place) { rect.SetPosition(place); },
                       position));
}

Motion Fade(CanvasGroup& group, float alpha, float seconds) {
  return Start(group, &group, MotionChannel::Alpha, seconds,
               Between([&group] { return group.options.alpha; },
                       [&group](float now) { group.options.alpha = now; }, alpha));
}

}  // namespace Motions
