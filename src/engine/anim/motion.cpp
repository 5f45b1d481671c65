/*
 * Changes values over time, alone or nested in sequences and parallel groups. Start and the group
 * functions build a state and put it in a shared list; Step, which the scene calls in its animate
 * phase, moves the top-level entries by the frame's time and then drops the ended ones. Advance
 * hands time down the tree and returns what is left over, so that a sequence loses none between
 * its steps. A motion finishes through End, which runs its callbacks at most once. Those callbacks
 * may start or stop other motions, which is why several loops here work on indices or copies.
 */
#include "engine/anim/motion.h"

#include <algorithm>
#include <cmath>

#include "engine/anim/motion_state.h"
#include "engine/core/clock.h"
#include "engine/core/scene.h"

using State = Motion::State;
using StatePtr = std::shared_ptr<State>;

namespace {

// A motion that becomes part of a group stays here until the next Step erases it; until then,
// isPart keeps it from being advanced twice.
std::vector<StatePtr> running;  // top-level motions only
// Root of the scene that already calls Step and EndOrphans, so that Install adds them once for
// each scene.
Ref<SceneObject> installedIn;

// Sets over before anything else, so that a callback that stops this motion again finds it ended.
// Parts still running end as not completed. The lists are moved out first, so callbacks can't
// change them during the loops.
void End(State& motion, bool completed) {
  if (motion.over) return;
  motion.over = true;
  motion.completed = completed;
  auto parts = std::move(motion.parts);
  for (const auto& part : parts) End(*part, false);
  // A function must not be destroyed while it runs: if apply itself ends the motion, Apply clears
  // it after the call returns.
  if (!motion.applying) motion.apply = nullptr;  // may hold a handle to this very motion
  auto done = std::move(motion.done), ended = std::move(motion.ended);
  if (completed)
    for (const auto& listener : done) Guarded("Motion", listener);
  for (const auto& listener : ended) Guarded("Motion", listener);
}

bool AllOver(const std::vector<StatePtr>& parts) {
  return std::all_of(parts.begin(), parts.end(), [](const auto& part) { return part->over; });
}

// A parallel group counts as completed if at least one part did, or if it has none. With one part
// stopped and one finished, its OnDone listeners run; with both stopped, just the OnEnd listeners
// do.
void EndTogether(State& motion) {
  End(motion, std::any_of(motion.parts.begin(), motion.parts.end(),
                          [](const auto& part) { return part->completed; }) ||
                  motion.parts.empty());
}

// A stopped step ends its sequence, but not a parallel group.
void Stop(const StatePtr& motion) {
  if (motion->over) return;
  // Keeps the group alive while End runs the callbacks of this motion.
  StatePtr group = motion->group.lock();
  End(*motion, false);
  if (!group || group->over) return;
  if (group->kind == State::Kind::Sequence)
    Stop(group);
  else if (AllOver(group->parts))
    EndTogether(*group);
}

// Motions that haven't begun are no rivals. This lets two scales of one object be created for the
// same sequence without the second stopping the first.
void FindRivals(const StatePtr& motion, const State& fresh, std::vector<StatePtr>& rivals) {
  if (motion->over || !motion->begun || motion.get() == &fresh) return;
  if (motion->channel == fresh.channel && motion->subject == fresh.subject) rivals.push_back(motion);
  for (const auto& part : motion->parts) FindRivals(part, fresh, rivals);
}

// Collects first and stops afterwards, because Stop runs callbacks that may add to the running
// list.
void StopRivals(const State& fresh) {
  if (fresh.channel == MotionChannel::None) return;
  std::vector<StatePtr> rivals;
  for (const auto& motion : running) FindRivals(motion, fresh, rivals);
  for (const auto& rival : rivals) Stop(rival);
}

void Apply(State& motion, float t) {
  if (!motion.apply) return;
  motion.applying = true;
  motion.apply(t);
  motion.applying = false;
  if (motion.over) motion.apply = nullptr;
}

// Start has already stopped the rivals of that moment, but a step that waited in a sequence may
// meet others that began in the meantime.
void Begin(State& motion) {
  if (motion.begun) return;
  motion.begun = true;
  StopRivals(motion);
}

// Each returns the time left over after the motion ends, which a sequence passes to its next step.
float Advance(State& motion, float time);

float AdvanceSingle(State& motion, float time) {
  motion.elapsed += time;
  // The tolerance ends the motion in this frame if just a rounding error keeps elapsed below
  // seconds.
  if (motion.elapsed + float(Clock::RoundingTolerance) < motion.seconds) {
    Apply(motion, Eased(motion.ease, motion.elapsed / motion.seconds));
    return 0;
  }
  // Passes exactly 1, for which Between sets the goal itself and not an interpolated value near
  // it.
  Apply(motion, 1);
  End(motion, true);
  // With a duration of 0.3 and 0.35 elapsed, 0.05 is left for the next step. The outer limit
  // matters when the tolerance ended the motion slightly early.
  return std::max(0.0f, motion.elapsed - std::max(0.0f, motion.seconds));
}

// Several steps may run in one frame: if the first one leaves 0.05 s, the next one begins at once
// and advances by these 0.05 s.
float AdvanceSequence(State& motion, float time) {
  for (size_t i = 0; i < motion.parts.size(); ++i) {
    // Holds the part by its own pointer, since End empties the list if a callback ends the
    // sequence.
    StatePtr part = motion.parts[i];
    if (part->over) continue;
    time = Advance(*part, time);
    // A callback or a stopped step may have ended the whole sequence; no later step may begin
    // then.
    if (motion.over) return time;
    if (!part->over) return 0;
  }
  End(motion, true);
  return time;
}

float AdvanceTogether(State& motion, float time) {
  // The part that ends last decides what is left: given 0.1 s, parts that leave 0.04 and 0.01 make
  // the group leave 0.01.
  float left = time;
  for (size_t i = 0; i < motion.parts.size(); ++i) {
    StatePtr part = motion.parts[i];
    if (!part->over) left = std::min(left, Advance(*part, time));
    if (motion.over) return left;
  }
  if (!AllOver(motion.parts)) return 0;
  EndTogether(motion);
  return left;
}

float Advance(State& motion, float time) {
  Begin(motion);
  // Begin stops rivals, and their callbacks may have ended this motion before its first change.
  if (motion.over) return 0;
  switch (motion.kind) {
    case State::Kind::Single:
      return AdvanceSingle(motion, time);
    case State::Kind::Sequence:
      return AdvanceSequence(motion, time);
    case State::Kind::Together:
      return AdvanceTogether(motion, time);
  }
  return 0;
}

// A motion created in this frame doesn't advance in it.
float TimeOf(State& motion) {
  float delta = motion.real ? Clock::RealDelta() : Clock::Delta();
  if (motion.stepped) return delta;
  motion.stepped = true;
  double lived = motion.real ? Clock::RealNow() - motion.madeAtReal : Clock::Now() - motion.madeAt;
  // The first step is limited to the motion's own age: at age 0 it gets no time, and if it is
  // older than the frame it gets the whole delta.
  return std::clamp(float(lived), 0.0f, delta);
}

// Completes the parts in order, so if several steps change the same property, the goal of the last
// one remains. Steps that haven't begun do so here and stop their rivals as usual.
void Complete(State& motion) {
  if (motion.over) return;
  Begin(motion);
  // A copy, because a callback of a part may end this motion, which empties its list.
  auto parts = motion.parts;
  for (const auto& part : parts) Complete(*part);
  Apply(motion, 1);
  End(motion, true);
}

// A pause has no subject and therefore can't lose a target. A part that is over no longer needs
// its target, but one running or waiting part without it makes the whole tree count as lost.
bool LostTarget(const State& motion) {
  if (motion.over) return false;
  if (motion.subject && !motion.target) return true;
  return std::any_of(motion.parts.begin(), motion.parts.end(),
                     [](const auto& part) { return LostTarget(*part); });
}

// The objects that a motion and its parts change, finished parts included.
void CollectObjects(const State& motion, std::vector<const SceneObject*>& objects) {
  const RefTarget* target = motion.target.Get();
  if (const auto* object = dynamic_cast<const SceneObject*>(target)) objects.push_back(object);
  if (const auto* component = dynamic_cast<const Component*>(target)) objects.push_back(&component->Object());
  for (const auto& part : motion.parts) CollectObjects(*part, objects);
}

// A group that changes only this tree stops whole, even during a pause; a mixed one loses those parts.
void StopIfWithin(const StatePtr& motion, const SceneObject& root) {
  if (motion->over) return;
  std::vector<const SceneObject*> objects;
  CollectObjects(*motion, objects);
  const auto within =
      std::ranges::count_if(objects, [&](const auto* object) { return object->IsChildOf(root); });
  if (within == 0) return;
  // If all three of three objects lie in the tree, the group stops as a whole; with two of three,
  // the search goes on in its parts.
  if (within == std::ssize(objects)) return Stop(motion);
  const auto parts = motion->parts;
  for (const auto& part : parts) StopIfWithin(part, root);
}

void Silence(State& motion) {
  motion.done.clear();
  motion.ended.clear();
  for (const auto& part : motion.parts) Silence(*part);
}

// No callbacks run when the scene is destroyed.
void Forget() {
  auto all = std::move(running);
  running.clear();
  for (const auto& motion : all) {
    // Clears the listeners of the whole tree first, so that End finds none to run.
    Silence(*motion);
    End(*motion, false);
  }
}

// Runs before destroyed objects are freed, so callbacks may still use them.
void EndOrphans() {
  if (!installedIn) return Forget();
  // Goes by index, as the callbacks that End runs may launch motions and make the list reallocate.
  for (size_t i = 0; i < running.size(); ++i)
    if (StatePtr motion = running[i]; LostTarget(*motion)) End(*motion, false);
}

void Install() {
  Scene* scene = Scene::Current();
  if (!scene || installedIn == &scene->Root()) return;
  installedIn = &scene->Root();
  // Motions left over from a previous scene must not go on in the steps of the new one.
  Forget();
  scene->AddStep(FramePhase::Animate, Motions::Step);
  scene->AddStep(FramePhase::AfterDestroy, EndOrphans);
}

Motion Launch(StatePtr motion) {
  Install();
  motion->madeAt = Clock::Now();
  motion->madeAtReal = Clock::RealNow();
  running.push_back(motion);
  return Motion(std::move(motion));
}

Motion Group(State::Kind kind, const std::vector<Motion>& parts) {
  auto group = std::make_shared<State>();
  group->kind = kind;
  // Empty handles and motions that are over are left out. A group that ends up without parts
  // completes when it is first advanced.
  for (const Motion& part : parts) {
    const StatePtr& state = part.GetState();
    if (!state || state->over) continue;
    state->isPart = true;
    state->group = group;
    // Step reads the clock of the top-level motion alone, so one part in real time switches the
    // whole group to it.
    group->real |= state->real;
    group->parts.push_back(state);
  }
  return Launch(std::move(group));
}

// Overwrites the eases that the parts had before; one given to a part afterwards applies again.
void SetEase(State& motion, Ease ease) {
  motion.ease = ease;
  for (const auto& part : motion.parts) SetEase(*part, ease);
}

}  // namespace

