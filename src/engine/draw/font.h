#pragma once
#include <cstdint>
#include <string>
#include <vector>

// Noto Sans CJK SC, regular and bold, from assets/fonts or the system's fonts. Metrics are fractions of the
// text size. A missing bold face is synthesised from the regular one. Without any file, an error is logged,
// metrics are estimated and glyphs are empty.
namespace Font {

inline constexpr float LineHeight = 1.448f;
// Ideographs fill a square of the text's size; its middle lies this far above the base line.
inline constexpr float MiddleAboveBase = 0.38f;

// Replaces the folders searched for NotoSansCJK-*.ttc and reloads the faces; empty restores the default. For
// tests.
void SetSystemFolder(std::string folder);

float Advance(char32_t character, bool bold);

// Coverage of one glyph, rows from the top. Its left edge and top lie this far from the origin on the base
// line.
struct Bitmap {
  int left = 0, top = 0, width = 0, height = 0;
  std::vector<uint8_t> coverage;
};
// `outline` grows the glyph by that many pixels on every side. `shift` is a subpixel offset to the right.
Bitmap Rasterise(char32_t character, bool bold, float pixelSize, float outline = 0, float shift = 0);

}  // namespace Font
