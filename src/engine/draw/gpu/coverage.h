#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "engine/core/vec.h"

// Which cells of a coarse grid over a picture hold paint, so that its empty parts need not be blended.
class Coverage {
 public:
  // `colors` holds `count` rows of a picture of `size` pixels, beginning with row `first`.
  static Coverage OfRows(const uint32_t* colors, Vec2Int size, int first, int count);
  void Merge(const Coverage& other);

  bool Opaque() const { return opaque_; }
  // Rectangles that hold all paint and don't overlap, as fractions from the picture's upper left corner.
  std::vector<Rect> PaintedParts() const;

 private:
  static constexpr int Cells = 32;      // a power of two: neighbouring parts then share their edges exactly
  std::array<uint32_t, Cells> rows_{};  // one bit a cell
  bool opaque_ = true;
};
