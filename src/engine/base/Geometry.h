#pragma once
// Lengths are points: origin lower left, y up. Angles are degrees clockwise, colors 0 to 255.
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>

namespace engine {

struct Vec2 {
  float x = 0, y = 0;
  constexpr bool operator==(const Vec2&) const = default;
  constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
  constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
  constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  float length() const { return std::hypot(x, y); }
  float distance(Vec2 o) const { return (*this - o).length(); }
  Vec2 normalized() const {  // (0, 0) stays
    const float l = length();
    return l > 0 ? *this / l : Vec2{};
  }
};

struct Size {
  float width = 0, height = 0;
  constexpr bool operator==(const Size&) const = default;
  constexpr Size operator*(float f) const { return {width * f, height * f}; }
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  constexpr bool operator==(const Rect&) const = default;
  constexpr bool contains(Vec2 p) const {  // lower and left edge in, upper and right edge out
    return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height;
  }
  constexpr bool overlaps(const Rect& o) const {
    return x < o.x + o.width && o.x < x + width && y < o.y + o.height && o.y < y + height;
  }
  constexpr bool empty() const { return width <= 0 || height <= 0; }
};

// Point (x, y) goes to (a x + c y + x', b x + d y + y').
struct Transform {
  float a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;
  constexpr bool operator==(const Transform&) const = default;
  constexpr Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + x, b * p.x + d * p.y + y}; }
  // For a singular transform, the result maps every point outside every rectangle.
  constexpr Transform inverse() const {
    const float det = a * d - b * c, none = std::numeric_limits<float>::quiet_NaN();
    if (det == 0) return {0, 0, 0, 0, none, none};
    const float f = 1 / det;
    return {d * f, -b * f, -c * f, a * f, (c * y - d * x) * f, (b * x - a * y) * f};
  }
  // First `inner`, then this. Computed in double precision: a position far out on a map and the camera's
  // offset nearly cancel, and in floats the rest would leave seams between tiles.
  constexpr Transform operator*(const Transform& inner) const {
    const double across = inner.x, up = inner.y;
    return {a * inner.a + c * inner.b,
            b * inner.a + d * inner.b,
            a * inner.c + c * inner.d,
            b * inner.c + d * inner.d,
            static_cast<float>(a * across + c * up + x),
            static_cast<float>(b * across + d * up + y)};
  }
  Rect apply(const Rect& r) const {  // the upright rectangle around the result
    const Vec2 p[] = {apply(Vec2{r.x, r.y}), apply(Vec2{r.x + r.width, r.y}),
                      apply(Vec2{r.x, r.y + r.height}), apply(Vec2{r.x + r.width, r.y + r.height})};
    const auto [left, right] = std::minmax({p[0].x, p[1].x, p[2].x, p[3].x});
    const auto [low, high] = std::minmax({p[0].y, p[1].y, p[2].y, p[3].y});
    return {left, low, right - left, high - low};
  }
};

struct Color3B {
  uint8_t r = 255, g = 255, b = 255;
  constexpr bool operator==(const Color3B&) const = default;
};
inline constexpr Color3B kWhite{}, kRed{255, 0, 0}, kGreen{0, 255, 0}, kYellow{255, 255, 0};

struct Color4B {
  uint8_t r = 255, g = 255, b = 255, a = 255;
  constexpr Color4B() = default;
  constexpr Color4B(Color3B c, uint8_t alpha = 255) : r(c.r), g(c.g), b(c.b), a(alpha) {}
  constexpr Color4B(uint8_t red, uint8_t green, uint8_t blue, uint8_t alpha = 255)
      : r(red), g(green), b(blue), a(alpha) {}
  constexpr bool operator==(const Color4B&) const = default;
  constexpr Color3B rgb() const { return {r, g, b}; }
  constexpr Color4B tinted(Color4B by) const {  // multiplies each channel; white changes nothing
    const auto times = [](int x, int y) { return static_cast<uint8_t>((x * y + 127) / 255); };
    return {times(r, by.r), times(g, by.g), times(b, by.b), times(a, by.a)};
  }
  static Color4B floats(float r, float g, float b, float a = 1) {  // from 0..1
    const auto byte = [](float v) {
      return static_cast<uint8_t>(std::lround(std::clamp(v, 0.f, 1.f) * 255));
    };
    return {byte(r), byte(g), byte(b), byte(a)};
  }
};

}  // namespace engine
