/*
 * Converts and formats numbers and handles UTF-8 text without depending on the user's locale.
 * Formatting goes through RoundDecimal, which rounds decimal digits as text; FormatNumber applies
 * a pattern to the result, and FormatCompactNumber and FillTemplate build on that. The functions
 * that work by character decode through Next, which moves on by at least one byte even on damaged
 * input, so their loops end.
 */
#include "engine/core/text.h"

#include <fmt/format.h>
#include <locale.h>
#include <stdlib.h>
#include <wctype.h>

#include <algorithm>
#include <cmath>

int ToInt(double value) {
  // NaN would pass through clamp, and converting it to int is undefined. The limits are doubles
  // because a float can't hold 2147483647 exactly.
  if (std::isnan(value)) return 0;
  return int(std::clamp(std::trunc(value), -2147483648.0, 2147483647.0));
}
int RoundToInt(float value) { return ToInt(std::nearbyint(double(value))); }
int FloorToInt(float value) { return ToInt(std::floor(value)); }
int CeilToInt(float value) { return ToInt(std::ceil(value)); }

// Halves go to even here, unlike in FormatNumber: 1.25 with one decimal becomes 12.5, then 12,
// then 1.2.
float RoundTo(float value, int decimals) {
  double factor = 1;
  for (int i = 0; i < decimals; ++i) factor *= 10;
  return float(std::nearbyint(double(value) * factor) / factor);
}

// The tolerance grows with the values: about 0.001 near 1000, but only 1e-13 between 0 and 1e-7,
// which therefore differ. The tiny lower bound makes 0 equal to 0 despite the strict comparison.
bool Approximately(float a, float b) {
  float tolerance =
      std::max(1e-6f * std::max(std::abs(a), std::abs(b)), std::numeric_limits<float>::denorm_min() * 8);
  return std::abs(b - a) < tolerance;
}

namespace {

// Rounds the shortest decimal text of the value, halves away from zero: 0.125 → "0.13".
std::string RoundDecimal(double value, int decimals) {
  bool negative = value < 0;
  // Fifteen digits hide the binary error: 2.675 is stored slightly below its decimal value, yet
  // gives "2.675" and so rounds to "2.68".
  std::string text = fmt::format("{:.15g}", std::abs(value));
  // Very large and very small values come out with an exponent, which the digit loop can't handle.
  // They are written again in fixed form with two spare digits: 0.00001 for two decimals gives
  // "0.0000".
  if (text.find('e') != std::string::npos) text = fmt::format("{:.{}f}", std::abs(value), decimals + 2);
  size_t dot = text.find('.');
  if (dot == std::string::npos) {
    dot = text.size();
    text += '.';
  }
  size_t keep = dot + 1 + size_t(decimals);
  if (text.size() <= keep) {
    text.append(keep - text.size(), '0');
  } else {
    bool up = text[keep] >= '5';
    text.resize(keep);
    // Carries to the left past the dot: "9.96" for one decimal is cut to "9.9", turns into "0.0"
    // with a carry left over, and ends as "10.0".
    for (size_t i = keep; up && i-- > 0;) {
      if (text[i] == '.') continue;
      up = text[i] == '9';
      text[i] = up ? '0' : char(text[i] + 1);
    }
    if (up) text.insert(0, "1");
  }
  if (decimals == 0) text.pop_back();
  // The sign returns only if a digit other than zero is left, so -0.001 with two decimals gives
  // "0.00".
  if (negative && text.find_first_not_of("0.") != std::string::npos) text.insert(0, "-");
  return text;
}

}  // namespace

double AsWritten(float value) {
  if (!std::isfinite(value)) return value;
  // libc++ has no from_chars for floating point.
  static const locale_t locale = newlocale(LC_ALL_MASK, "C", nullptr);
  // Goes through the shortest text of the float. Widened directly, 2.675f would be 2.67499995… and
  // round to "2.67". The "C" locale makes strtod_l expect a dot.
  return strtod_l(fmt::format("{}", value).c_str(), nullptr, locale);
}

