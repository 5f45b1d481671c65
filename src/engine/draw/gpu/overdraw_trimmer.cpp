/*
 * Rebuilds the quads of a frame without their hidden and unpainted parts. Trim walks from the last
 * quad to the first, so `covered_` already holds the tiles filled by opaque paint in front of the
 * current quad. Hidden drops quads that lie wholly under such tiles, CutSheet splits large sheets
 * into bands and marks what they cover, and other quads stay whole. The survivors gather in
 * `frontToBack_`, which is reversed at the end.
 */
#include "engine/draw/gpu/overdraw_trimmer.h"

#include <algorithm>
#include <bit>
#include <cmath>

namespace {

// One bit of Columns per tile, so this can't exceed 64.
constexpr int TileColumns = 64;
// Smaller sheets stay whole and hide nothing.
constexpr float LeastTilesWorthCutting = 25;

// Calls `visit(first, end)` for each run of set bits.
void ForEachBitRun(uint64_t bits, auto visit) {
  while (bits != 0) {
    const int first = std::countr_zero(bits), end = first + std::countr_one(bits >> first);
    visit(first, end);
    // A run that reaches bit 63 ends at 64, and shifting a 64-bit value by 64 is undefined.
    bits = end < 64 ? bits >> end << end : 0;
  }
}

// The point of an axis-aligned quad nearest to `place`, with its texture coordinates.
DrawList::Corner CornerNear(const DrawList::Quad& quad, Vec2 place) {
  const DrawList::Corner &from = quad[0], &to = quad[2];
  const auto inside = [](float value, float a, float b) {
    return std::clamp(value, std::min(a, b), std::max(a, b));
  };
  place = {inside(place.x, from.place.x, to.place.x), inside(place.y, from.place.y, to.place.y)};
  // Needs a quad with width and height; Trim has skipped those without area by then.
  const Vec2 share{(place.x - from.place.x) / (to.place.x - from.place.x),
                   (place.y - from.place.y) / (to.place.y - from.place.y)};
  // The colour comes from the first corner alone, so a sheet must have one colour throughout.
  return {place, from.texel + (to.texel - from.texel) * share, from.color,
          uint16_t(float(from.x) + float(to.x - from.x) * share.x),
          uint16_t(float(from.y) + float(to.y - from.y) * share.y)};
}

}  // namespace

void OverdrawTrimmer::Trim(const DrawList& painted, std::span<const Sheet> sheets, Vec2Int screen,
                           DrawList& visible) {
  screen_ = screen;
  // Rounded up, so that 64 columns span the screen: 1080 pixels give tiles of 17, and 64 * 17 =
  // 1088.
  tile_ = float(std::max(1, (screen.x + TileColumns - 1) / TileColumns));
  covered_.assign(size_t(Touched(0, float(screen.y)).end), 0);
  frontToBack_.clear();
  visible.runs = painted.runs;
  visible.effects = painted.effects;

  auto sheet = sheets.rbegin();
  for (auto run = visible.runs.rbegin(); run != visible.runs.rend(); ++run) {
    const size_t before = frontToBack_.size();
    for (int index = run->firstQuad + run->quads - 1; index >= run->firstQuad; --index) {
      const Quad& quad = painted.quads[size_t(index)];
      // The sheet is consumed before the quad can be skipped. Otherwise the iterator would stay on
      // it and no earlier sheet would match.
      const Sheet* known = sheet != sheets.rend() && sheet->quad == index ? &*sheet++ : nullptr;
      const PixelBounds bounds = DrawList::BoundsOf(quad).Within(run->clip);
      if (bounds.Area() == 0 || Hidden(bounds)) continue;
      if (known && bounds.Area() >= LeastTilesWorthCutting * tile_ * tile_)
        CutSheet(quad, *known, bounds, run->effects < 0 && quad[0].color >> 24 == 255);
      else
        frontToBack_.push_back(quad);
    }
    run->quads = int(frontToBack_.size() - before);
  }

  // The pieces of a sheet are reversed too, which doesn't matter because they don't overlap.
  visible.quads.assign(frontToBack_.rbegin(), frontToBack_.rend());
  std::erase_if(visible.runs, [](const DrawList::Run& run) { return run.quads == 0; });
  // Each run's quads are still contiguous and in run order, so counting up gives the new starts.
  int quads = 0;
  for (DrawList::Run& run : visible.runs) {
    run.firstQuad = quads;
    quads += run.quads;
  }
}

// Tiles 2 to 4, with `end` 5, give 0b11100. An empty range is handled apart, since it would shift
// by 64.
OverdrawTrimmer::Columns OverdrawTrimmer::Range::Bits() const {
  return first < end ? ~Columns(0) >> (TileColumns - (end - first)) << first : 0;
}

