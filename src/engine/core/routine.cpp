/*
 * Runs coroutines as a stack of frames held by a shared record. Start takes the frame out of a
 * Routine, lists its record and slices it at once; Step slices it again in a later frame, once its
 * wait is over. Inside the coroutine, co_await goes through await_transform, which either notes in
 * the record what to wait for or pushes an inner frame. Finishing and stopping both lead to
 * Unwind, which destroys the frames that remain.
 */
#include "engine/core/routine.h"

#include "engine/core/clock.h"
#include "engine/core/guarded.h"

namespace {

using Waiting = RoutineRecord::Waiting;

void StartWaiting(RoutineRecord& record, Waiting waiting, double until = 0) {
  record.waiting = waiting;
  // The tolerance brings the deadline forward, so a clock that falls just short of it through
  // rounding still ends the wait.
  record.until = until - Clock::RoundingTolerance;
  record.sinceFrame = Clock::FramesBegun();
}

}  // namespace

RoutineRecord::~RoutineRecord() { Unwind(); }

bool RoutineRecord::WaitIsOver() {
  if (sinceFrame == Clock::FramesBegun()) return false;
  switch (waiting) {
    case Waiting::NextFrame:
      return true;
    case Waiting::GameTime:
      return Clock::Now() >= until;
    case Waiting::RealTime:
      return Clock::RealNow() >= until;
    case Waiting::Condition:
      break;
  }
  running = true;  // the condition may stop this very routine
  bool over = true;
  try {
    over = condition();
  } catch (...) {
    // over is still true here, so the routine resumes and Pause::await_resume rethrows the failure
    // inside it.
    failure = std::current_exception();
  }
  running = false;
  if (!stopped) return over;
  Unwind();
  return false;
}

void RoutineRecord::Unwind() {
  // Destroys the innermost frame first; only this list owns the frames.
  while (!frames.empty()) {
    // Popped before it is destroyed, because destructors of its locals may call StopAll and
    // re-enter Unwind for this record.
    Routine::Frame frame = frames.back();
    frames.pop_back();
    frame.destroy();
  }
  condition = {};  // handles may outlive the routine; its captures must not
}

void Routine::promise_type::unhandled_exception() {
  failed = true;
  LogFailure("Routine");
}

Routine::promise_type::Pause Routine::promise_type::await_transform(Wait wait) {
  StartWaiting(*record, Waiting::GameTime, Clock::Now() + wait.seconds);
  return {record};
}

Routine::promise_type::Pause Routine::promise_type::await_transform(WaitReal wait) {
  StartWaiting(*record, Waiting::RealTime, Clock::RealNow() + wait.seconds);
  return {record};
}

Routine::promise_type::Pause Routine::promise_type::await_transform(NextFrame) {
  StartWaiting(*record, Waiting::NextFrame);
  return {record};
}

Routine::promise_type::Pause Routine::promise_type::await_transform(Until until) {
  record->condition = std::move(until.condition);
  StartWaiting(*record, Waiting::Condition);
  return {record};
}

Routine::promise_type::Pause Routine::promise_type::await_transform(RoutineHandle other) {
  return await_transform(Until([other] { return !other.Running(); }));
}

Routine::promise_type::Inner Routine::promise_type::await_transform(Routine inner) {
  // Emptying the Routine leaves the record's stack as the frame's only owner; otherwise both would
  // destroy it.
  Frame frame = std::exchange(inner.frame_, {});
  frame.promise().record = record;
  record->frames.push_back(frame);
  return {record};
}

bool RoutineHandle::Running() const { return record_ && !record_->Over(); }

void RoutineHandle::Stop() {
  if (!Running()) return;
  record_->stopped = true;
  // A frame can't be destroyed while it executes, so for a running routine the flag is enough:
  // Slice or WaitIsOver unwinds once control returns.
  if (!record_->running) record_->Unwind();
}

RoutineHandle RoutineRunner::Start(Routine routine) {
  auto record = std::make_shared<RoutineRecord>();
  Routine::Frame frame = std::exchange(routine.frame_, {});
  frame.promise().record = record.get();
  record->frames.push_back(frame);
  // Listed before the first slice, so that a StopAll called from inside that slice reaches this
  // routine too.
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
    // Awaiting an inner routine at depth 1 leaves 2 frames, so the loop goes on with the inner
    // one; when that waits, the depth stays 2 and the slice ends.
    size_t depth = record->frames.size();
    frame.resume();
    if (frame.done()) {
      record->lastCompleted = !frame.promise().failed;
      record->frames.pop_back();
      frame.destroy();
    } else if (record->frames.size() == depth) {
      break;  // suspended; a deeper stack means an inner routine was just awaited and runs at once
    }
  }
  record->running = false;
  if (!record->stopped && !record->frames.empty()) return;
  record->finished = !record->stopped;
  record->Unwind();
}

void RoutineRunner::Step() {
  // A routine may start others, which are appended and first stepped in a later frame, or stop them all.
  bool anyOver = false;
  for (size_t i = 0; i < records_.size(); ++i) {
    std::shared_ptr<RoutineRecord> record = records_[i];
    if (!record->Over() && !record->running && record->WaitIsOver()) Slice(record);
    anyOver |= record->Over();
  }
  if (anyOver) std::erase_if(records_, [](const auto& record) { return record->Over(); });
}

void RoutineRunner::StopAll() {
  if (records_.empty()) return;
  auto stopped = std::exchange(records_, {});
  for (const auto& record : stopped) {
    if (record->finished) continue;
    record->stopped = true;
    if (!record->running) record->Unwind();
  }
}
