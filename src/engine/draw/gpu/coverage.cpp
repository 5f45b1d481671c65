#include "engine/draw/gpu/coverage.h"

#include <algorithm>
#include <bit>

Coverage Coverage::OfRows(const uint32_t* colors, Vec2Int size, int first, int count) {
  constexpr int Margin = 2;  // pixels; filtering spreads paint beyond its own pixels
  const auto cellOf = [](int pixel, int extent) { return std::clamp(pixel, 0, extent - 1) * Cells / extent; };
  Coverage coverage;
  for (int y = first; y < first + count; ++y, colors += size.x) {
    uint32_t painted = 0;
    for (int cell = 0; cell < Cells; ++cell) {
      const uint32_t* from = colors + std::max(0, cell * size.x / Cells - Margin);
      const uint32_t* to = colors + std::min(size.x, (cell + 1) * size.x / Cells + Margin);
      if (std::any_of(from, to, [](uint32_t color) { return color != 0; })) painted |= 1u << cell;
    }
    for (int row = cellOf(y - Margin, size.y); row <= cellOf(y + Margin, size.y); ++row)
      coverage.rows_[size_t(row)] |= painted;
    // The outermost pixels may be partly covered when the size was rounded.
    if (y > 0 && y < size.y - 1 && size.x > 2 && coverage.opaque_)
      coverage.opaque_ =
          std::all_of(colors + 1, colors + size.x - 1, [](uint32_t color) { return color >> 24 >= 254; });
  }
  return coverage;
}

void Coverage::Merge(const Coverage& other) {
  for (size_t row = 0; row < rows_.size(); ++row) rows_[row] |= other.rows_[row];
  opaque_ = opaque_ && other.opaque_;
}

std::vector<Rect> Coverage::PaintedParts() const {
  std::vector<Rect> parts;
  for (size_t top = 0, bottom = 0; top < rows_.size(); top = bottom) {
    while (bottom < rows_.size() && rows_[bottom] == rows_[top]) ++bottom;
    for (uint64_t cells = rows_[top]; cells != 0;) {
      const int left = std::countr_zero(cells), width = std::countr_one(cells >> left);
      parts.push_back(
          {Vec2{float(left), float(top)} / Cells, Vec2{float(width), float(bottom - top)} / Cells});
      cells &= ~uint64_t(0) << (left + width);
    }
  }
  return parts;
}
