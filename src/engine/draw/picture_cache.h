#pragma once
#include <future>
#include <optional>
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
  // Draws what this frame asked for the first time, on all cores. Says how many there were.
  int DrawMissing();
  // Takes in what a thread has drawn ahead, and gives it the next wish. `unit` is in pixels.
  void PreloadPicture(float unit);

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
  struct Ahead {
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
  std::optional<Ahead> ahead_;
  int sharpened_ = 0;
};
