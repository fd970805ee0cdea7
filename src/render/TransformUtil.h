#pragma once

#include "engine/graphics/Transform.h"

/// Splits matrices into scale, rotation and position.
namespace Kas::TransformUtil {

inline Vector3 ExtractScale(const glm::mat4& matrix) {
  return {glm::length(matrix[0]), glm::length(matrix[1]), glm::length(matrix[2])};
}
inline glm::mat3 ExtractRotation(const glm::mat4& matrix) {
  return Transform::GetLookRotation(glm::vec3(matrix[2]), glm::vec3(matrix[1]));
}
inline Vector3 ExtractPosition(const glm::mat4& matrix) { return ToVector3(glm::vec3(matrix[3])); }

inline void SetMatrixToTransform(Transform& transform, const glm::mat4& matrix) {
  transform.Scale = ExtractScale(matrix);
  transform.SetWorldRotation(ExtractRotation(matrix));
  transform.SetWorldPosition(ExtractPosition(matrix));
}

}  // namespace Kas::TransformUtil
