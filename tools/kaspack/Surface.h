#pragma once

#include <glm/vec3.hpp>
#include <vector>

namespace Kas {

/// The surface of a thing that can be touched. Its mark is placed at the middle, which is weighted by area: on a lamp,
/// not on its long cord.
class Surface {
 public:
  void Add(glm::vec3 a, glm::vec3 b, glm::vec3 c);
  bool IsEmpty() const { return area_ == 0; }
  /// Returns the surface's centre of gravity if the thing encloses it, otherwise the point of the surface that is
  /// nearest to it. From every side, a mark there is seen on the thing.
  glm::vec3 GetMiddle() const;

 private:
  struct Triangle {
    glm::vec3 A, B, C;
  };
  bool Contains(glm::vec3 point) const;
  glm::vec3 GetNearest(glm::vec3 point) const;

  std::vector<Triangle> triangles_;
  float area_ = 0;
  glm::vec3 sum_{0};  // of the triangles' middles, by their area
};

}  // namespace Kas
