/*
 * Starts one coroutine of Actor per table row, steps a scene four times and compares the trace in
 * `said` with the expected one. Routines append letters as they pass their steps, the frame loop
 * appends "|" before it steps the scene, and AfterDestroy appends "~" when a coroutine's locals
 * go. A trace thus fixes both the order of the steps and the frame they happen in. `said` is
 * shared by all rows, so it is cleared before the routine starts.
 */
#include <gtest/gtest.h>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/core/task.h"

namespace {

std::string said;  // one letter per step; "!" marks unreachable code

struct AfterDestroy {
  ~AfterDestroy() { said += '~'; }
};

class Actor : public Component {
 public:
  // Assigned when StartRoutine returns, by which time the routine has already run up to its first
  // wait. A routine that uses `self` must therefore wait a frame first.
  RoutineHandle self;
  bool ready = false;
  Task<int> task;

  Routine ZeroWait() {
    said += 'a';
    // Even a wait of zero gives up the rest of the frame, so "b" and "c" land in two different
    // frames.
    co_await Wait(0);
    said += 'b';
    co_await WaitReal(0);
    said += 'c';
  }
  Routine GameAndRealTime() {
    co_await Wait(0.4f);  // two frames at double speed
    said += 'a';
    co_await WaitReal(0.2f);
    said += 'b';
  }
  Routine Nested() {
    said += 'a';
    // Inner starts at once, hence "ab" before the first "|". The await yields true if Inner ran to
    // its end and false if an exception cut it short, as in OutlivesItsInner.
    bool whole = co_await Inner();
    said += whole ? 'd' : '!';
  }
  Routine Inner() {
    said += 'b';
    co_await NextFrame();
    said += 'c';
  }
  Routine Throws() {
    AfterDestroy farewell;
    co_await NextFrame();
    throw std::runtime_error("lost the thread");
  }
  Routine OutlivesItsInner() {
    said += co_await Throws() ? '!' : 'a';
    co_await NextFrame();
    said += 'b';
  }
  Routine ConditionThrows() {
    try {
      co_await Until([]() -> bool { throw std::runtime_error("no answer"); });
      said += '!';
    } catch (const std::exception&) {
      said += 'a';
    }
  }
  Routine StopsItself() {
    AfterDestroy farewell;
    co_await NextFrame();
    self.Stop();
    said += 'a';  // runs on to the next wait
    // The trace has no "b": the stopped routine ends at this wait before Inner begins.
    co_await Inner();
    said += '!';
  }
  Routine ConditionStopsIt() {
    AfterDestroy farewell;
    co_await Until([this] {
      self.Stop();
      return true;
    });
    said += '!';
  }
  Routine DeactivatesItsOwner() {
    AfterDestroy farewell;
    co_await NextFrame();
    Object().SetActive(false);
    StartRoutine(Inner());  // refused
    co_await NextFrame();
    said += '!';
  }
  Routine DestroysItsOwner() {
    AfterDestroy farewell;
    co_await NextFrame();
    Object().Destroy();
    said += 'a';
    co_await NextFrame();
    said += '!';
  }
  Routine DisablesItsComponent() {
    SetEnabled(false);
    // Unlike deactivating the object, disabling the component lets its routine go on.
    co_await NextFrame();
    said += 'a';
  }
  Routine WaitsForAnother() {
    RoutineHandle other = StartRoutine(Inner());
    // Inner ends in frame 1, but this wait notices it in frame 2. Waiting for a stopped handle
    // costs a frame too, so "e" comes in frame 3.
    co_await other;
    said += 'd';
    other = StartRoutine(Inner());
    other.Stop();
    co_await other;
    said += 'e';
  }
  Routine WaitsForTruth() {
    co_await NextFrame();
    StartRoutine(Tell());
    co_await Until([this] { return ready; });
    said += 'b';
  }
  Routine Tell() {
    co_await NextFrame();
    said += 'a';
    ready = true;
  }
  Routine WaitsForAnAnswer() {
    // Counts real time: 0.2 s is two frames of 0.1 s, whereas game time at double speed would run
    // out after one.
    co_await AnswerWithin(0.2f, task, "no answer");
    task.Succeed(7);  // too late
    said += task.Failed() ? 'a' : '!';
  }
};

TEST(Routine, StopsAtTheExpectedStep) {
  const struct {
    const char* name;
    Routine (Actor::*routine)();
    const char* said;  // "|" stands between frames of 0.1 s
  } cases[] = {
      {"zero wait", &Actor::ZeroWait, "a|b|c||"},
      {"game and real time", &Actor::GameAndRealTime, "||a||b"},
      {"nested", &Actor::Nested, "ab|cd|||"},
      {"an inner one throws", &Actor::OutlivesItsInner, "|~a|b||"},
      {"condition throws", &Actor::ConditionThrows, "|a|||"},
      {"stopped from inside", &Actor::StopsItself, "|a~|||"},
      {"stopped by its condition", &Actor::ConditionStopsIt, "|~|||"},
      {"owner deactivated", &Actor::DeactivatesItsOwner, "|~|||"},
      {"owner destroyed", &Actor::DestroysItsOwner, "|a~|||"},
      {"component disabled", &Actor::DisablesItsComponent, "|a|||"},
      {"waits for a handle", &Actor::WaitsForAnother, "b|c|db|e|"},
      {"waits until", &Actor::WaitsForTruth, "||a|b|"},
      {"waits for an answer", &Actor::WaitsForAnAnswer, "||a||"},
  };
  for (const auto& [name, routine, expected] : cases) {
    SCOPED_TRACE(name);
    Log::Capture log;
    Clock::Reset();
    Clock::SetScale(2);
    Scene scene;
    Actor& actor = scene.Root().AddChild("Actor").Add<Actor>();
    said.clear();
    actor.self = actor.StartRoutine((actor.*routine)());
    for (int frame = 0; frame < 4; ++frame) {
      said += '|';
      scene.Step(0.1f);
    }
    EXPECT_EQ(said, expected);
  }
  Clock::Reset();
}

}  // namespace
