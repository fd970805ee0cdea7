#pragma once

#include <glm/vec3.hpp>
#include <vector>

namespace Kas {

/// What can be touched of a thing, and where its mark stands: on a lamp, however long its cord is.
class Surface {
 public:
  void Add(glm::vec3 a, glm::vec3 b, glm::vec3 c);
  bool IsEmpty() const { return area_ == 0; }
  /// Seen from any side, it lies on the thing: within it, or else on the surface itself.
  glm::vec3 GetMiddle() const;

 private:
  struct Triangle {
    glm::vec3 A, B, C;
  };
  bool IsAround(glm::vec3 point) const;
  glm::vec3 GetNearest(glm::vec3 point) const;

  std::vector<Triangle> triangles_;
  float area_ = 0;
  glm::vec3 sum_{0};  // of the triangles' middles, by their area
};

}  // namespace Kas
