#pragma once
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

// Numbers.
int RoundToInt(float value);  // halves to even; saturates, and 0 for NaN
int FloorToInt(float value);
int CeilToInt(float value);
int ToInt(double value);  // cut off towards zero; saturates, and 0 for NaN
float RoundTo(float value, int decimals);
bool Approximately(float a, float b);

// Sums of money, counts and experience never wrap.
template <class T>
constexpr T SaturatingAdd(T a, T b) {
  T sum;
  if (!__builtin_add_overflow(a, b, &sum)) return sum;
  return b > 0 ? std::numeric_limits<T>::max() : std::numeric_limits<T>::min();
}
template <class T>
constexpr T SaturatingMultiply(T a, T b) {
  T product;
  if (!__builtin_mul_overflow(a, b, &product)) return product;
  return (a > 0) == (b > 0) ? std::numeric_limits<T>::max() : std::numeric_limits<T>::min();
}

// Patterns "0", "0.#", "0.##", "0.###", "00", "000", "F1", "F2", "F4", "0%", "0.#%", "P0":
// a dot in every locale, halves away from zero, never "-0".
std::string FormatNumber(double value, std::string_view pattern);
// The shortest decimal that reads back as this float, so that 2.675f rounds to "2.68".
double AsWritten(float value);
template <std::same_as<float> T>
std::string FormatNumber(T value, std::string_view pattern) {
  return FormatNumber(AsWritten(value), pattern);
}
// 1500 → "1.5K", 12345 → "12.3K", 999999 → "1000K", up to "T". `smallPattern` applies below ten of a unit.
// Values below 1000, including all negative ones, are written in full.
std::string FormatCompactNumber(int64_t value, std::string_view smallPattern = "0.##");

// Texts are UTF-8; blanks are Unicode white space.
bool IsBlank(std::string_view text);
std::string Trim(std::string_view text);
inline std::string TrimOr(std::string_view text, std::string_view ifBlank) {
  return IsBlank(text) ? std::string(ifBlank) : Trim(text);
}
std::vector<std::string> Split(std::string_view text, char separator);  // keeps empty pieces
std::string Join(const std::vector<std::string>& pieces, std::string_view separator);
std::string Replace(std::string text, std::string_view from, std::string_view to);
int CountCharacters(std::string_view text);
std::u32string ToCodePoints(std::string_view text);  // damaged bytes become U+FFFD
std::string FromCodePoints(std::u32string_view text);
std::u16string ToUtf16(std::string_view text);

// Ordinal comparison; without case both sides are folded to upper case, so "_" sorts after letters.
int CompareOrdinal(std::string_view a, std::string_view b);
int CompareIgnoreCase(std::string_view a, std::string_view b);
inline bool EqualsIgnoreCase(std::string_view a, std::string_view b) { return CompareIgnoreCase(a, b) == 0; }
// For unordered maps and sets that are searched by std::string_view, with std::equal_to<>.
struct TextHash {
  using is_transparent = void;
  size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
// For maps and sets: std::map<std::string, int, LessIgnoreCase>.
struct LessIgnoreCase {
  using is_transparent = void;
  bool operator()(std::string_view a, std::string_view b) const { return CompareIgnoreCase(a, b) < 0; }
};

// "{0}" and "{0:0.#}" are replaced; a malformed template comes back as it is.
struct TemplateValue {
  TemplateValue(std::string_view value) : text(value) {}
  TemplateValue(const char* value) : text(value) {}
  TemplateValue(const std::string& value) : text(value) {}
  TemplateValue(std::integral auto value)
      : text(std::to_string(value)), number(double(value)), isNumber(true) {}
  TemplateValue(float value) : TemplateValue(AsWritten(value)) {}
  TemplateValue(double value) : text(FormatNumber(value, "0.#######")), number(value), isNumber(true) {}
  std::string text;
  double number = 0;
  bool isNumber = false;
};
std::string FillTemplate(std::string_view pattern, std::initializer_list<TemplateValue> values);
