/*
 * Reduces pixels to bit masks of painted and translucent cells, plus a flag for a picture that is
 * opaque throughout. OfRows handles one strip, Merge joins strips by OR, and Between joins the
 * grid rows that a part of the picture touches.
 */
#include "engine/draw/gpu/coverage.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int FilterMargin = 2;  // pixels; filtering spreads a pixel into its neighbours

bool IsOpaquePixel(uint32_t color) { return color >> 24 >= 254; }

void Unite(Coverage::Row& row, const Coverage::Row& other) {
  row.painted |= other.painted;
  row.translucent |= other.translucent;
}

Coverage::Row CellsOfPixelRow(const uint32_t* colors, int width) {
  Coverage::Row row;
  for (int cell = 0; cell < Coverage::Cells; ++cell) {
    // For 64 pixels, cell 3 spans pixels 6 and 7 and looks at 4 to 9. The margin also gives each
    // cell a pixel when the picture has fewer than 32.
    const uint32_t* from = colors + std::max(0, cell * width / Coverage::Cells - FilterMargin);
    const uint32_t* to = colors + std::min(width, (cell + 1) * width / Coverage::Cells + FilterMargin);
    if (std::any_of(from, to, [](uint32_t color) { return color != 0; })) row.painted |= 1u << cell;
    if (!std::all_of(from, to, IsOpaquePixel)) row.translucent |= 1u << cell;
  }
  return row;
}

}  // namespace

const Coverage& Coverage::Solid() {
  constexpr uint32_t White = 0xffffffff;
  static const Coverage solid = OfRows(&White, {1, 1}, 0, 1);
  return solid;
}

Coverage Coverage::OfRows(const uint32_t* colors, Vec2Int size, int first, int count) {
  Coverage coverage;
  for (int y = first; y < first + count; ++y, colors += size.x) {
    const Row cells = CellsOfPixelRow(colors, size.x);
    const int top = std::max(0, y - FilterMargin), bottom = std::min(size.y, y + 1 + FilterMargin);
    // Row 10 of 100 reaches from 8 to 13 with its margin, which marks grid rows 2 to 4.
    for (int row = top * Cells / size.y; row * size.y < bottom * Cells; ++row)
      Unite(coverage.rows_[size_t(row)], cells);
    // The outermost pixels of an opaque picture may be partly covered when its size was rounded.
    const int rimX = size.x > 2, rimY = size.y > 2;
    // The masks still include the rim, so an opaque picture can have translucent cells.
    if (coverage.opaque_ && y >= rimY && y < size.y - rimY)
      coverage.opaque_ = std::all_of(colors + rimX, colors + size.x - rimX, IsOpaquePixel);
  }
  return coverage;
}

void Coverage::Merge(const Coverage& other) {
  for (size_t row = 0; row < rows_.size(); ++row) Unite(rows_[row], other.rows_[row]);
  opaque_ = opaque_ && other.opaque_;
}

Coverage::Row Coverage::Between(float top, float bottom) const {
  const int first = std::clamp(int(top * Cells), 0, Cells - 1);
  // At least one row is read, even if both heights are equal.
  const int end = std::clamp(int(std::ceil(bottom * Cells)), first + 1, Cells);
  Row united;
  for (int row = first; row < end; ++row) Unite(united, rows_[size_t(row)]);
  return united;
}
