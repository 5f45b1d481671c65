#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Channels from 0 to 1, not premultiplied.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  constexpr bool operator==(const Color&) const = default;
  constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

  // "#RRGGBB" or "#RRGGBBAA"; nullopt for anything else.
  static std::optional<Color> Parse(std::string_view text);
  // For colours written in code: Color::Hex(0xf0e4cd).
  static constexpr Color Hex(uint32_t rgb, float alpha = 1) {
    return {((rgb >> 16) & 255) / 255.0f, ((rgb >> 8) & 255) / 255.0f, (rgb & 255) / 255.0f, alpha};
  }
  static const Color White, Black, Clear;

  std::string ToHex(bool withAlpha = false) const;  // "#RRGGBB" or "#RRGGBBAA"
};
inline constexpr Color Color::White{1, 1, 1, 1}, Color::Black{0, 0, 0, 1}, Color::Clear{0, 0, 0, 0};

constexpr Color Lerp(const Color& a, const Color& b, float t) {
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

// Hue, saturation and value from 0 to 1.
struct Hsv {
  float h = 0, s = 0, v = 0;
};
Hsv ToHsv(const Color& color);
Color FromHsv(const Hsv& hsv, float alpha = 1);

// Colours along 0 to 1, linear between keys, held before the first and after the last.
struct Gradient {
  struct Key {
    float time = 0;
    Color color;
  };
  std::vector<Key> keys;

  Color At(float time) const;
};
