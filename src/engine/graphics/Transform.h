#pragma once

#include <glm/mat4x4.hpp>

#include "engine/scene/Component.h"
#include "engine/scene/Quaternion.h"

namespace Kas {

inline glm::vec3 ToGlm(Vector3 vector) { return {vector.X, vector.Y, vector.Z}; }
inline Vector3 ToVector3(glm::vec3 vector) { return {vector.x, vector.y, vector.z}; }

/// Where an object stands in the world, within the nearest Transform above it. Left-handed, y up, forward +z.
class Transform : public Component {
 public:
  FIELD(Vector3, Position, 0, 0, 0);
  FIELD(Quaternion, Rotation, 0, 0, 0, 1);
  FIELD(Vector3, Scale, 1, 1, 1);

  glm::mat4 GetLocalMatrix() const;
  /// To the world. It is only calculated again when something here or above has changed.
  const glm::mat4& GetMatrix() const;
  Vector3 GetWorldPosition() const { return ToVector3(glm::vec3(GetMatrix()[3])); }

  void SetWorldPosition(Vector3 position);
  /// Its columns are where the object's own x, y and z point to in the world.
  void SetWorldRotation(const glm::mat3& axes);
  void LookAt(Vector3 target, Vector3 up);

  /// The rotation whose z points forwards and whose y lies nearest to up.
  static glm::mat3 GetLookRotation(glm::vec3 forward, glm::vec3 up);

 private:
  const Transform* GetParent() const;

  struct Known {
    glm::mat4 Matrix;
    Vector3 Position, Scale;
    Quaternion Rotation;
    uint64_t Version = 0, ParentVersion = 0;  // another one for each matrix that was ever calculated
    const Transform* Parent = nullptr;
    uint64_t ParentSince = 0;  // Scene::Changes when it was looked up
  };
  mutable Known known_;
};

}  // namespace Kas
