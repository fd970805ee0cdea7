#define GLM_ENABLE_EXPERIMENTAL
#include "Surface.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtx/intersect.hpp>

namespace Kas {

void Surface::Add(glm::vec3 a, glm::vec3 b, glm::vec3 c) {
  float area = glm::length(glm::cross(b - a, c - a));
  if (!(area > 0)) return;
  triangles_.push_back({a, b, c});
  area_ += area;
  sum_ += (a + b + c) * (area / 3);
}

glm::vec3 Surface::GetMiddle() const {
  auto middle = sum_ / area_;
  return Contains(middle) ? middle : GetNearest(middle);
}

/// Whether the thing is around this point, on all sides.
bool Surface::Contains(glm::vec3 point) const {
  constexpr int sides = 8;
  for (int i = 0; i < sides; ++i) {
    float angle = float(i) * 6.2831853f / sides;
    glm::vec3 direction(std::cos(angle), 0, std::sin(angle));
    bool isHit = std::any_of(triangles_.begin(), triangles_.end(), [&](auto& triangle) {
      glm::vec2 barycentric;
      float distance = 0;
      return glm::intersectRayTriangle(point, direction, triangle.A, triangle.B, triangle.C, barycentric, distance) &&
             distance > 0;
    });
    if (!isHit) return false;
  }
  return true;
}

glm::vec3 Surface::GetNearest(glm::vec3 point) const {
  constexpr int steps = 12;
  glm::vec3 nearest = point;
  float minDistance = INFINITY;
  for (auto& [a, b, c] : triangles_)
    for (int i = 0; i <= steps; ++i)
      for (int j = 0; i + j <= steps; ++j) {
        auto place = a + ((b - a) * float(i) + (c - a) * float(j)) / float(steps);
        if (float distance = glm::distance(place, point); distance < minDistance)
          minDistance = distance, nearest = place;
      }
  return nearest;
}

}  // namespace Kas
