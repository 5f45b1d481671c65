#pragma once
#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

class Component;
class RoutineRunner;

// A coroutine that suspends and resumes in later frames. A component starts it: StartRoutine(Break()).
//
//   Routine Break() {
//     co_await Wait(0.3f);            // game time
//     co_await WaitReal(0.3f);        // real time
//     co_await NextFrame();
//     co_await Until([this] { return ready; });   // asked once a frame
//     co_await Dissolve(0.3f);        // another routine; true when it ran to its end
//   }
//
// A wait always ends in a later frame, even one of zero seconds. Pass arguments by value: references may be
// gone after a wait. Stopping a routine stops what it waits for. An exception ends the routine that threw it,
// is logged, and the awaiting routine resumes.
class Routine {
 public:
  struct promise_type;
  using Frame = std::coroutine_handle<promise_type>;

  Routine(Routine&& other) noexcept : frame_(std::exchange(other.frame_, {})) {}
  Routine& operator=(Routine&&) = delete;
  ~Routine() {
    if (frame_) frame_.destroy();
  }

 private:
  friend class RoutineRunner;
  friend struct RoutineRecord;
  explicit Routine(Frame frame) : frame_(frame) {}
  Frame frame_;
};

struct RoutineRecord;

// One running routine. Copies point to the same one; an empty handle is not running.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  bool Running() const;
  // A routine that stops itself runs on to its next wait and never resumes.
  void Stop();
  explicit operator bool() const { return Running(); }

 private:
  friend class RoutineRunner;
  friend struct RoutineRecord;
  std::shared_ptr<RoutineRecord> record_;
};

struct Wait {
  explicit Wait(float gameSeconds) : seconds(gameSeconds) {}
  float seconds;
};
struct WaitReal {
  explicit WaitReal(float realSeconds) : seconds(realSeconds) {}
  float seconds;
};
struct NextFrame {};
struct Until {
  explicit Until(std::function<bool()> condition) : condition(std::move(condition)) {}
  std::function<bool()> condition;
};

struct RoutineRecord {
  std::vector<Routine::Frame> frames;  // the outermost first; the last one runs
  enum class Waiting { NextFrame, GameTime, RealTime, Condition } waiting = Waiting::NextFrame;
  double until = 0;
  int64_t sinceFrame = 0;  // by Clock::FramesBegun
  std::function<bool()> condition;
  std::exception_ptr failure;  // of the condition; thrown where the routine waits for it
  bool running = false;        // executing, or evaluating the condition
  bool stopped = false;
  bool finished = false;
  bool lastCompleted = true;

  ~RoutineRecord();
  bool Over() const { return stopped || finished; }
  bool WaitIsOver();
  void Unwind();
};

struct Routine::promise_type {
  RoutineRecord* record = nullptr;
  bool failed = false;

  Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception();

  struct Pause {
    RoutineRecord* record;
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<>) const {}
    void await_resume() const {
      if (record->failure) std::rethrow_exception(std::exchange(record->failure, {}));
    }
  };
  struct Inner {
    RoutineRecord* record;
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<>) const {}
    bool await_resume() const { return record->lastCompleted; }
  };
  Pause await_transform(Wait wait);
  Pause await_transform(WaitReal wait);
  Pause await_transform(NextFrame);
  Pause await_transform(Until until);
  Pause await_transform(RoutineHandle other);  // until it has ended, however it ended
  Inner await_transform(Routine inner);
  // Anything else with a Done() method: a motion, a task.
  template <class T>
  requires requires(const T& t) {
    { t.Done() } -> std::convertible_to<bool>;
  }
  Pause await_transform(T thing) {
    return await_transform(Until([thing = std::move(thing)] { return thing.Done(); }));
  }
};

// Runs the routines of one component.
class RoutineRunner {
 public:
  RoutineHandle Start(Routine routine);  // runs at once up to its first wait
  void Step();                           // one frame
  void StopAll();
  bool Empty() const { return records_.empty(); }

 private:
  static void Slice(const std::shared_ptr<RoutineRecord>& record);
  std::vector<std::shared_ptr<RoutineRecord>> records_;
};
