/*
 * Keeps rasterised glyphs in the atlas and limits the time that a live frame spends on new ones.
 * BeginFrame resets that time; ChooseSize then settles the size for a text, and Find looks up or
 * rasterises each glyph at it. Glyphs whose slot the atlas has given up are rasterised again when
 * next asked for.
 */
#include "engine/draw/gpu/glyph_cache.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/draw/font.h"
#include "engine/draw/gpu/raster_pool.h"

namespace {
constexpr float SubpixelSteps = 4;  // sizes, outlines and shifts are rounded to a quarter pixel
constexpr int MaxGlyphSize = 400 * int(SubpixelSteps);
constexpr size_t MaxGlyphs = 20000;
constexpr std::chrono::microseconds LiveGlyphTime{1500}, HeldGlyphTime{6000};  // per frame
}  // namespace

void GlyphCache::BeginFrame(FrameFlow flow) {
  flow_ = flow;
  rasterising_ = {};
  skipped_ = false;
}

float GlyphCache::ChooseSize(float pixelSize, bool bold) {
  int wanted = std::clamp(int(std::lround(pixelSize * SubpixelSteps)), int(SubpixelSteps), MaxGlyphSize);
  Sizes& sizes = sizes_[bold];
  auto next = std::lower_bound(sizes.drawn.begin(), sizes.drawn.end(), wanted);
  if (next != sizes.drawn.end() && *next == wanted) return float(wanted) / SubpixelSteps;

  // Picks the closer neighbour, 0 if there is none. For 90 between 80 and 96 it is 96; a tie goes
  // to the larger.
  int similar = next != sizes.drawn.end() ? *next : 0;
  if (next != sizes.drawn.begin() && (!similar || wanted - next[-1] < similar - wanted)) similar = next[-1];
  bool wait = flow_.smooth && RestingSizes::Similar(float(similar), float(wanted)) &&
              !sizes.resting.Rests(wanted, flow_.frame);
  if (wait) return float(similar) / SubpixelSteps;
  // Inserting at `next` keeps the list sorted for lower_bound.
  sizes.drawn.insert(next, wanted);
  return float(wanted) / SubpixelSteps;
}

const GlyphCache::Glyph& GlyphCache::Find(char32_t character, bool bold, float pixelSize, float outline,
                                          float shift) {
  auto quarters = [](float value) { return uint64_t(std::lround(value * SubpixelSteps)); };
  // Bits 0 to 20 hold the character, 21 bold, 22 and 23 the shift, 24 to 39 the size, and the rest
  // the outline. The largest size, 1600 quarters, fits easily.
  uint64_t key = uint64_t(character) | uint64_t(bold) << 21 | (quarters(shift) & 3) << 22 |
                 quarters(pixelSize) << 24 | quarters(outline) << 40;
  auto known = glyphs_.find(key);
  if (known != glyphs_.end() && (known->second.empty || atlas_.Touch(known->second.slot)))
    return known->second;

  // The check precedes the work, so a frame can overrun by one glyph. `notReady` isn't stored, so
  // a later frame tries again.
  if (flow_.live && rasterising_ > (flow_.held ? HeldGlyphTime : LiveGlyphTime)) {
    static const Glyph notReady{.skipped = true};
    skipped_ = true;
    return notReady;
  }
  const auto start = std::chrono::steady_clock::now();
  if (glyphs_.size() > MaxGlyphs)
    std::erase_if(glyphs_,
                  [&](const auto& entry) { return !entry.second.empty && !atlas_.Holds(entry.second.slot); });
  Font::Bitmap bitmap = Font::Rasterise(character, bold, pixelSize, outline, shift);
  Glyph& glyph = glyphs_[key];
  glyph = {{}, bitmap.coverage.empty(), float(bitmap.left), float(bitmap.top)};
  if (glyph.empty) return glyph;
  glyph.slot = atlas_.Reserve(bitmap.width, bitmap.height);
  scratch_.clear();
  // Repeats the coverage in all four channels, 0x80 becoming 0x80808080: premultiplied white,
  // ready for tinting.
  for (uint8_t coverage : bitmap.coverage) scratch_.push_back(coverage * 0x01010101u);
  atlas_.FillRows(glyph.slot, scratch_.data(), 0, bitmap.height, false);
  rasterising_ += (std::chrono::steady_clock::now() - start) * RasterPool::slowdown.load();
  changed_ = true;
  return glyph;
}
