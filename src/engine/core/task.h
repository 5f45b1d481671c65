#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/guarded.h"
#include "engine/core/routine.h"

struct Nothing {};

// A result that comes later: from a platform service, a timer, another thread. Copies share one result.
// Continuations run on the main thread; the first outcome wins, later ones are ignored.
//
//   Task<LoginResult> task;  …  co_await task;  if (task.Failed()) Show(task.Failure()); else
//   Use(task.Value());
template <class T = Nothing>
class Task {
 public:
  Task() : state_(std::make_shared<State>()) {}
  static Task Finished(T value) {
    Task task;
    task.state_->value = std::move(value);
    return task;
  }
  static Task Broken(std::string message) {
    Task task;
    task.state_->failure = std::move(message);
    return task;
  }

  // May be called on any thread.
  void Succeed(T value = {}) const {
    Settle([value = std::move(value)](State& state) mutable { state.value = std::move(value); });
  }
  void Fail(std::string message) const {
    Settle([message = std::move(message)](State& state) mutable { state.failure = std::move(message); });
  }

  // On the main thread only.
  bool Done() const { return state_->value || state_->failure; }
  bool Failed() const { return state_->failure.has_value(); }
  const std::string& Failure() const { return *state_->failure; }
  const T& Value() const { return *state_->value; }
  void Then(std::function<void(const Task&)> next) const {
    if (Done())
      next(*this);
    else
      state_->next.push_back(std::move(next));
  }

 private:
  struct State {
    std::optional<T> value;
    std::optional<std::string> failure;
    std::vector<std::function<void(const Task&)>> next;
  };
  explicit Task(std::shared_ptr<State> state) : state_(std::move(state)) {}

  template <class Outcome>
  void Settle(Outcome outcome) const {
    auto apply = [state = state_, outcome = std::move(outcome)]() mutable {
      if (state->value || state->failure) return;
      outcome(*state);
      auto next = std::move(state->next);
      for (auto& listener : next) Guarded("Task", [&] { listener(Task(state)); });
    };
    if (App::OnMainThread())
      apply();
    else
      App::RunOnMainThread(std::move(apply));
  }
  std::shared_ptr<State> state_;
};

// Waits for a platform that may never answer: co_await AnswerWithin(60, login, "no answer"). Afterwards the
// task is done: it fails with this text after so much real time, and a later answer is ignored. Time in which
// the game stands still doesn't count: in the background it has no frames, behind an ad its time scale is 0.
template <class T>
Routine AnswerWithin(float seconds, Task<T> task, std::string failure) {
  for (float waited = 0; !task.Done() && waited < seconds;) {
    co_await NextFrame();
    if (Clock::Scale() > 0) waited += Clock::RealDelta();
  }
  task.Fail(std::move(failure));
}
