/*
 * Small value types that can be copied freely. Code that works along either direction picks a
 * coordinate through Axis, and Matrix turns a position, an angle and a scale into one step that
 * can be chained or undone. Colours exist as floats for calculating and as bytes for storing; they
 * convert into each other implicitly, and the way to bytes clamps and rounds.
 */
#pragma once

#include <algorithm>
#include <boost/describe/enum.hpp>
#include <cmath>
#include <cstdint>
#include <optional>
#include <string_view>

/// Positions, sizes and colours. y points up everywhere.

struct Vector2 {
  float x = 0, y = 0;

  bool operator==(const Vector2&) const = default;
  Vector2 operator+(Vector2 other) const { return {x + other.x, y + other.y}; }
  Vector2 operator-(Vector2 other) const { return {x - other.x, y - other.y}; }
  Vector2 operator*(Vector2 other) const { return {x * other.x, y * other.y}; }
  Vector2 operator*(float factor) const { return {x * factor, y * factor}; }
  Vector2 operator/(float divisor) const { return {x / divisor, y / divisor}; }
  Vector2 operator-() const { return {-x, -y}; }
  Vector2& operator+=(Vector2 other) { return *this = *this + other; }
  Vector2& operator-=(Vector2 other) { return *this = *this - other; }
  float Length() const { return std::hypot(x, y); }
};

enum class Axis { Horizontal, Vertical };
BOOST_DESCRIBE_ENUM(Axis, Horizontal, Vertical)
inline Axis Across(Axis axis) {
  return axis == Axis::Horizontal ? Axis::Vertical : Axis::Horizontal;
}

// Returns a reference, so that the caller can assign to the chosen coordinate; the overload for
// constant vectors returns a copy.
inline float& Along(Vector2& vector, Axis axis) {
  return axis == Axis::Horizontal ? vector.x : vector.y;
}
inline float Along(const Vector2& vector, Axis axis) {
  return axis == Axis::Horizontal ? vector.x : vector.y;
}

struct Vector3 {
  float x = 0, y = 0, z = 0;
  bool operator==(const Vector3&) const = default;
};

// w stands first, so a braced list starts with it: {1, 0, 0, 0} sets w to 1.
struct Vector4 {
  float w = 0, x = 0, y = 0, z = 0;
  bool operator==(const Vector4&) const = default;
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  bool operator==(const Rect&) const = default;
  float XMin() const { return x; }
  float YMin() const { return y; }
  float XMax() const { return x + width; }
  float YMax() const { return y + height; }
  Vector2 Size() const { return {width, height}; }
  Vector2 Center() const { return {x + width / 2, y + height / 2}; }
  // The lower edges belong to the rectangle and the upper ones don't, so a point on the border
  // between two neighbours lies in just one: with x = 0 and width = 10, 0 is inside and 10 is not.
  bool Contains(Vector2 point) const {
    return point.x >= x && point.x < XMax() && point.y >= y && point.y < YMax();
  }
  // Rectangles that only touch along an edge don't overlap.
  bool Overlaps(const Rect& other) const {
    return x < other.XMax() && other.x < XMax() && y < other.YMax() && other.y < YMax();
  }
};

struct Bounds {
  Vector3 center, extents;
  bool operator==(const Bounds&) const = default;
};

/// Widths at the four sides: borders of nine-slice sprites, padding, masks.
struct Sides {
  float left = 0, bottom = 0, right = 0, top = 0;
  bool operator==(const Sides&) const = default;
};

struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  bool operator==(const Color&) const = default;
  Color operator*(const Color& other) const { return {r * other.r, g * other.g, b * other.b, a * other.a}; }
  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

struct Color32 {
  uint8_t r = 255, g = 255, b = 255, a = 255;

  Color32() = default;
  Color32(uint8_t red, uint8_t green, uint8_t blue, uint8_t alpha = 255)
      : r(red), g(green), b(blue), a(alpha) {}
  Color32(const Color& color)
      : r(Channel(color.r)), g(Channel(color.g)), b(Channel(color.b)), a(Channel(color.a)) {}
  operator Color() const { return {r / 255.f, g / 255.f, b / 255.f, a / 255.f}; }
  bool operator==(const Color32&) const = default;

 private:
  // Clamping first keeps the product within a byte. Rounds to the nearest: 0.5 gives 127.5 and so
  // 128.
  static uint8_t Channel(float value) { return uint8_t(std::lround(std::clamp(value, 0.f, 1.f) * 255)); }
};

/// "#rrggbb", "#rrggbbaa" or an HTML colour name.
std::optional<Color> ParseColor(std::string_view text);

// t is not clamped: from 0 to 10, a t of 1.5 gives 15.
template <class T>
T Lerp(const T& from, const T& to, float t) {
  return from + (to - from) * t;
}
// Color has no + or -, so this goes channel by channel through the template.
inline Color Lerp(const Color& from, const Color& to, float t) {
  return {Lerp(from.r, to.r, t), Lerp(from.g, to.g, t), Lerp(from.b, to.b, t), Lerp(from.a, to.a, t)};
}

/// A plane transformation: where a placement puts its local points.
struct Matrix {
  float a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;

  // Scales first, then turns counterclockwise, then moves. With 90 degrees and scale (2, 1), the
  // point (1, 0) lands at about (0, 2) from the position.
  static Matrix Of(Vector2 position, float degrees, Vector2 scale) {
    if (degrees == 0) return {scale.x, 0, 0, scale.y, position.x, position.y};
    const float radians = degrees * 0.017453292519943295f, sin = std::sin(radians), cos = std::cos(radians);
    return {cos * scale.x, sin * scale.x, -sin * scale.y, cos * scale.y, position.x, position.y};
  }
  Vector2 operator*(Vector2 p) const { return {a * p.x + c * p.y + x, b * p.x + d * p.y + y}; }
  // The right-hand matrix acts first: (A * B) * p equals A * (B * p), apart from rounding.
  Matrix operator*(const Matrix& m) const {
    return {a * m.a + c * m.b, b * m.a + d * m.b,     a * m.c + c * m.d,
            b * m.c + d * m.d, a * m.x + c * m.y + x, b * m.x + d * m.y + y};
  }
  bool operator==(const Matrix&) const = default;
  float Determinant() const { return a * d - b * c; }
  /// A flattened transformation (scale 0) has no inverse: every point maps to the origin then.
  Matrix Inverse() const {
    const float det = Determinant();
    if (det == 0) return {0, 0, 0, 0, 0, 0};
    return {d / det, -b / det, -c / det, a / det, (c * y - d * x) / det, (b * x - a * y) / det};
  }
};
