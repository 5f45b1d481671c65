#pragma once
#include <array>
#include <cstdint>

// Vector art is sharp only at the size it was rasterised for, and too slow to rasterise in every frame of a
// scaling panel. So a new size must be requested for several consecutive frames; until then a similar size is
// stretched.
class RestingSizes {
 public:
  bool Rests(int size, int64_t frame) {
    constexpr int64_t FramesAtRest = 10;  // longer than a button's press animation
    Request* oldest = &requests_[0];
    for (Request& request : requests_) {
      if (request.size == size && request.last >= frame - 1) {
        request.last = frame;
        return frame - request.first >= FramesAtRest;
      }
      if (request.last < oldest->last) oldest = &request;
    }
    *oldest = {size, frame, frame};
    return false;
  }

  static bool Similar(float drawn, float wanted) { return drawn > wanted * 0.6f && drawn < wanted * 2.5f; }

 private:
  struct Request {
    int size = 0;
    int64_t first = 0, last = -2;
  };
  std::array<Request, 4> requests_;
};

// `smooth`: frames are continuous, so a stretched picture is acceptable briefly. A single frame must be
// sharp. `live`: the frame must be on time, so pictures and glyphs that aren't ready appear in a later one.
// `held`: the player still sees an earlier frame, because the interface lacked some.
struct FrameFlow {
  int64_t frame = 0;
  bool smooth = false, live = false, held = false;
};
