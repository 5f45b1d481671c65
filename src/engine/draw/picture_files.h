#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/vec.h"
#include "engine/data/fields.h"

// What is known of one picture of the game without drawing it. Lives for the whole run.
struct PictureFile {
  std::string path;  // as the game names it
  int index = 0;     // counts up from 0 in the order of first use
  bool exists = false, reported = false;
  Vec2 size{64, 64};
};

// A missing picture is logged once.
const PictureFile& FindPicture(const Picture& picture);

// Straight colours, four bytes a pixel, rows from the top.
struct Pixels {
  int width = 0, height = 0;
  std::vector<uint32_t> colors;
};
// As wide as asked; the height follows from the picture's shape. Any thread may draw.
Pixels Rasterise(const PictureFile& picture, int width);
