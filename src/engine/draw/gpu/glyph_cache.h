#pragma once
#include <array>
#include <chrono>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/draw/gpu/atlas.h"
#include "engine/draw/gpu/resting_sizes.h"

// Glyphs in the atlas, rasterised at their displayed pixel size.
class GlyphCache {
 public:
  explicit GlyphCache(Atlas& atlas) : atlas_(atlas) {}

  struct Glyph {
    Atlas::Slot slot;
    bool empty = true;
    float left = 0, top = 0;  // from the origin on the base line, in pixels
    bool skipped = false;     // empty because a live frame had no time for it
  };

  void BeginFrame(FrameFlow flow);
  bool SkippedAny() const { return skipped_; }  // in this frame
  // The size to rasterise glyphs at for a text of this displayed size.
  float ChooseSize(float pixelSize, bool bold);
  // `pixelSize` comes from ChooseSize. `shift` is a subpixel offset to the right.
  const Glyph& Find(char32_t character, bool bold, float pixelSize, float outline, float shift);

  bool TakeChanged() { return std::exchange(changed_, false); }

 private:
  struct Sizes {
    std::vector<int> drawn;  // in quarters of a pixel, in order
    RestingSizes resting;
  };
  Atlas& atlas_;
  FrameFlow flow_;
  std::array<Sizes, 2> sizes_;
  std::unordered_map<uint64_t, Glyph> glyphs_;
  std::vector<uint32_t> scratch_;
  std::chrono::steady_clock::duration rasterising_{};  // in this frame
  bool changed_ = false, skipped_ = false;
};
