#pragma once
#include <vector>

#include "engine/draw/atlas.h"
#include "engine/draw/picture_files.h"
#include "engine/draw/resting_sizes.h"

// Pictures in the atlas, drawn for the size at which they are shown.
class PictureCache {
 public:
  explicit PictureCache(Atlas& atlas) : atlas_(atlas) {}

  struct Drawing {
    Atlas::Slot slot;
    int width = 0;  // in pixels, as asked for
    Vec2 size;      // that the picture takes of the slot
  };

  void BeginFrame(FrameFlow flow);
  // The best drawing for a picture that is this many pixels wide on the screen.
  const Drawing& Find(const PictureFile& picture, float pixelWidth);
  // Draws what this frame asked for the first time, on all cores. Says whether there was anything.
  bool DrawMissing();

 private:
  struct Entry {
    std::vector<Drawing> drawings;
    RestingSizes sizes;
  };
  struct Job {
    PictureDrawing drawing;
    Atlas::Slot slot;
    std::vector<uint32_t> colors;
  };
  const Drawing& Use(const Drawing& drawing) {
    atlas_.Touch(drawing.slot);
    return drawing;
  }
  const Drawing& Add(Entry& entry, const PictureFile& picture, int width);

  Atlas& atlas_;
  FrameFlow flow_;
  std::vector<Entry> entries_;  // by the picture's index
  std::vector<Job> jobs_;
  int sharpened_ = 0;
};
