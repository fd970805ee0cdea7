#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "engine/scene/Vector.h"

namespace Kas {

/// Returns the intersection of two rectangles. If there is none, its width or height is 0.
inline Rectangle Intersect(const Rectangle& a, const Rectangle& b) {
  float x = std::max(a.X, b.X), y = std::max(a.Y, b.Y);
  return {x, y, std::max(std::min(a.X + a.Width, b.X + b.Width) - x, 0.f),
          std::max(std::min(a.Y + a.Height, b.Y + b.Height) - y, 0.f)};
}

/// A position, rotation and scale in 2D. Points are first scaled, then rotated, then moved.
struct Placement {
  Vector2 XAxis{1, 0}, YAxis{0, 1}, Origin;

  static Placement Of(Vector2 origin, float degrees = 0, Vector2 scale = {1, 1}) {
    if (degrees == 0) return {{scale.X, 0}, {0, scale.Y}, origin};
    float angle = degrees * 0.017453292f, sine = std::sin(angle), cosine = std::cos(angle);
    return {{cosine * scale.X, sine * scale.X}, {-sine * scale.Y, cosine * scale.Y}, origin};
  }
  /// Scales and rotates a vector, without moving it.
  Vector2 TransformVector(Vector2 vector) const { return XAxis * vector.X + YAxis * vector.Y; }
  Vector2 operator()(Vector2 point) const { return TransformVector(point) + Origin; }
  /// Combines two placements: the inner one is applied first.
  Placement operator*(const Placement& inner) const {
    return {TransformVector(inner.XAxis), TransformVector(inner.YAxis), (*this)(inner.Origin)};
  }
  /// Returns the point that this placement moves to the given one. Its coordinates are NaN if a scale is 0.
  Vector2 ApplyInverse(Vector2 point) const {
    float area = XAxis.X * YAxis.Y - XAxis.Y * YAxis.X;
    if (area == 0) return {NAN, NAN};
    auto [x, y] = point - Origin;
    return {(x * YAxis.Y - y * YAxis.X) / area, (y * XAxis.X - x * XAxis.Y) / area};
  }
  bool operator==(const Placement&) const = default;
};

/// Packs a colour into four bytes, red in the lowest.
inline uint32_t PackColor(const Color& color) {
  auto toByte = [](float value) { return uint32_t(std::clamp(value, 0.f, 1.f) * 255 + 0.5f); };
  return toByte(color.R) | toByte(color.G) << 8 | toByte(color.B) << 16 | toByte(color.A) << 24;
}
inline Color UnpackColor(uint32_t color) {
  return {float(color & 255) / 255, float(color >> 8 & 255) / 255, float(color >> 16 & 255) / 255,
          float(color >> 24) / 255};
}
inline uint32_t MultiplyAlpha(uint32_t color, float alpha) {
  return (color & 0xFFFFFF) | uint32_t(float(color >> 24) * std::clamp(alpha, 0.f, 1.f) + 0.5f) << 24;
}

}  // namespace Kas
