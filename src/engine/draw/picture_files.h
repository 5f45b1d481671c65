#pragma once
#include <cstdint>
#include <string>

#include "engine/core/vec.h"
#include "engine/data/fields.h"

// A picture's metadata, read without rasterising it. Lives for the whole run.
struct PictureFile {
  std::string path;  // as the game names it
  int index = 0;     // counts up from 0 in the order of first use
  bool exists = false;
  Vec2 origin, size{64, 64};  // the SVG's viewBox
};

// A missing picture is logged once.
const PictureFile& FindPicture(const Picture& picture);

// Rasterises a picture at one size. Threads may each take a range of rows.
class PictureDrawing {
 public:
  PictureDrawing(const PictureFile& picture, int pixelWidth);

  int Width() const { return width_; }
  int Height() const { return height_; }
  // Premultiplied colours; rows count from the top. Logs and returns false on failure.
  bool RasteriseRows(int first, int count, uint32_t* colors) const;

 private:
  const PictureFile* picture_;
  std::string file_;
  int width_, height_;
};