// Rounds outward, while Enclosed rounds inward. With tiles of 17, pixels 20 to 50 touch tiles 1
// and 2 but enclose none.
OverdrawTrimmer::Range OverdrawTrimmer::Touched(float from, float to) const {
  return {int(from / tile_), int(std::ceil(to / tile_))};
}

// The last tile reaches past the screen's edge; only its part on the screen counts.
OverdrawTrimmer::Range OverdrawTrimmer::Enclosed(float from, float to, int screenExtent) const {
  return {int(std::ceil(from / tile_)), to >= float(screenExtent) ? Touched(from, to).end : int(to / tile_)};
}

bool OverdrawTrimmer::Hidden(const PixelBounds& bounds) const {
  const Columns columns = Touched(bounds.left, bounds.right).Bits();
  const Range rows = Touched(bounds.bottom, bounds.top);
  return std::all_of(covered_.begin() + rows.first, covered_.begin() + rows.end,
                     [columns](Columns covered) { return (columns & ~covered) == 0; });
}

// The tiles that these cells of the sheet's picture touch.
OverdrawTrimmer::Columns OverdrawTrimmer::ColumnsOfCells(uint32_t cells, const Quad& quad, const Rect& part,
                                                         const PixelBounds& bounds) const {
  // Negative when the quad shows the picture mirrored, which is why the edges are sorted below.
  const float pixelsPerPicture = (quad[2].place.x - quad[0].place.x) / part.size.x;
  const auto edgeOf = [&](int cell) {
    const float x = quad[0].place.x + (float(cell) / Coverage::Cells - part.min.x) * pixelsPerPicture;
    return std::clamp(x, bounds.left, bounds.right);
  };
  Columns columns = 0;
  ForEachBitRun(cells, [&](int first, int end) {
    const auto [left, right] = std::minmax({edgeOf(first), edgeOf(end)});
    // Cells outside the shown part or the clip are clamped to zero width and drop out here.
    if (left < right) columns |= Touched(left, right).Bits();
  });
  return columns;
}

void OverdrawTrimmer::CutSheet(const Quad& quad, const Sheet& sheet, const PixelBounds& bounds, bool hides) {
  const Range rows = Touched(bounds.bottom, bounds.top);
  const Range wholeRows = Enclosed(bounds.bottom, bounds.top, screen_.y);
  const Columns wholeColumns = Enclosed(bounds.left, bounds.right, screen_.x).Bits();
  const auto heightInPicture = [&](int row) {
    const float y = std::clamp(float(row) * tile_, bounds.bottom, bounds.top);
    return sheet.part.min.y + (y - quad[0].place.y) / (quad[2].place.y - quad[0].place.y) * sheet.part.size.y;
  };

  // Consecutive rows that show the same columns become one band of quads.
  Columns band = 0;
  int bandStart = rows.first;
  for (int row = rows.first; row < rows.end; ++row) {
    // Rows count upward but picture fractions downward, so the two heights usually arrive in
    // reverse.
    const auto [top, bottom] = std::minmax({heightInPicture(row), heightInPicture(row + 1)});
    const Coverage::Row cells = sheet.coverage->Between(top, bottom);
    Columns& covered = covered_[size_t(row)];
    const Columns shown = ColumnsOfCells(cells.painted, quad, sheet.part, bounds) & ~covered;
    // The band starts without columns, so the first call adds nothing.
    if (shown != band) {
      AddTiles(quad, band, {bandStart, row});
      band = shown;
      bandStart = row;
    }
    // A tile hides what is below only if the sheet fills it entirely and no translucent cell
    // touches it. This comes after `shown` is taken, or the sheet would hide itself.
    if (hides && row >= wholeRows.first && row < wholeRows.end)
      covered |= shown & wholeColumns & ~ColumnsOfCells(cells.translucent, quad, sheet.part, bounds);
  }
  AddTiles(quad, band, {bandStart, rows.end});
}

void OverdrawTrimmer::AddTiles(const Quad& quad, Columns columns, Range rows) {
  ForEachBitRun(columns, [&](int first, int end) {
    const float left = float(first) * tile_, right = float(end) * tile_;
    const float bottom = float(rows.first) * tile_, top = float(rows.end) * tile_;
    // Tiles may reach past the quad, and CornerNear pulls their corners back onto it. The run's
    // scissor still does the clipping.
    frontToBack_.push_back({{CornerNear(quad, {left, top}), CornerNear(quad, {right, top}),
                             CornerNear(quad, {right, bottom}), CornerNear(quad, {left, bottom})}});
  });
}
