#include "engine/graphics/Transform.h"

#include <cmath>
#include <glm/gtc/quaternion.hpp>

#include "engine/scene/Scene.h"

namespace Kas {

REGISTER(Transform);

glm::mat4 Transform::GetLocalMatrix() const {
  auto matrix = glm::mat4_cast(glm::quat(Rotation.W, Rotation.X, Rotation.Y, Rotation.Z));
  matrix[0] *= Scale.X;
  matrix[1] *= Scale.Y;
  matrix[2] *= Scale.Z;
  matrix[3] = glm::vec4(ToGlm(Position), 1);
  return matrix;
}

const Transform* Transform::GetParent() const {
  if (cache_.ParentSince == Scene::ChangeCount + 1) return cache_.Parent;
  auto parent = GetObject().GetParent();
  auto transform = parent ? parent->GetInParent<Transform>() : None;
  cache_.ParentSince = Scene::ChangeCount + 1;
  return cache_.Parent = transform ? &*transform : nullptr;
}

const glm::mat4& Transform::GetMatrix() const {
  auto* parent = GetParent();
  auto* parentMatrix = parent ? &parent->GetMatrix() : nullptr;
  auto parentVersion = parent ? parent->cache_.Version : 0;
  if (cache_.Version && cache_.ParentVersion == parentVersion && cache_.Position == Position &&
      cache_.Rotation == Rotation && cache_.Scale == Scale)
    return cache_.Matrix;
  static uint64_t lastVersion = 0;
  cache_.Version = ++lastVersion;
  cache_.ParentVersion = parentVersion;
  cache_.Position = Position;
  cache_.Rotation = Rotation;
  cache_.Scale = Scale;
  return cache_.Matrix = parentMatrix ? *parentMatrix * GetLocalMatrix() : GetLocalMatrix();
}

void Transform::SetWorldPosition(Vector3 position) {
  auto* parent = GetParent();
  Position =
      parent ? ToVector3(glm::vec3(glm::inverse(parent->GetMatrix()) * glm::vec4(ToGlm(position), 1))) : position;
}

void Transform::SetWorldRotation(const glm::mat3& axes) {
  auto localAxes = axes;
  if (auto* parent = GetParent()) {
    glm::mat3 parentAxes(parent->GetMatrix());
    for (int i = 0; i < 3; ++i) parentAxes[i] = glm::normalize(parentAxes[i]);
    localAxes = glm::transpose(parentAxes) * axes;
  }
  auto rotation = glm::normalize(glm::quat_cast(localAxes));
  Rotation = {rotation.x, rotation.y, rotation.z, rotation.w};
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
