#pragma once
#include <array>
#include <cstdint>

// What is drawn from its vector form is sharp only at the size it was drawn for, and too slow to draw anew
// for each frame of a growing panel. So a new size has to be asked for in a few frames in a row; until then a
// drawing of a similar size is stretched.
class RestingSizes {
 public:
  bool Rests(int size, int64_t frame) {
    constexpr int64_t framesAtRest = 10;  // a button that is tapped never rests
    Wish* oldest = &wishes_[0];
    for (Wish& wish : wishes_) {
      if (wish.size == size && wish.last >= frame - 1) {
        wish.last = frame;
        return frame - wish.first >= framesAtRest;
      }
      if (wish.last < oldest->last) oldest = &wish;
    }
    *oldest = {size, frame, frame};
    return false;
  }

  static bool Similar(float drawn, float wanted) { return drawn > wanted * 0.6f && drawn < wanted * 2.5f; }

 private:
  struct Wish {
    int size = 0;
    int64_t first = 0, last = -2;
  };
  std::array<Wish, 4> wishes_;
};

// When frames follow each other closely, sharpness may wait for a moment; a single frame must be right.
struct FrameFlow {
  int64_t frame = 0;
  bool smooth = false;
};
