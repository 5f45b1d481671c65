/*
 * Small value types for plane geometry: float vectors, grid cells and rectangles, with the
 * arithmetic and interpolation that go with them. Operations return new values, apart from += and
 * -=, and nearly all can run at compile time.
 */
#pragma once
#include <cmath>
#include <numbers>

struct Vec2 {
  float x = 0, y = 0;

  constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  constexpr Vec2 operator*(float s) const { return {x * s, y * s}; }
  constexpr Vec2 operator/(float s) const { return {x / s, y / s}; }
  // Multiplies x by x and y by y, as for scaling by axis; Dot gives the scalar product.
  constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  constexpr bool operator==(const Vec2&) const = default;

  // hypot avoids overflow in the squares of large components.
  float Length() const { return std::hypot(x, y); }
  // Counter-clockwise from the x axis.
  float AngleInDegrees() const { return std::atan2(y, x) * 180 / std::numbers::pi_v<float>; }
  // The zero vector stays zero.
  Vec2 Normalized() const {
    float length = Length();
    return length > 0 ? *this / length : Vec2{};
  }
};

constexpr float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }
// `t` isn't limited: 1.5 goes half the distance beyond `b`. Pass it through Clamp01 to stay
// between the ends.
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * t; }
constexpr float Radians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }
constexpr float Clamp01(float v) { return v < 0 ? 0 : v > 1 ? 1 : v; }

// A cell of a grid.
struct Vec2Int {
  int x = 0, y = 0;

  constexpr Vec2Int operator+(Vec2Int o) const { return {x + o.x, y + o.y}; }
  constexpr Vec2Int operator-(Vec2Int o) const { return {x - o.x, y - o.y}; }
  constexpr bool operator==(const Vec2Int&) const = default;
  // Orders by x, then by y, so {1, 9} comes before {2, 0}; this lets cells be keys of ordered
  // maps.
  constexpr auto operator<=>(const Vec2Int&) const = default;
};

// Axis-aligned; `min` is the lower left corner, y grows upward.
struct Rect {
  Vec2 min, size;

  constexpr Vec2 Max() const { return min + size; }
  constexpr Vec2 Center() const { return min + size * 0.5f; }
  // The left and lower edges belong to the rectangle, the right and upper ones don't, so a point
  // on the border of two neighbours lies in just one.
  constexpr bool Contains(Vec2 p) const {
    return p.x >= min.x && p.y >= min.y && p.x < min.x + size.x && p.y < min.y + size.y;
  }
  // Touching edges don't count: unit squares at x = 0 and x = 1 don't overlap, because 1 < 1 is
  // false.
  constexpr bool Overlaps(const Rect& o) const {
    return min.x < o.Max().x && o.min.x < Max().x && min.y < o.Max().y && o.min.y < Max().y;
  }
  constexpr bool operator==(const Rect&) const = default;
};
