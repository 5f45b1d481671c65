#pragma once
#include <array>
#include <cstdint>

#include "engine/core/vec.h"

// A coarse grid over a picture that tells where it has paint and where it lets the background through.
class Coverage {
 public:
  static constexpr int Cells = 32;  // in each direction
  // One bit a cell, the leftmost in the lowest bit. A cell at an outline is in both sets.
  struct Row {
    uint32_t painted = 0, translucent = 0;
  };

  static const Coverage& Solid();
  // `colors` holds `count` rows of a picture of `size` pixels, beginning with row `first`.
  static Coverage OfRows(const uint32_t* colors, Vec2Int size, int first, int count);
  void Merge(const Coverage& other);

  bool Opaque() const { return opaque_; }
  // The union of the rows between two heights, given as fractions from the top.
  Row Between(float top, float bottom) const;

 private:
  std::array<Row, Cells> rows_{};
  bool opaque_ = true;
};
