#pragma once
#include "engine/anim/motion.h"

// What a motion changes: a new motion replaces the one that runs on the same channel of the same subject.
enum class MotionChannel { None, Position, Rotation, Scale, Alpha };

// One value that changes over time, or a group of other motions.
struct Motion::State {
  enum class Kind { Single, Sequence, Together } kind = Kind::Single;

  // Single motions.
  Ref<RefTarget> target;
  const void* subject = nullptr;  // identity only; null for a pause
  MotionChannel channel = MotionChannel::None;
  std::function<void(float)> apply;
  Ease ease = Ease::Linear;
  float seconds = 0, elapsed = 0;

  // Groups.
  std::vector<std::shared_ptr<State>> parts;
  std::weak_ptr<State> group;  // the group that contains this motion
  bool isPart = false;

  bool real = false;
  double madeAt = 0, madeAtReal = 0;
  bool stepped = false, begun = false, applying = false;
  bool over = false, completed = false;
  std::vector<std::function<void()>> done, ended;
};

namespace Motions {

// Starts a standalone motion. `subject` and `channel` identify the property it changes.
Motion Start(RefTarget& target, const void* subject, MotionChannel channel, float seconds,
             std::function<void(float)> apply);

// From the value that `get` gives when the motion begins, exactly to `goal`.
template <class T, class Get, class Set>
std::function<void(float)> Between(Get get, Set set, T goal) {
  return [get, set, goal, from = T{}, known = false](float t) mutable {
    if (!known) from = get();
    known = true;
    set(t == 1 ? goal : Lerp(from, goal, t));
  };
}

}  // namespace Motions