std::string FormatNumber(double value, std::string_view pattern) {
  if (!std::isfinite(value)) value = 0;
  bool percent = !pattern.empty() && (pattern.back() == '%' || pattern[0] == 'P');
  if (percent) value *= 100;
  if (!pattern.empty() && (pattern[0] == 'F' || pattern[0] == 'P')) {
    // Only one digit is read after the letter; without it there are two decimals.
    int decimals = pattern.size() > 1 ? std::clamp(pattern[1] - '0', 0, 9) : 2;
    return RoundDecimal(value, decimals) + (percent ? "%" : "");
  }
  std::string_view digits = percent ? pattern.substr(0, pattern.size() - 1) : pattern;
  size_t dot = digits.find('.');
  size_t whole = std::min(dot, digits.size()), required = 0, decimals = 0;
  if (dot != std::string_view::npos) {
    decimals = digits.size() - dot - 1;
    // Zeros after the dot are digits that must stay, the others may go: "0.0#" has two decimals,
    // one of them required.
    required = size_t(std::count(digits.begin() + std::ptrdiff_t(dot), digits.end(), '0'));
  }
  std::string text = RoundDecimal(value, int(decimals));
  if (decimals > 0) {
    // Drops at most the optional zeros: with "0.##", 1.5 goes from "1.50" to "1.5", and 2 from
    // "2.00" to "2." and then loses the dot.
    for (size_t optional = decimals - required; optional > 0 && text.back() == '0'; --optional)
      text.pop_back();
    if (text.back() == '.') text.pop_back();
  }
  size_t sign = text[0] == '-' ? 1 : 0, length = std::min(text.find('.'), text.size()) - sign;
  // Zeros go in after the sign: -7 with "000" becomes "-007".
  if (length < whole) text.insert(sign, whole - length, '0');
  return percent ? text + "%" : text;
}

std::string FormatCompactNumber(int64_t value, std::string_view smallPattern) {
  if (value < 1000) return std::to_string(value);
  double scaled = double(value) / 1000;
  size_t unit = 0;
  // Stops at the last unit, so larger values just get more digits. 2500000 starts as 2500 K, is
  // divided once and gives "2.5M".
  for (; scaled >= 1000 && unit < 3; ++unit) scaled /= 1000;
  return FormatNumber(scaled, scaled >= 100 ? "0" : scaled >= 10 ? "0.#" : smallPattern) + "KMBT"[unit];
}

namespace {

bool IsSpace(char32_t c) {
  return (c >= 9 && c <= 13) || c == 0x20 || c == 0x85 || c == 0xA0 || c == 0x1680 ||
         (c >= 0x2000 && c <= 0x200A) || c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F ||
         c == 0x3000;
}

// Reads one character and moves on; damaged bytes give U+FFFD one at a time.
char32_t Next(std::string_view text, size_t& at) {
  // Reads past the end give 0, which is no continuation byte, so a character cut off by the end
  // counts as damaged.
  auto byte = [&](size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
  unsigned first = byte(at);
  // The high bits of the first byte tell how many bytes follow: 0xC3 >> 5 is 6, so one. A stray
  // continuation byte gives -1.
  int more = first < 0x80 ? 0 : first >> 5 == 6 ? 1 : first >> 4 == 14 ? 2 : first >> 3 == 30 ? 3 : -1;
  if (more <= 0) {
    ++at;
    return more == 0 ? first : 0xFFFD;
  }
  char32_t code = first & (0x3Fu >> more);
  for (int i = 1; i <= more; ++i) {
    if (byte(at + size_t(i)) >> 6 != 2) {
      // Skips only the first byte, so that the one that didn't fit is read afresh: E2 41 gives
      // U+FFFD and then "A".
      ++at;
      return 0xFFFD;
    }
    code = code << 6 | (byte(at + size_t(i)) & 0x3F);
  }
  static constexpr char32_t Smallest[] = {0, 0x80, 0x800, 0x10000};
  // Refuses characters written with more bytes than needed, such as C0 80 for 0, as well as
  // surrogates and codes beyond Unicode.
  if (code < Smallest[more] || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) {
    ++at;
    return 0xFFFD;
  }
  at += size_t(more) + 1;
  return code;
}

char32_t ToUpper(char32_t c) {
  if (c < 128) return c >= 'a' && c <= 'z' ? c - 32 : c;
  static const locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  // If the system lacks this locale, only ASCII letters are folded.
  return locale ? char32_t(towupper_l(wint_t(c), locale)) : c;
}

}  // namespace

bool IsBlank(std::string_view text) {
  for (size_t at = 0; at < text.size();)
    if (!IsSpace(Next(text, at))) return false;
  return true;
}

std::string Trim(std::string_view text) {
  size_t from = std::string_view::npos, to = 0;
  for (size_t at = 0; at < text.size();) {
    size_t begin = at;
    if (IsSpace(Next(text, at))) continue;
    if (from == std::string_view::npos) from = begin;
    // Moves only after a character that isn't blank, so inner blanks stay: " a b " is cut from 1
    // to 4.
    to = at;
  }
  return from == std::string_view::npos ? "" : std::string(text.substr(from, to - from));
}

std::vector<std::string> Split(std::string_view text, char separator) {
  std::vector<std::string> pieces;
  for (size_t from = 0;;) {
    size_t to = text.find(separator, from);
    // For the last piece `to` is npos, and substr cuts the huge length at the end of the text.
    // Empty text gives one empty piece.
    pieces.emplace_back(text.substr(from, to - from));
    if (to == std::string_view::npos) return pieces;
    from = to + 1;
  }
}

std::string Join(const std::vector<std::string>& pieces, std::string_view separator) {
  std::string joined;
  for (size_t i = 0; i < pieces.size(); ++i) {
    if (i) joined += separator;
    joined += pieces[i];
  }
  return joined;
}

std::string Replace(std::string text, std::string_view from, std::string_view to) {
  // An empty `from` would be found at every position, and the loop might not end.
  if (from.empty()) return text;
  // Moves past the inserted text, so a replacement that contains `from` isn't replaced again: "a"
  // by "aa" turns "aa" into "aaaa".
  for (size_t at = 0; (at = text.find(from, at)) != std::string::npos; at += to.size())
    text.replace(at, from.size(), to);
  return text;
}

// Counts code points, not visible signs: a letter followed by a combining accent counts as two.
int CountCharacters(std::string_view text) {
  int count = 0;
  for (size_t at = 0; at < text.size(); ++count) Next(text, at);
  return count;
}

std::u32string ToCodePoints(std::string_view text) {
  std::u32string codes;
  codes.reserve(text.size());
  for (size_t at = 0; at < text.size();) codes += Next(text, at);
  return codes;
}

std::string FromCodePoints(std::u32string_view text) {
  std::string bytes;
  for (char32_t c : text) {
    if (c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) c = 0xFFFD;
    if (c < 0x80) {
      bytes += char(c);
    } else if (c < 0x800) {
      bytes += {char(0xC0 | c >> 6), char(0x80 | (c & 63))};
    } else if (c < 0x10000) {
      bytes += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
    } else {
      bytes += {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 63)), char(0x80 | (c >> 6 & 63)),
                char(0x80 | (c & 63))};
    }
  }
  return bytes;
}

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  for (char32_t c : ToCodePoints(text)) {
    if (c < 0x10000) {
      units += char16_t(c);
    } else {
      // U+1F600 less 0x10000 is 0xF600; its upper bits give D83D and its lower ten DE00.
      units += char16_t(0xD800 + ((c - 0x10000) >> 10));
      units += char16_t(0xDC00 + ((c - 0x10000) & 0x3FF));
    }
  }
  return units;
}

