/*
 * Checks number conversion, number formatting and the handling of UTF-8 text, largely through
 * tables that pair an input with its exact result. Templates take the same patterns as
 * FormatNumber, so the rounding rules of the number tests meet again there.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/core/text.h"

namespace {

constexpr int IntMax = std::numeric_limits<int>::max(), IntMin = std::numeric_limits<int>::min();
constexpr int64_t Int64Max = std::numeric_limits<int64_t>::max();

TEST(Numbers, RoundAndSaturate) {
  // Halves go to the even neighbour: 0.5 gives 0 and 2.5 gives 2, but 1.5 gives 2 as well. Values
  // beyond the range of int stop at its limits, and NaN becomes 0.
  const struct {
    float value;
    int round, floor, ceil, cut;
  } cases[] = {
      {0.5f, 0, 0, 1, 0},      {1.5f, 2, 1, 2, 1},
      {2.5f, 2, 2, 3, 2},      {-0.5f, 0, -1, 0, 0},
      {-1.5f, -2, -2, -1, -1}, {3e9f, IntMax, IntMax, IntMax, IntMax},
      {NAN, 0, 0, 0, 0},       {-INFINITY, IntMin, IntMin, IntMin, IntMin},
  };
  for (const auto& [value, round, floor, ceil, cut] : cases) {
    SCOPED_TRACE(value);
    EXPECT_EQ(RoundToInt(value), round);
    EXPECT_EQ(FloorToInt(value), floor);
    EXPECT_EQ(CeilToInt(value), ceil);
    EXPECT_EQ(ToInt(value), cut);
  }
  EXPECT_EQ(SaturatingAdd(IntMax, 1), IntMax);
  EXPECT_EQ(SaturatingAdd(IntMin, -1), IntMin);
  EXPECT_EQ(SaturatingMultiply(Int64Max, int64_t(-2)), std::numeric_limits<int64_t>::min());

  // The tolerance grows with the operands: 0.5 is forgiven beside a million, while 0.000001 is too
  // far from 0.
  EXPECT_TRUE(Approximately(0.1f + 0.2f, 0.3f));
  EXPECT_TRUE(Approximately(1e6f, 1e6f + 0.5f));
  EXPECT_FALSE(Approximately(0, 1e-6f));
}

TEST(Numbers, Patterns) {
  // Unlike RoundToInt, patterns round halves away from zero, and they go by the decimal digits as
  // written: the double 1.005 lies slightly below that number, yet becomes 1.01. A "#" digit is
  // dropped when it is zero, and a result of zero carries no minus sign.
  const struct {
    double value;
    const char *pattern, *text;
  } cases[] = {
      {2.5, "0", "3"},          {-2.5, "0", "-3"},     {-0.4, "0", "0"},
      {7, "00", "07"},          {-7, "000", "-007"},   {1.25, "0.#", "1.3"},
      {3.04, "0.#", "3"},       {9.995, "0.##", "10"}, {1.005, "0.##", "1.01"},
      {-0.001, "0.##", "0"},    {1e-7, "0.##", "0"},   {0.5, "F1", "0.5"},
      {1.005, "F2", "1.01"},    {12, "F4", "12.0000"}, {0.285, "0%", "29%"},
      {0.125, "0.#%", "12.5%"}, {0.5, "P0", "50%"},    {1e15, "0", "1000000000000000"},
      {NAN, "0.#", "0"},
  };
  for (const auto& [value, pattern, text] : cases) EXPECT_EQ(FormatNumber(value, pattern), text) << pattern;
  EXPECT_EQ(FormatNumber(2.675f, "0.##"), "2.68") << "although the float is slightly below";
  EXPECT_EQ(FormatNumber(16777215.0f, "0"), "16777215");

  // The unit is chosen before rounding, so 999999 becomes 1000K, not 1M. Decimals shrink as the
  // number grows: 1.23K, but 12.3K. Negative numbers aren't shortened.
  const struct {
    int64_t value;
    const char* text;
  } compact[] = {{999, "999"},      {-1500, "-1500"},   {1000, "1K"},
                 {1234, "1.23K"},   {12345, "12.3K"},   {999999, "1000K"},
                 {2500000, "2.5M"}, {3000000000, "3B"}, {1000000000000000, "1000T"}};
  for (const auto& [value, text] : compact) EXPECT_EQ(FormatCompactNumber(value), text);
  EXPECT_EQ(FormatCompactNumber(1234, "0.#"), "1.2K");
}

TEST(Text, WhiteSpaceAndInvalidUtf8) {
  EXPECT_TRUE(IsBlank(" \t\u3000\u00a0"));
  EXPECT_FALSE(IsBlank("\u200b")) << "has no width, but isn't white space";
  EXPECT_EQ(Trim("\u3000 幸存 者\u2003\n"), "幸存 者");
  EXPECT_EQ(CountCharacters("废土🚚"), 3);
  // The truck lies beyond U+FFFF and takes a surrogate pair, which makes 1 + 1 + 2 units.
  EXPECT_EQ(ToUtf16("废土🚚").size(), 4u);

  const struct {
    const char* bytes;
    std::u32string codes;
  } damaged[] = {
      {"a\xe5\xba", U"a\uFFFD\uFFFD"},          // truncated sequence
      {"\xff土", U"\uFFFD土"},                  // decoding resumes after it
      {"\xc0\xaf", U"\uFFFD\uFFFD"},            // overlong encoding
      {"\xed\xa0\x80", U"\uFFFD\uFFFD\uFFFD"},  // lone surrogate
  };
  // Each byte that can't be decoded yields one U+FFFD, so the three bytes of the surrogate give
  // three.
  for (const auto& [bytes, codes] : damaged) {
    EXPECT_EQ(ToCodePoints(bytes), codes);
    EXPECT_EQ(ToCodePoints(FromCodePoints(codes)), codes);
    EXPECT_EQ(Trim(bytes), bytes) << "invalid bytes are preserved";
  }
  EXPECT_EQ(FromCodePoints(std::u32string(1, 0xD800)), "\uFFFD");
}

TEST(Text, Comparison) {
  EXPECT_EQ(CompareOrdinal("B", "_"), -1);
  EXPECT_EQ(CompareOrdinal("_", "b"), -1);
  const struct {
    const char *a, *b;
    int order;
  } cases[] = {{"b", "_", -1}, {"Item_2", "iTEM_2", 0}, {"item", "item_2", -1},
               {"é", "É", 0},  {"木", "木材", -1},      {"a\xff", "A\xff", 0}};
  // "b" sorts before "_" because case is folded upwards: "B" is 0x42, "_" is 0x5F and "b" is 0x62.
  for (const auto& [a, b, order] : cases) {
    EXPECT_EQ(CompareIgnoreCase(a, b), order) << a << " " << b;
    EXPECT_EQ(CompareIgnoreCase(b, a), -order) << a << " " << b;
  }
}

TEST(Text, Templates) {
  EXPECT_EQ(FillTemplate("{{{0}}} {1:0.#} {1:P0} {0}", {"甲", 0.25f}), "{甲} 0.3 25% 甲");
  EXPECT_EQ(FillTemplate("拥有: {0}/{1}", {Int64Max, 0.1f}), "拥有: 9223372036854775807/0.1");
  // One flaw leaves the whole template as it was: in "{0}}" even the valid {0} isn't filled. "{1}"
  // fails because there is just one argument, number 0.
  for (const char* malformed : {"{", "}", "{}", "{x}", "{1}", "{0", "{-1}", "{0}}"})
    EXPECT_EQ(FillTemplate(malformed, {1}), malformed);
}

}  // namespace
