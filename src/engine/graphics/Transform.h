#pragma once

#include <glm/mat4x4.hpp>

#include "engine/scene/Component.h"
#include "engine/scene/Quaternion.h"

namespace Kas {

inline glm::vec3 ToGlm(Vector3 vector) { return {vector.X, vector.Y, vector.Z}; }
inline Vector3 ToVector3(glm::vec3 vector) { return {vector.x, vector.y, vector.z}; }

/// The position, rotation and scale of an object, relative to the nearest Transform above it. Coordinates are
/// left-handed: x points right, y up and z forward.
class Transform : public Component {
 public:
  FIELD(Vector3, Position, 0, 0, 0);
  FIELD(Quaternion, Rotation, 0, 0, 0, 1);
  FIELD(Vector3, Scale, 1, 1, 1);

  glm::mat4 GetLocalMatrix() const;
  /// Returns the matrix from the object's space to the world's. It is only calculated again when something here or
  /// above has changed.
  const glm::mat4& GetMatrix() const;
  Vector3 GetWorldPosition() const { return ToVector3(glm::vec3(GetMatrix()[3])); }

  void SetWorldPosition(Vector3 position);
  /// Sets the rotation. The columns are the directions in the world of the object's x, y and z axes.
  void SetWorldRotation(const glm::mat3& axes);
  void LookAt(Vector3 target, Vector3 up);

  /// Returns the rotation whose z axis points forward, and whose y axis is as close to `up` as possible.
  static glm::mat3 GetLookRotation(glm::vec3 forward, glm::vec3 up);

 private:
  const Transform* GetParent() const;

  struct Cache {
    glm::mat4 Matrix;
    Vector3 Position, Scale;
    Quaternion Rotation;
    uint64_t Version = 0, ParentVersion = 0;  // unique for each matrix that was ever calculated
    const Transform* Parent = nullptr;
    uint64_t ParentSince = 0;  // Scene::ChangeCount + 1 when Parent was looked up; 0: never
  };
  mutable Cache cache_;
};

}  // namespace Kas
