/*
 * Turns text with simple tags into coloured glyphs placed in an area centred on the origin. Read
 * strips the tags and lists the characters with their advances, Breaker splits that list into
 * lines, and Composer picks a size, cuts what doesn't fit and places the glyphs. Widths are shares
 * of the font size until Composer multiplies them, so another size needs new line breaks but no
 * new reading. Composer's lines_ belong to its current size_, which is why UseSize sets both
 * together.
 */
#include "engine/draw/text_layout.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

#include "engine/core/text.h"
#include "engine/draw/font.h"

namespace {

constexpr float NoStop = -1;

// One visible character of the text. Advances are shares of the size, so that they hold for every size.
struct Character {
  char32_t code;
  Color color;
  bool bold;
  float advance;
  float stop = NoStop;  // <pos>: where it begins, as a share of the area's width
};
using Characters = std::vector<Character>;

bool Contains(std::u32string_view set, char32_t c) { return set.find(c) != std::u32string_view::npos; }
bool IsSpace(char32_t c) { return c == ' ' || c == U'\u3000' || c == '\t'; }
bool IsIdeograph(char32_t c) { return c >= 0x2e80; }

bool NeverBegins(char32_t c) { return Contains(U"，。、；：？！）》」』】〕〉”’…—～·％℃,.;:?!)]}%/", c); }
bool NeverEnds(char32_t c) { return Contains(U"（《「『【〔〈“‘([{￥¥$#", c); }

bool MayBreakBetween(char32_t before, char32_t after) {
  if (IsSpace(after)) return false;  // trailing spaces stay on their line
  // Comes before the punctuation rules, so after a space a line may begin with a character that
  // otherwise never begins one.
  if (IsSpace(before)) return true;
  if (NeverBegins(after) || NeverEnds(before)) return false;
  return IsIdeograph(before) || IsIdeograph(after) || Contains(U"”’…—～·/-", before);
}

// Parses a known tag at `at` and advances past it.
class TagReader {
 public:
  explicit TagReader(const TextStyle& style) : base_(style.color), colors_{style.color} {}

  // Leaves `at` on the closing bracket, since the loop that calls it steps past that. An unknown,
  // malformed or overlong tag returns false and is shown as ordinary text.
  bool Read(std::u32string_view text, size_t& at) {
    size_t end = text.find(U'>', at);
    if (end == text.npos || end - at > 24) return false;
    std::string tag = FromCodePoints(text.substr(at + 1, end - at - 1));
    if (!Apply(tag)) return false;
    at = end;
    return true;
  }
  const Color& Current() const { return colors_.back(); }
  bool Bold() const { return bold_; }
  float TakeStop() { return std::exchange(stop_, NoStop); }

 private:
  bool Apply(const std::string& tag) {
    if (tag.starts_with("color=")) {
      std::optional<Color> color = Color::Parse(std::string_view(tag).substr(6));
      if (!color) return false;
      // The style's opacity applies to tagged colours too: 0.5 in the tag and 0.5 in the style
      // give 0.25.
      colors_.push_back(color->WithAlpha(color->a * base_.a));
      return true;
    }
    if (tag == "/color") {
      // The style's own colour stays at the bottom, so Current has a value even after too many
      // closing tags.
      if (colors_.size() > 1) colors_.pop_back();
      return true;
    }
    if (tag == "b" || tag == "/b") {
      bold_ = tag == "b";
      return true;
    }
    if (tag.starts_with("pos=") && tag.ends_with("%")) {
      char* end = nullptr;
      float percent = std::strtof(tag.c_str() + 4, &end);
      // Written as a negated range so that a NaN is refused as well.
      if (*end != '%' || !(percent >= 0 && percent <= 100)) return false;
      stop_ = percent / 100;
      return true;
    }
    return false;
  }

  Color base_;
  std::vector<Color> colors_;
  bool bold_ = false;
  float stop_ = NoStop;
};

Characters Read(std::string_view text, const TextStyle& style) {
  std::u32string codes = ToCodePoints(text);
  Characters characters;
  characters.reserve(codes.size());
  TagReader tags(style);
  for (size_t i = 0; i < codes.size(); ++i) {
    char32_t code = codes[i];
    if (code == '\r') continue;
    if (code == '<' && style.rich && tags.Read(codes, i)) continue;
    const bool bold = style.bold || tags.Bold();
    float advance = code == '\n' ? 0 : code == '\t' ? 1 : Font::Advance(code, bold);
    // A stop goes to the first character kept after its tag; taking it clears it for those that
    // follow.
    characters.push_back({code, tags.Current(), bold, advance, tags.TakeStop()});
  }
  return characters;
}

struct Line {
  size_t begin = 0, end = 0;  // without the spaces at its end
  float width = 0;            // as a share of the size
  bool hasStop = false;
};

// Breaks characters into lines for an area whose width is given as a share of the size.
class Breaker {
 public:
  Breaker(const Characters& characters, float width, bool wrap)
      : characters_(characters), width_(width), wrap_(wrap && width > 0) {}

