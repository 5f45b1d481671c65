/*
 * Checks how text is broken into lines, cut, shrunk, coloured and placed, without painting
 * anything. The tests hand text, a style and an area to TextLayout::Make and read the glyphs and
 * the chosen style from the layout it returns. LinesOf turns the glyphs back into strings, so a
 * table of cases can state the expected lines as plain text. The last test also feeds the size
 * from Measure back into Make, to see that the two agree.
 */
#include "engine/draw/text_layout.h"

#include <gtest/gtest.h>

#include "engine/core/text.h"

namespace {

// The visible text, line by line. Spaces have no glyphs.
std::vector<std::string> LinesOf(const TextLayout& layout) {
  // Relies on glyphs in reading order whose y is exactly the same within a line. A line without
  // glyphs leaves no entry here, and a layout without glyphs gives no lines at all.
  std::vector<std::string> lines;
  float base = 0;
  for (const TextLayout::Glyph& glyph : layout.glyphs) {
    // The first glyph has to open a line by the empty() test, since its y may well equal the 0
    // that base starts with.
    if (lines.empty() || glyph.place.y != base) lines.emplace_back();
    base = glyph.place.y;
    lines.back() += FromCodePoints(std::u32string(1, glyph.character));
  }
  return lines;
}

using Lines = std::vector<std::string>;

// The defaults suit a case that is neither cut nor shrunk: 10 is the size that every style below
// asks for.
struct Case {
  const char* name;
  std::string text;
  TextStyle style;
  Vec2 area;
  Lines lines;
  bool cut = false;
  float size = 10;  // chosen
};

}  // namespace

// Ten units a character: an area 50 wide holds five.
TEST(TextLayout, BreaksCutsAndShrinks) {
  // A height of 0 in the area sets no limit, so the plain cases test line breaks alone.
  const TextStyle plain{.size = 10}, single{.size = 10, .wrap = false, .ellipsis = true},
      cutting{.size = 10, .ellipsis = true}, shrinking{.size = 10, .minSize = 5};
  // With room for five, a comma in sixth place takes 五 down with it, which leaves four characters
  // above. In the shrinking cases, six characters need 48 of the 50 units at size 8 but 54 at size
  // 9. In the field 40 wide, size 8 would still give lines of five and three, so it is the height
  // of 18 that forces size 7. A W is narrower than ten units: six of them fit into 45 at size 8.
  const Case cases[] = {
      {"between any two", "一二三四五六七", plain, {50, 0}, {"一二三四五", "六七"}},
      {"none begins with closing punctuation", "一二三四五，六七", plain, {50, 0}, {"一二三四", "五，六七"}},
      {"nor with several", "一二三四五。”六", plain, {50, 0}, {"一二三四", "五。”六"}},
      {"none ends with opening punctuation", "一二三四“五六”", plain, {50, 0}, {"一二三四", "“五六”"}},
      {"words and numbers stay whole", "攻击力提升 12.5%", plain, {70, 0}, {"攻击力提升", "12.5%"}},
      {"unless one is longer than a line", "WWWWWWWW", plain, {30, 0}, {"WWW", "WWW", "WW"}},
      {"spaces at a line's end take no room", "一二三四五   六", plain, {50, 0}, {"一二三四五", "六"}},
      {"a new line in the text", "一\r\n二", plain, {50, 0}, {"一", "二"}},
      {"no width, no wrapping", "一二三四五六七", plain, {0, 0}, {"一二三四五六七"}},
      {"one line with dots", "一二三四五六七", single, {50, 20}, {"一二三四…"}, true},
      {"which it doesn't need when it fits", "一二三四五", single, {50, 20}, {"一二三四五"}},
      {"last line with dots", "一二三四五六七八九十一", cutting, {30, 30}, {"一二三", "四五…"}, true},
      {"a low field still shows a line", "一二三", cutting, {50, 4}, {"一二三"}},
      {"shrinks into its width",
       "一二三四五六",
       {.size = 10, .wrap = false, .minSize = 5},
       {50, 20},
       {"一二三四五六"},
       false,
       8},
      {"shrinks into its height",
       "一二三四五六七八",
       shrinking,
       {40, 18},
       {"一二三四五", "六七八"},
       false,
       7},
      {"not below its minimum",
       "一二三四五六七八九十",
       {.size = 10, .wrap = false, .minSize = 8},
       {20, 20},
       {"一二三四五六七八九十"},
       false,
       8},
      {"shrinks rather than tear a word", "WWWWWW", shrinking, {45, 90}, {"WWWWWW"}, false, 8},
      {"letter by letter without moving",
       "一二三四五六七",
       {.size = 10, .maxCharacters = 6},
       {50, 0},
       {"一二三四五", "六"}},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    TextLayout layout = TextLayout::Make(c.text, c.style, c.area);
    // The dots are a glyph too, so they appear in the expected lines and take up a character's
    // room.
    EXPECT_EQ(LinesOf(layout), c.lines);
    EXPECT_EQ(layout.cut, c.cut);
    EXPECT_EQ(layout.style.size, c.size);
  }
}

