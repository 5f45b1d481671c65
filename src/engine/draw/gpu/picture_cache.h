#pragma once
#include <vector>

#include "engine/draw/gpu/atlas.h"
#include "engine/draw/gpu/raster_pool.h"
#include "engine/draw/gpu/resting_sizes.h"

// Pictures in the atlas, rasterised at their displayed size by other threads.
class PictureCache {
 public:
  explicit PictureCache(Atlas& atlas) : atlas_(atlas) {}
  ~PictureCache();

  struct Drawing {
    Atlas::Slot slot;
    int width = 0;  // in pixels, as asked for
    Vec2 size;      // that the picture takes of the slot
    Coverage coverage;
  };

  void BeginFrame(FrameFlow flow, float unit);  // pixels per canvas unit
  // The best rasterisation for a picture that is this many pixels wide on the screen. Without a usable one
  // it is requested and counts as missing, and the result is null.
  const Drawing* Find(const PictureFile& picture, float pixelWidth);
  int MissingCount() const { return int(missing_.size()); }
  void ForgetMissing() { missing_.clear(); }  // they are still rasterised, but no frame waits for them

  // Uploads the missing pictures, and returns whether any arrived. A live frame waits only briefly, and
  // uploads a large picture over several frames.
  bool FetchMissing();
  void StepPreloads();  // starts the requested preloads and uploads finished work
  bool Busy() const { return !pending_.empty(); }

 private:
  struct Entry {
    std::vector<Drawing> drawings;
    RestingSizes sizes;
  };
  struct Pending {
    RasterJobPtr job;
    Atlas::Slot slot;
    int uploadedRows = 0;
  };
  Entry& EntryOf(const PictureFile& picture);
  const Drawing* Nearest(const PictureFile& picture, int width);
  RasterJobPtr Request(const PictureFile& picture, int width);
  bool Upload(const RasterJobPtr& job);  // true once the picture is in the atlas

  Atlas& atlas_;
  FrameFlow flow_;
  std::vector<Entry> entries_;  // by the picture's index
  std::vector<Pending> pending_;
  std::vector<RasterJobPtr> missing_;
  float unit_ = 1;
  int64_t uploadBudget_ = 0;  // pixels, in this frame
  RasterPool pool_;
};