  // Empty text gives no lines, while a newline at the very end gives an empty last line.
  std::vector<Line> Break() {
    std::vector<Line> lines;
    size_t begin = 0;
    while (begin < characters_.size()) {
      size_t next = EndOfLine(begin);
      bool newLine = next < characters_.size() && characters_[next].code == '\n';
      lines.push_back(Measure(begin, next));
      begin = next + (newLine ? 1 : 0);
      if (newLine && begin == characters_.size()) lines.push_back({begin, begin});
    }
    return lines;
  }

  Line Measure(size_t begin, size_t end) const {
    while (end > begin && IsSpace(characters_[end - 1].code)) --end;
    Line line{begin, end};
    for (size_t i = begin; i < end; ++i) {
      line.hasStop |= characters_[i].stop != NoStop;
      line.width = Start(i, line.width) + characters_[i].advance;
    }
    return line;
  }

  // A <pos> stop never moves text backwards.
  float Start(size_t i, float pen) const { return std::max(pen, characters_[i].stop * width_); }

 private:
  // Returns the index of a newline, or the last permitted break before the overflow, or the
  // overflowing character itself. The result lies beyond begin unless a newline stands there, and
  // Break skips that one, so its loop always advances.
  size_t EndOfLine(size_t begin) const {
    float pen = 0;
    size_t lastChance = begin;
    for (size_t i = begin; i < characters_.size(); ++i) {
      if (characters_[i].code == '\n') return i;
      if (i > begin && MayBreakBetween(characters_[i - 1].code, characters_[i].code)) lastChance = i;
      pen = Start(i, pen) + characters_[i].advance;
      constexpr float Tolerance = 0.001f;
      // Spaces may stick out of the area, because Measure trims them from the end of the line.
      bool full = wrap_ && pen > width_ + Tolerance && !IsSpace(characters_[i].code);
      if (full && lastChance > begin) return lastChance;
      if (full && i > begin) return i;  // a word longer than the line
    }
    return characters_.size();
  }

  const Characters& characters_;
  float width_;
  bool wrap_;
};

float WidestOf(const std::vector<Line>& lines) {
  float widest = 0;
  for (const Line& line : lines) widest = std::max(widest, line.width);
  return widest;
}

// Lays out one text at a size that is still to be chosen.
class Composer {
 public:
  Composer(std::string_view text, const TextStyle& style, Vec2 area)
      : style_(style), area_(area), characters_(Read(text, style)) {}

  TextLayout Compose() {
    TextLayout layout;
    layout.style = style_;
    layout.style.size = ChooseSize();
    // ChooseSize leaves behind the lines of the last size it tried, or none at all, so they are
    // broken again for the chosen one.
    UseSize(layout.style.size);
    if (style_.ellipsis) layout.cut = CutToFit();
    layout.lines = int(lines_.size());
    // Covers the whole text even if Place stops early at maxCharacters, so text that is revealed
    // bit by bit doesn't shift.
    layout.size = {WidestOf(lines_) * size_, float(lines_.size()) * LineStep()};
    Place(layout);
    return layout;
  }

 private:
  void UseSize(float size) {
    // Lines() divides by the size, so it must not be zero.
    size_ = std::max(size, 0.001f);
    lines_ = Lines().Break();
  }
  Breaker Lines() const { return {characters_, std::max(area_.x, 0.0f) / size_, style_.wrap}; }
  float LineStep() const { return size_ * Font::LineHeight * style_.lineSpacing; }

  // Only the glyphs have to fit; the face's line height is about 1.5 times theirs.
  size_t LinesThatFit() const {
    if (area_.y <= 0) return lines_.size();
    constexpr float Tolerance = 0.01f;
    // The first line takes one size and the others a line step each: with a size of 20, a step of
    // 30 and a height of 80 there is room for 60 / 30 = 2 more, so 3. The tolerance absorbs
    // rounding. At least one line is always allowed.
    return size_t(std::max(0.0f, (area_.y - size_) / LineStep() + Tolerance)) + 1;
  }
  bool Fits() const {
    if (lines_.size() > LinesThatFit() || (area_.y > 0 && size_ > area_.y)) return false;
    return area_.x <= 0 || WidestOf(lines_) * size_ <= area_.x + 0.5f;
  }

