#pragma once
#include "engine/core/clock.h"
#include "engine/ui/pointer.h"

// Remembers that the rows below a removed one have moved up. Whoever taps one of them at once has aimed at
// the entry that stood there before.
class MovedRows {
 public:
  void NoteRemoval(size_t row) {
    Pointer::RenewClicked();  // the same button now stands for the next entry
    removed_ = row;
    time_ = Clock::RealNow();
    early_ = 0;
  }
  // An early tap on another row starts the time anew, because the next one may have been aimed as early. A
  // repeated tap on the same row doesn't, so that it is soon answered.
  bool IsTappedTooEarly(size_t row) {
    constexpr double SecondsToNotice = 0.6;
    const double now = Clock::RealNow();
    if (row <= removed_ || now - time_ >= SecondsToNotice) return false;
    if (row != early_) time_ = now;
    early_ = row;
    return true;
  }

 private:
  size_t removed_ = 0, early_ = 0;  // no early row is the first one
  double time_ = -1;
};