// Input outside 0 to 1 is clamped, so every curve starts at 0 and ends at 1. In between, the Back
// curves leave that range.
float Eased(Ease ease, float t) {
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  constexpr float Swing = 1.70158f;  // overshoots by 10%
  float left = 1 - t;
  switch (ease) {
    case Ease::Linear:
      return t;
    case Ease::InQuad:
      return t * t;
    case Ease::OutQuad:
      return 1 - left * left;
    case Ease::InOutQuad:
      // The two halves meet in the middle: at 0.5, both 2 * 0.25 and 1 - 2 * 0.25 give 0.5.
      return t < 0.5f ? 2 * t * t : 1 - 2 * left * left;
    case Ease::InCubic:
      return t * t * t;
    case Ease::OutCubic:
      return 1 - left * left * left;
    case Ease::InOutCubic:
      return t < 0.5f ? 4 * t * t * t : 1 - 4 * left * left * left;
    case Ease::InBack:
      return t * t * ((Swing + 1) * t - Swing);
    case Ease::OutBack:
      // At t = 0.5 the bracket is about -0.35, which gives about 1.09: the value passes its goal
      // and then returns to it.
      return 1 - left * left * ((Swing + 1) * left - Swing);
  }
  return t;
}

Motion Motion::With(Ease ease) const {
  if (state_) SetEase(*state_, ease);
  return *this;
}