TEST(TextLayout, ParsesKnownTagsAndShowsOthersAsText) {
  // The alpha of the style multiplies the alpha of a tag. A tag without one gets the style's half,
  // 80 in hex; a tag with 80 ends up at half of that, 40.
  const Color base = Color::Hex(0x102030, 0.5f);
  struct {
    const char *text, *shown;
    // Left empty where only the text matters; the loop below then compares no colors. In the
    // second case the closing tag returns to the outer color, which lasts to the end of the text
    // though it is never closed.
    std::vector<std::string> colors;  // of each glyph
  } const cases[] = {
      {"甲<color=#FF6B5B>乙</color>丙", "甲乙丙", {"#10203080", "#FF6B5B80", "#10203080"}},
      {"<color=#FFFFFF80>甲<color=#00FF00>乙</color>丙", "甲乙丙", {"#FFFFFF40", "#00FF0080", "#FFFFFF40"}},
      {"<i>甲", "<i>甲", {}},
      {"<color=red>甲", "<color=red>甲", {}},
      {"1<2", "1<2", {}},
      {"<pos=x%>甲", "<pos=x%>甲", {}},
  };
  TextStyle style{.size = 10, .color = base};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.text);
    TextLayout layout = TextLayout::Make(c.text, style, {});
    EXPECT_EQ(LinesOf(layout), Lines{c.shown});
    for (size_t i = 0; i < c.colors.size(); ++i) EXPECT_EQ(layout.glyphs[i].color.ToHex(true), c.colors[i]);
  }
  // Even a well-formed tag is plain text once rich is off.
  style.rich = false;
  EXPECT_EQ(LinesOf(TextLayout::Make("<color=#FFFFFF>甲", style, {})), Lines{"<color=#FFFFFF>甲"});

  // Columns: both lines' second word begins in the middle, whatever stands before it.
  style.rich = true;
  // Tags and the line break make no glyphs, so 0 and 1 are the first line and 2 to 5 the second. x
  // counts from the middle of the area: its left edge is -50, and 50% of the width of 100 leads to
  // 0.
  TextLayout table = TextLayout::Make("甲<pos=50%>乙\n甲甲甲<pos=50%>乙", style, {100, 0});
  EXPECT_FLOAT_EQ(table.glyphs[0].place.x, -50);
  EXPECT_FLOAT_EQ(table.glyphs[1].place.x, 0);
  EXPECT_FLOAT_EQ(table.glyphs[5].place.x, 0);

  // Turned off here, so that boldness can come from the tag alone.
  style.bold = false;
  const TextLayout mixed = TextLayout::Make("<b>甲</b>乙", style, {});
  // Stops the test on a wrong count, because the next lines index both glyphs.
  ASSERT_EQ(mixed.glyphs.size(), 2u);
  EXPECT_TRUE(mixed.glyphs[0].bold);
  EXPECT_FALSE(mixed.glyphs[1].bold);
}

TEST(TextLayout, FollowsItsAlignment) {
  const Vec2 area{100, 60};
  // The place of the first glyph is enough, as the text is a single line.
  auto first = [&](TextAlign align, TextVerticalAlign vertical) {
    return TextLayout::Make("中文", {.size = 10, .align = align, .vertical = vertical}, area).glyphs[0].place;
  };
  // Two characters are 20 wide. From the left edge at -50 they begin at -50, centered at -10, and
  // against the right edge at 50 - 20 = 30.
  EXPECT_FLOAT_EQ(first(TextAlign::Left, TextVerticalAlign::Middle).x, -50);
  EXPECT_FLOAT_EQ(first(TextAlign::Center, TextVerticalAlign::Middle).x, -10);
  EXPECT_FLOAT_EQ(first(TextAlign::Right, TextVerticalAlign::Middle).x, 30);
  float top = first(TextAlign::Left, TextVerticalAlign::Top).y;
  float middle = first(TextAlign::Left, TextVerticalAlign::Middle).y;
  float bottom = first(TextAlign::Left, TextVerticalAlign::Bottom).y;
  // y grows upwards from the middle, so the top edge lies at 30.
  EXPECT_GT(top, 15);
  EXPECT_FLOAT_EQ(top - middle, middle - bottom);

  // A field of the measured size holds the text without shrinking or cutting it.
  TextStyle style{.size = 10, .ellipsis = true, .minSize = 5};
  // Sixteen characters at six to a line of 60 make three lines. The style may both cut and shrink,
  // so a measured size that is too small would show in the cut flag or the chosen size.
  std::string text = "招募、装备、训练，然后活着离开。";
  Vec2 size = TextLayout::Measure(text, style, 60);
  TextLayout layout = TextLayout::Make(text, style, size);
  EXPECT_EQ(layout.lines, 3);
  EXPECT_EQ(layout.style.size, 10);
  EXPECT_FALSE(layout.cut);
}
