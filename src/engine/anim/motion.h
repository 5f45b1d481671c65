#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/color.h"
#include "engine/core/object.h"
#include "engine/core/vec.h"

enum class Ease { Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InBack, OutBack };
float Eased(Ease ease, float t);

// Changes a value over time. Copies share one motion; an empty one is done. Runs in game time unless `Real`
// is called, continues while its target is inactive and ends when that is destroyed. A new motion stops the
// one that changes the same property. A step of a sequence starts from the value at its own start. No
// callbacks run when the scene is destroyed.
//
//   fade = Motions::Fade(group, 0, 0.3f).With(Ease::OutQuad).OnDone([this] { Hide(); });
//   co_await fade;
//   Motion show = Motions::Sequence({Motions::Scale(o, 1.2f, 0.1f), Motions::Scale(o, 1, 0.2f)});
class Motion {
 public:
  Motion() = default;

  Motion With(Ease ease) const;                     // of a group: all its parts
  Motion Real() const;                              // real time, the whole tree of a sequence
  Motion OnDone(std::function<void()> done) const;  // ran to its end
  Motion OnEnd(std::function<void()> ended) const;  // ended, however it ended; after OnDone

  bool Running() const;
  bool Done() const { return !Running(); }
  void Stop() const;      // keeps the current value
  void Complete() const;  // jumps to its end

  struct State;
  explicit Motion(std::shared_ptr<State> state) : state_(std::move(state)) {}
  const std::shared_ptr<State>& GetState() const { return state_; }

 private:
  std::shared_ptr<State> state_;
};

class RectTransform;
class CanvasGroup;

namespace Motions {

Motion Move(SceneObject& object, Vec2 worldPlace, float seconds);
Motion MoveLocal(SceneObject& object, Vec2 localPlace, float seconds);
Motion MoveAnchored(RectTransform& rect, Vec2 position, float seconds);
Motion Scale(SceneObject& object, Vec2 scale, float seconds);
inline Motion Scale(SceneObject& object, float scale, float seconds) {
  return Scale(object, Vec2{scale, scale}, seconds);
}
Motion Rotate(SceneObject& object, float degrees, float seconds);  // to this local angle
Motion Hop(SceneObject& object, Vec2 worldPlace, float height, float seconds);
Motion Fade(CanvasGroup& group, float alpha, float seconds);
// Any value: called with 0 … 1, eased. Ends with `owner`.
Motion Value(Component& owner, float seconds, std::function<void(float)> apply);
Motion Value(SceneObject& owner, float seconds, std::function<void(float)> apply);

Motion Pause(float seconds);  // for sequences; nothing ends it early
// Runs the steps in order. Stopping or replacing a step cancels the remaining ones.
Motion Sequence(std::vector<Motion> steps);
// Runs the motions in parallel. Stopping or replacing one doesn't affect the others.
Motion Together(std::vector<Motion> motions);

// Moves all motions by one frame; the scene's animate phase calls it.
void Step();
// Stops the motions of this object, its descendants and their components.
void StopWithin(const SceneObject& root);
int RunningCount();

}  // namespace Motions
