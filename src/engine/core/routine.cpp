#include "engine/core/routine.h"

#include "engine/core/clock.h"
#include "engine/core/log.h"

namespace {

using Waiting = RoutineRecord::Waiting;

bool Ready(const RoutineRecord& record) {
  if (record.sinceFrame == Clock::Frame()) return false;
  switch (record.waiting) {
    case Waiting::NextFrame:
      return true;
    case Waiting::GameTime:
      return Clock::Now() >= record.until;
    case Waiting::RealTime:
      return Clock::RealNow() >= record.until;
    case Waiting::Condition:
      return record.condition();
  }
  return true;
}

void StartWaiting(RoutineRecord& record, Waiting waiting, double until = 0) {
  record.waiting = waiting;
  record.until = until;
  record.sinceFrame = Clock::Frame();
}

}  // namespace

RoutineRecord::~RoutineRecord() { Unwind(); }

void RoutineRecord::Unwind() {
  // Frames hold each other's handles only through this list, so the innermost goes first.
  while (!frames.empty()) {
    Routine::Frame frame = frames.back();
    frames.pop_back();
    frame.destroy();
  }
}

void Routine::promise_type::unhandled_exception() {
  failed = true;
  try {
    throw;
  } catch (const std::exception& failure) {
    Log::Error("Routine", "{}", failure.what());
  } catch (...) {
    Log::Error("Routine", "unknown failure");
  }
}

Routine::promise_type::Pause Routine::promise_type::await_transform(Wait wait) {
  StartWaiting(*record, Waiting::GameTime, Clock::Now() + wait.seconds);
  return {};
}

Routine::promise_type::Pause Routine::promise_type::await_transform(WaitReal wait) {
  StartWaiting(*record, Waiting::RealTime, Clock::RealNow() + wait.seconds);
  return {};
}

Routine::promise_type::Pause Routine::promise_type::await_transform(NextFrame) {
  StartWaiting(*record, Waiting::NextFrame);
  return {};
}

Routine::promise_type::Pause Routine::promise_type::await_transform(Until until) {
  record->condition = std::move(until.condition);
  StartWaiting(*record, Waiting::Condition);
  return {};
}

Routine::promise_type::Pause Routine::promise_type::await_transform(RoutineHandle other) {
  return await_transform(Until([other] { return !other.Running(); }));
}

Routine::promise_type::Inner Routine::promise_type::await_transform(Routine inner) {
  Frame frame = std::exchange(inner.frame_, {});
  frame.promise().record = record;
  record->frames.push_back(frame);
  return {record};
}

bool RoutineHandle::Running() const { return record_ && !record_->finished && !record_->stopped; }

void RoutineHandle::Stop() {
  if (!Running()) return;
  record_->stopped = true;
  if (!record_->running) record_->Unwind();
}

RoutineHandle RoutineRunner::Start(Routine routine) {
  auto record = std::make_shared<RoutineRecord>();
  Routine::Frame frame = std::exchange(routine.frame_, {});
  frame.promise().record = record.get();
  record->frames.push_back(frame);
  records_.push_back(record);
  RoutineHandle handle;
  handle.record_ = record;
  Slice(record);
  return handle;
}

void RoutineRunner::Slice(const std::shared_ptr<RoutineRecord>& record) {
  record->running = true;
  while (!record->stopped && !record->frames.empty()) {
    Routine::Frame frame = record->frames.back();
    size_t depth = record->frames.size();
    frame.resume();
    if (frame.done()) {
      record->lastCompleted = !frame.promise().failed;
      record->frames.pop_back();
      frame.destroy();
    } else if (record->frames.size() == depth) {
      break;  // it waits; deeper, it has just begun an inner routine, which runs at once
    }
  }
  record->running = false;
  if (record->stopped)
    record->Unwind();
  else if (record->frames.empty())
    record->finished = true;
}

void RoutineRunner::Step() {
  if (records_.empty()) return;
  auto snapshot = records_;
  for (const auto& record : snapshot) {
    if (record->stopped || record->finished || record->running) continue;
    bool ready = false;
    try {
      ready = Ready(*record);
    } catch (const std::exception& failure) {
      Log::Error("Routine", "{}", failure.what());
      record->stopped = true;
      record->Unwind();
    }
    if (ready) Slice(record);
  }
  std::erase_if(records_, [](const auto& record) { return record->stopped || record->finished; });
}

void RoutineRunner::StopAll() {
  auto snapshot = std::move(records_);
  records_.clear();
  for (const auto& record : snapshot) {
    if (record->finished) continue;
    record->stopped = true;
    if (!record->running) record->Unwind();
  }
}
