#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "engine/scene/Vector.h"

namespace Kas {

/// What two rectangles have in common; without any, its width or height is 0.
inline Rectangle GetCommon(const Rectangle& a, const Rectangle& b) {
  float x = std::max(a.X, b.X), y = std::max(a.Y, b.Y);
  return {x, y, std::max(std::min(a.X + a.Width, b.X + b.Width) - x, 0.f),
          std::max(std::min(a.Y + a.Height, b.Y + b.Height) - y, 0.f)};
}

/// Where something lies in the plane: scaled, turned, then moved.
struct Placement {
  Vector2 XAxis{1, 0}, YAxis{0, 1}, Origin;

  static Placement Of(Vector2 origin, float degrees = 0, Vector2 scale = {1, 1}) {
    if (degrees == 0) return {{scale.X, 0}, {0, scale.Y}, origin};
    float angle = degrees * 0.017453292f, sine = std::sin(angle), cosine = std::cos(angle);
    return {{cosine * scale.X, sine * scale.X}, {-sine * scale.Y, cosine * scale.Y}, origin};
  }
  Vector2 Turn(Vector2 way) const { return XAxis * way.X + YAxis * way.Y; }
  Vector2 operator()(Vector2 point) const { return Turn(point) + Origin; }
  /// Where something lies that is placed within what this places.
  Placement operator*(const Placement& inner) const {
    return {Turn(inner.XAxis), Turn(inner.YAxis), (*this)(inner.Origin)};
  }
  /// The inner point that comes to lie here; not a number where the placement has no extent.
  Vector2 GetInner(Vector2 point) const {
    float area = XAxis.X * YAxis.Y - XAxis.Y * YAxis.X;
    if (area == 0) return {NAN, NAN};
    auto [x, y] = point - Origin;
    return {(x * YAxis.Y - y * YAxis.X) / area, (y * XAxis.X - x * XAxis.Y) / area};
  }
  bool operator==(const Placement&) const = default;
};

/// A colour in four bytes, red in the lowest.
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