int CompareOrdinal(std::string_view a, std::string_view b) {
  int order = a.compare(b);
  return order < 0 ? -1 : order > 0 ? 1 : 0;
}

// Each side has its own position, since characters that match without case may differ in byte
// length. If one text is the beginning of the other, the shorter sorts first.
int CompareIgnoreCase(std::string_view a, std::string_view b) {
  size_t i = 0, j = 0;
  while (i < a.size() && j < b.size()) {
    char32_t x = ToUpper(Next(a, i)), y = ToUpper(Next(b, j));
    if (x != y) return x < y ? -1 : 1;
  }
  return i < a.size() ? 1 : j < b.size() ? -1 : 0;
}

std::string FillTemplate(std::string_view pattern, std::initializer_list<TemplateValue> values) {
  std::string filled;
  for (size_t at = 0; at < pattern.size();) {
    char c = pattern[at];
    if ((c == '{' || c == '}') && at + 1 < pattern.size() && pattern[at + 1] == c) {
      filled += c;
      at += 2;
    } else if (c == '{') {
      size_t end = pattern.find('}', at);
      if (end == std::string_view::npos) return std::string(pattern);
      std::string_view field = pattern.substr(at + 1, end - at - 1);
      size_t colon = field.find(':');
      std::string_view index = field.substr(0, colon);
      // Two digits at most, so stoi can't overflow.
      if (index.empty() || index.size() > 2 ||
          index.find_first_not_of("0123456789") != std::string_view::npos)
        return std::string(pattern);
      size_t number = size_t(std::stoi(std::string(index)));
      if (number >= values.size()) return std::string(pattern);
      const TemplateValue& value = values.begin()[number];
      // A format after the colon applies to numbers only; for a text value it is ignored.
      bool formatted = value.isNumber && colon != std::string_view::npos;
      filled += formatted ? FormatNumber(value.number, field.substr(colon + 1)) : value.text;
      at = end + 1;
    } else if (c == '}') {
      return std::string(pattern);
    } else {
      filled += c;
      ++at;
    }
  }
  return filled;
}