  // The largest integer size that fits, preferring a smaller size to breaking a word.
  float ChooseSize() {
    if (style_.minSize <= 0 || style_.minSize >= style_.size) return style_.size;
    UseSize(style_.size);
    if (Fits() && !TearsWord()) return style_.size;
    // Halves the range: from 10 to 30, if 23 fits and 24 doesn't, it tries 20, 25, 22, 23 and 24.
    // The minimum itself is never tested, so the result may still not fit, which is left to the
    // ellipsis.
    float small = style_.minSize, large = style_.size;
    while (large - small > 1) {
      float middle = std::floor((small + large) / 2);
      // With fractional limits the range could stop shrinking and the loop would never end: 10 and
      // 11.5 give 10 again.
      if (middle <= small) break;
      UseSize(middle);
      (Fits() && !TearsWord() ? small : large) = middle;
    }
    return small;
  }
  // A line that begins where MayBreakBetween forbids it was broken for lack of width. Lines after
  // a newline don't count.
  bool TearsWord() const {
    for (size_t i = 1; i < lines_.size(); ++i) {
      size_t begin = lines_[i].begin;
      if (begin == 0 || begin >= characters_.size() || characters_[begin - 1].code == '\n') continue;
      if (!MayBreakBetween(characters_[begin - 1].code, characters_[begin].code)) return true;
    }
    return false;
  }

  bool CutToFit() {
    if (lines_.empty()) return false;
    size_t fitting = std::min(lines_.size(), LinesThatFit());
    bool tooWide = area_.x > 0 && lines_[fitting - 1].width * size_ > area_.x + 0.5f;
    if (fitting == lines_.size() && !tooWide) return false;

    Line& last = lines_[fitting - 1];
    Character dots{U'…', characters_[last.begin].color, style_.bold, Font::Advance(U'…', style_.bold)};
    // Characters go from the end until the rest and the dots fit: at size 20 in a width of 100,
    // dots as wide as the size leave 4 sizes for text.
    size_t end = last.end;
    while (end > last.begin && (Lines().Measure(last.begin, end).width + dots.advance) * size_ > area_.x)
      --end;
    if (end > last.begin) dots.color = characters_[end - 1].color;
    characters_.resize(end);
    characters_.push_back(dots);
    lines_.resize(fitting);
    // Place relies on the line's end and width, so both are measured again with the dots included.
    last = Lines().Measure(last.begin, characters_.size());
    return true;
  }

  void Place(TextLayout& layout) const {
    float halfWidth = std::max(area_.x, 0.0f) / 2;
    Breaker measure = Lines();
    int left = style_.maxCharacters;
    float base = FirstBase();
    for (const Line& line : lines_) {
      float free = area_.x - line.width * size_;
      // Stops count from the left edge of the area, so a line that has one ignores the alignment.
      bool leftEdge = style_.align == TextAlign::Left || line.hasStop;
      // The area reaches from -halfWidth to halfWidth. In a width of 200 a line of 80 starts at
      // -100 on the left, at 20 on the right and at -40 when centred.
      float start = leftEdge                           ? -halfWidth
                    : style_.align == TextAlign::Right ? free - halfWidth
                                                       : -line.width * size_ / 2;
      float pen = 0;
      for (size_t i = line.begin; i < line.end; ++i) {
        const Character& character = characters_[i];
        pen = measure.Start(i, pen);
        if (!IsSpace(character.code)) {
          // Spaces don't use up the limit, and a negative maxCharacters sets none.
          if (left-- == 0) return;
          layout.glyphs.push_back(
              {character.code, {start + pen * size_, base}, character.color, character.bold});
        }
        pen += character.advance;
      }
      base -= LineStep();
    }
  }

  // Text is centred on its ideographs, not on the face's line box, whose top is mostly empty.
  float FirstBase() const {
    float ink = float(lines_.size() - 1) * LineStep() + size_;
    float room = (Font::LineHeight - 1) / 2 * size_;
    // Keeps glyphs at the top or bottom off the edge by what the line box would add, and gives
    // that up where space is short. If the line height were 1.5, one line of size 20 in a height
    // of 100 would begin 5 below the edge.
    float margin = std::clamp((area_.y - ink) / 2, 0.0f, room);
    float top = style_.vertical == TextVerticalAlign::Top      ? area_.y / 2 - margin
                : style_.vertical == TextVerticalAlign::Bottom ? ink - area_.y / 2 + margin
                                                               : ink / 2;
    return top - size_ * (0.5f + Font::MiddleAboveBase);
  }

  const TextStyle& style_;
  Vec2 area_;
  Characters characters_;
  std::vector<Line> lines_;
  float size_ = 1;
};

}  // namespace

TextLayout TextLayout::Make(std::string_view text, const TextStyle& style, Vec2 area) {
  return Composer(text, style, area).Compose();
}

Vec2 TextLayout::Measure(std::string_view text, const TextStyle& style, float maxWidth) {
  // Shrinking or cutting would falsify the measure, so both are turned off in a copy; the height
  // of 0 passed below allows as many lines as needed.
  TextStyle whole = style;
  whole.ellipsis = false;
  whole.minSize = 0;
  return Make(text, whole, {maxWidth, 0}).size;
}

std::string TextLayout::Plain(std::string_view text, const TextStyle& style) {
  std::u32string plain;
  for (const Character& character : Read(text, style)) plain += character.code;
  return FromCodePoints(plain);
}