Motion Motion::Real() const {
  if (state_) state_->real = true;
  return *this;
}

// On a motion that is already over, the listener is dropped without being called.
Motion Motion::OnDone(std::function<void()> done) const {
  if (Running()) state_->done.push_back(std::move(done));
  return *this;
}

Motion Motion::OnEnd(std::function<void()> ended) const {
  if (Running()) state_->ended.push_back(std::move(ended));
  return *this;
}

bool Motion::Running() const { return state_ && !state_->over; }

void Motion::Stop() const {
  // The local pointer keeps the state alive if a callback reassigns or destroys this handle.
  if (StatePtr state = state_) ::Stop(state);
}

void Motion::Complete() const {
  if (StatePtr state = state_) ::Complete(*state);
}

namespace Motions {

Motion Start(RefTarget& target, const void* subject, MotionChannel channel, float seconds,
             std::function<void(float)> apply) {
  // The empty motion returned here counts as done.
  if (target.Destroyed()) return {};
  auto motion = std::make_shared<State>();
  motion->target = &target;
  motion->subject = subject;
  motion->channel = channel;
  motion->seconds = seconds;
  motion->apply = std::move(apply);
  // Stops rivals at creation already, even if this motion is meant for a later step of a sequence.
  // The old motion can't change the property any more while this one waits.
  StopRivals(*motion);
  return Launch(std::move(motion));
}

Motion Move(SceneObject& object, Vec2 worldPlace, float seconds) {
  return Start(object, &object, MotionChannel::Position, seconds,
               Between([&object] { return object.WorldPosition(); },
                       [&object](Vec2 place) { object.SetWorldPosition(place); }, worldPlace));
}

Motion MoveLocal(SceneObject& object, Vec2 localPlace, float seconds) {
  return Start(object, &object, MotionChannel::Position, seconds,
               Between([&object] { return object.LocalPosition(); },
                       [&object](Vec2 place) { object.SetLocalPosition(place); }, localPlace));
}

Motion Scale(SceneObject& object, Vec2 scale, float seconds) {
  return Start(object, &object, MotionChannel::Scale, seconds,
               Between([&object] { return object.LocalScale(); },
                       [&object](Vec2 scale) { object.SetLocalScale(scale); }, scale));
}

Motion Rotate(SceneObject& object, float degrees, float seconds) {
  return Start(object, &object, MotionChannel::Rotation, seconds,
               Between([&object] { return object.LocalRotation(); },
                       [&object](float angle) { object.SetLocalRotation(angle); }, degrees));
}

Motion Hop(SceneObject& object, Vec2 worldPlace, float height, float seconds) {
  auto flight = [&object, worldPlace, height, from = Vec2{}, known = false](float t) mutable {
    // Takes the start at the first call and not at creation, so that a hop within a sequence
    // departs from where the previous step left the object.
    if (!known) from = object.WorldPosition();
    known = true;
    Vec2 ground = t == 1 ? worldPlace : Lerp(from, worldPlace, t);
    // The added height is a parabola, 0 at both ends: at t = 0.5 the factor 4 * 0.5 * 0.5 is 1,
    // which adds the full height.
    object.SetWorldPosition(ground + Vec2{0, height * 4 * t * (1 - t)});
  };
  return Start(object, &object, MotionChannel::Position, seconds, flight);
}

// Without a channel it has no rivals, so several values of one owner can run side by side.
Motion Value(Component& owner, float seconds, std::function<void(float)> apply) {
  return Start(owner, &owner, MotionChannel::None, seconds, std::move(apply));
}

Motion Value(SceneObject& owner, float seconds, std::function<void(float)> apply) {
  return Start(owner, &owner, MotionChannel::None, seconds, std::move(apply));
}

Motion Pause(float seconds) {
  auto pause = std::make_shared<State>();
  pause->seconds = seconds;
  return Launch(std::move(pause));
}

Motion Sequence(std::vector<Motion> steps) { return Group(State::Kind::Sequence, steps); }
Motion Together(std::vector<Motion> motions) { return Group(State::Kind::Together, motions); }

void Step() {
  // Motions started by callbacks wait for the next frame.
  for (size_t i = 0, count = running.size(); i < count && i < running.size(); ++i) {
    StatePtr motion = running[i];
    if (motion->over || motion->isPart) continue;
    if (LostTarget(*motion))
      End(*motion, false);
    else if (!Guarded("Motion", [&] { Advance(*motion, TimeOf(*motion)); }))
      End(*motion, false);
  }
  // Erasing after the loop keeps the indices steady while callbacks run.
  std::erase_if(running, [](const auto& motion) { return motion->over || motion->isPart; });
}

void StopWithin(const SceneObject& root) {
  // A copy, because callbacks of stopped motions may launch new ones; those aren't visited.
  const auto all = running;
  for (const auto& motion : all) StopIfWithin(motion, root);
}

int RunningCount() {
  return int(std::count_if(running.begin(), running.end(),
                           [](const auto& motion) { return !motion->over && !motion->isPart; }));
}

}  // namespace Motions
