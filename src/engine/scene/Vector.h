#pragma once

namespace Kas {

struct Vector2 {
  float X = 0, Y = 0;
  bool operator==(const Vector2&) const = default;
};

struct Vector3 {
  float X = 0, Y = 0, Z = 0;
  bool operator==(const Vector3&) const = default;
};

struct Vector4 {
  float X = 0, Y = 0, Z = 0, W = 0;
  bool operator==(const Vector4&) const = default;
};

/// An axis-aligned rectangle: its bottom left corner and its size.
struct Rectangle {
  float X = 0, Y = 0, Width = 0, Height = 0;
  bool operator==(const Rectangle&) const = default;
  bool Contains(Vector2 point) const {
    return point.X >= X && point.X < X + Width && point.Y >= Y && point.Y < Y + Height;
  }
};

struct Color {
  float R = 1, G = 1, B = 1, A = 1;
  bool operator==(const Color&) const = default;
};

inline constexpr Color White;

constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.X + b.X, a.Y + b.Y}; }
constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.X - b.X, a.Y - b.Y}; }
constexpr Vector2 operator*(Vector2 a, float factor) { return {a.X * factor, a.Y * factor}; }
constexpr Vector3 operator+(Vector3 a, Vector3 b) { return {a.X + b.X, a.Y + b.Y, a.Z + b.Z}; }
constexpr Vector3 operator-(Vector3 a, Vector3 b) { return {a.X - b.X, a.Y - b.Y, a.Z - b.Z}; }
constexpr Vector3 operator*(Vector3 a, float factor) { return {a.X * factor, a.Y * factor, a.Z * factor}; }

}  // namespace Kas
