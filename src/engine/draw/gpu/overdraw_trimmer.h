#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "engine/draw/gpu/coverage.h"
#include "engine/draw/gpu/draw_list.h"

// Removes from a frame what doesn't show: the empty parts of pictures, and whatever lies under opaque paint.
// It walks the quads from front to back over a grid of screen tiles. Cuts follow tile edges, which are whole
// pixels, so the result looks the same.
class OverdrawTrimmer {
 public:
  // An axis-aligned quad whose paint is known. Only these are cut, and only these hide others.
  struct Sheet {
    int quad;
    const Coverage* coverage;
    Rect part;  // of the picture, as fractions from its upper left; the quad's first corner shows `part.min`
  };

  // `sheets` are in the order of their quads.
  void Trim(const DrawList& painted, std::span<const Sheet> sheets, Vec2Int screen, DrawList& visible);

 private:
  using Columns = uint64_t;  // of one row of tiles, the leftmost in the lowest bit
  using Quad = DrawList::Quad;
  struct Range {  // of tiles; `end` is excluded
    int first, end;
    Columns Bits() const;
  };

  Range Touched(float from, float to) const;
  Range Enclosed(float from, float to, int screenExtent) const;
  bool Hidden(const PixelBounds& bounds) const;
  Columns ColumnsOfCells(uint32_t cells, const Quad& quad, const Rect& part, const PixelBounds& bounds) const;
  void CutSheet(const Quad& quad, const Sheet& sheet, const PixelBounds& bounds, bool hides);
  void AddTiles(const Quad& quad, Columns columns, Range rows);

  Vec2Int screen_;
  float tile_ = 1;                // pixels
  std::vector<Columns> covered_;  // by opaque paint, rows from the bottom
  std::vector<Quad> frontToBack_;
};
