#pragma once
#include <future>
#include <optional>
#include <vector>

#include "engine/draw/atlas.h"
#include "engine/draw/picture_files.h"
#include "engine/draw/resting_sizes.h"

// Pictures in the atlas, rasterised at their displayed size.
class PictureCache {
 public:
  explicit PictureCache(Atlas& atlas) : atlas_(atlas) {}

  struct Drawing {
    Atlas::Slot slot;
    int width = 0;  // in pixels, as asked for
    Vec2 size;      // that the picture takes of the slot
  };

  void BeginFrame(FrameFlow flow);
  // The best rasterisation for a picture that is this many pixels wide on the screen.
  const Drawing& Find(const PictureFile& picture, float pixelWidth);
  // Rasterises the pictures first requested in this frame, on all cores. Returns their count.
  int RasteriseMissing();
  // Uploads a finished preload and starts the next one. `unit` is pixels per canvas unit.
  void StepPreloads(float unit);

 private:
  struct Entry {
    std::vector<Drawing> drawings;
    RestingSizes sizes;
  };
  using Colors = std::vector<uint32_t>;
  struct Job {
    PictureDrawing drawing;
    Atlas::Slot slot;
    Colors colors;
  };
  struct Preload {
    const PictureFile* picture;
    std::shared_ptr<const PictureDrawing> drawing;
    std::future<Colors> colors;
  };
  const Drawing& Use(const Drawing& drawing) {
    atlas_.Touch(drawing.slot);
    return drawing;
  }
  Entry& EntryOf(const PictureFile& picture);
  bool Has(const PictureFile& picture, int width);
  const Drawing& Add(Entry& entry, const PictureFile& picture, const PictureDrawing& work);

  Atlas& atlas_;
  FrameFlow flow_;
  std::vector<Entry> entries_;  // by the picture's index
  std::vector<Job> jobs_;
  std::optional<Preload> preload_;
  int sharpened_ = 0;
};
