/*
 * Converts colours to and from hex text and HSV, and samples gradients.
 */
#include "engine/core/color.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>

std::optional<Color> Color::Parse(std::string_view text) {
  if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return {};
  uint32_t value = 0;
  const char* end = text.data() + text.size();
  // Parsing must reach the end of the text: "#12G456" stops at the G and is rejected.
  if (std::from_chars(text.data() + 1, end, value, 16).ptr != end) return {};
  // With eight digits, alpha is the lowest byte: "#FF000080" is red with alpha 128 / 255.
  return text.size() == 7 ? Hex(value) : Hex(value >> 8, (value & 255) / 255.0f);
}

std::string Color::ToHex(bool withAlpha) const {
  auto byte = [](float channel) { return int(std::lround(std::clamp(channel, 0.0f, 1.0f) * 255)); };
  std::string text = fmt::format("#{:02X}{:02X}{:02X}", byte(r), byte(g), byte(b));
  return withAlpha ? text + fmt::format("{:02X}", byte(a)) : text;
}

Hsv ToHsv(const Color& c) {
  float high = std::max({c.r, c.g, c.b}), low = std::min({c.r, c.g, c.b}), range = high - low;
  // Grey has no hue, and for black the division by `high` below would fail.
  if (range <= 0) return {0, 0, high};
  // Hue in sixths of the circle. Magenta (1, 0, 1) gives -1, which wraps to 5, so 5/6.
  float hue = high == c.r   ? (c.g - c.b) / range
              : high == c.g ? 2 + (c.b - c.r) / range
                            : 4 + (c.r - c.g) / range;
  return {(hue < 0 ? hue + 6 : hue) / 6, range / high, high};
}

Color FromHsv(const Hsv& hsv, float alpha) {
  // Only the fraction counts, so a hue of 1.25 equals 0.25.
  float h = (hsv.h - std::floor(hsv.h)) * 6;
  auto channel = [&](float shift) {
    float k = std::fmod(shift + h, 6.0f);
    return hsv.v - hsv.v * hsv.s * std::clamp(std::min(k, 4 - k), 0.0f, 1.0f);
  };
  return {channel(5), channel(3), channel(1), alpha};
}

Color Gradient::At(float time) const {
  if (keys.empty()) return Color::White;
  if (time <= keys.front().time) return keys.front().color;
  for (size_t i = 1; i < keys.size(); ++i) {
    // Keys must be in order of time. Where two share a time, the earlier one's colour holds at
    // exactly that time.
    if (time > keys[i].time) continue;
    float width = keys[i].time - keys[i - 1].time;
    return Lerp(keys[i - 1].color, keys[i].color, width > 0 ? (time - keys[i - 1].time) / width : 1);
  }
  return keys.back().color;
}
