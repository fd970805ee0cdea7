#include "engine/graphics/Transform.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

namespace Kas {

REGISTER(Transform);

glm::mat4 Transform::GetLocalMatrix() const {
  glm::mat4 matrix = glm::translate(glm::mat4(1), ToGlm(Position));
  matrix = glm::rotate(matrix, glm::radians(Rotation.Y), {0, 1, 0});
  matrix = glm::rotate(matrix, glm::radians(Rotation.X), {1, 0, 0});
  matrix = glm::rotate(matrix, glm::radians(Rotation.Z), {0, 0, 1});
  return glm::scale(matrix, ToGlm(Scale));
}

glm::mat4 Transform::GetParentMatrix() const {
  auto parent = GetObject().GetParent();
  auto above = parent ? parent->GetAbove<Transform>() : None;
  return above ? above->GetMatrix() : glm::mat4(1);
}

glm::mat4 Transform::GetMatrix() const { return GetParentMatrix() * GetLocalMatrix(); }

void Transform::SetWorldPosition(Vector3 position) {
  Position = ToVector3(glm::vec3(glm::inverse(GetParentMatrix()) * glm::vec4(ToGlm(position), 1)));
}

void Transform::SetWorldRotation(const glm::mat3& axes) {
  glm::mat3 parent(GetParentMatrix());
  for (int i = 0; i < 3; ++i) parent[i] = glm::normalize(parent[i]);
  auto own = glm::transpose(parent) * axes;
  auto degrees = [](float radians) { return glm::degrees(radians); };
  Rotation.X = degrees(std::asin(std::clamp(-own[2][1], -1.f, 1.f)));
  if (std::abs(own[2][1]) < 0.99999f) {
    Rotation.Y = degrees(std::atan2(own[2][0], own[2][2]));
    Rotation.Z = degrees(std::atan2(own[0][1], own[1][1]));
  } else {  // straight up or down, turning about y and about z are the same
    Rotation.Y = degrees(std::atan2(-own[0][2], own[0][0]));
    Rotation.Z = 0;
  }
}

glm::mat3 Transform::GetLookRotation(glm::vec3 forward, glm::vec3 up) {
  if (glm::length(forward) < 1e-6f) return glm::mat3(1);
  forward = glm::normalize(forward);
  auto right = glm::cross(up, forward);
  if (glm::length(right) < 1e-6f)
    right = glm::cross(std::abs(forward.y) < 0.9f ? glm::vec3(0, 1, 0) : glm::vec3(0, 0, -1), forward);
  right = glm::normalize(right);
  return {right, glm::cross(forward, right), forward};
}

void Transform::LookAt(Vector3 target, Vector3 up) {
  SetWorldRotation(GetLookRotation(ToGlm(target) - ToGlm(GetWorldPosition()), ToGlm(up)));
}

}  // namespace Kas
