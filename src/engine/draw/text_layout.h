#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/color.h"
#include "engine/core/vec.h"

enum class TextAlign { Left, Center, Right };
enum class TextVerticalAlign { Top, Middle, Bottom };

struct TextStyle {
  float size = 32;
  bool bold = true;
  Color color;
  float outline = 0;  // width of the stroke as a share of the size; half of it shows
  Color outlineColor = Color::Hex(0x15171b);
  Vec2 shadow;  // offset in units; none at zero
  Color shadowColor = Color::Hex(0x0f1114);
  float lineSpacing = 1;  // 1 is the face's own
  TextAlign align = TextAlign::Center;
  TextVerticalAlign vertical = TextVerticalAlign::Middle;
  bool wrap = true;
  bool ellipsis = false;
  bool rich = true;   // <color=#RRGGBB[AA]>…</color>, <b>…</b>, <pos=50%>; other tags are shown as text
  float minSize = 0;  // above 0: shrinks from `size` down to this until the text fits
  int maxCharacters = -1;  // visible ones, for texts that appear letter by letter

  bool operator==(const TextStyle&) const = default;
};

// A text broken into positioned lines. Needs only font metrics, not a screen.
// Lines break between any two Chinese characters, but none begins with closing or ends with opening
// punctuation.
struct TextLayout {
  struct Glyph {
    char32_t character = 0;
    Vec2 place;  // of its origin on the base line; y grows upward, from the area's centre
    Color color;
    bool bold = false;
  };
  std::vector<Glyph> glyphs;
  TextStyle style;  // with the size that was chosen
  Vec2 size;        // of all lines together
  int lines = 0;
  bool cut = false;  // some text didn't fit and was dropped

  static TextLayout Make(std::string_view text, const TextStyle& style, Vec2 area);
  // The size that the text takes when its width is limited; 0 means unlimited.
  static Vec2 Measure(std::string_view text, const TextStyle& style, float maxWidth = 0);
  // The text without its tags.
  static std::string Plain(std::string_view text, const TextStyle& style);
};
