#pragma once
#include <cstdint>
#include <vector>

// The game's face in its two weights: Noto Sans CJK SC, from assets/fonts or the system's fonts. Measures are
// shares of the text's size. Without the files, measures are guessed and glyphs are empty; the log says so.
namespace Font {

inline constexpr float LineHeight = 1.448f;
// Ideographs fill a square of the text's size; its middle lies this far above the base line.
inline constexpr float MiddleAboveBase = 0.38f;

float Advance(char32_t character, bool bold);

// Coverage of one glyph, rows from the top. Its left edge and top lie this far from the origin on the base
// line.
struct Bitmap {
  int left = 0, top = 0, width = 0, height = 0;
  std::vector<uint8_t> coverage;
};
// `outline` in pixels makes the glyph that much fatter on every side. `shift` moves it right by less than a
// pixel.
Bitmap Rasterise(char32_t character, bool bold, float pixelSize, float outline = 0, float shift = 0);

}  // namespace Font
