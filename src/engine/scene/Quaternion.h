#pragma once

#include "engine/scene/Type.h"

namespace Kas {

/// A rotation. Templates and clips write it in degrees, "0 90 0", about z, then x, then y; or as its four numbers.
struct Quaternion {
  float X = 0, Y = 0, Z = 0, W = 1;
  bool operator==(const Quaternion&) const = default;

  static Quaternion FromDegrees(Vector3 angles);
};

/// The short way from one rotation to another.
Quaternion Mix(const Quaternion& from, const Quaternion& to, float part);

const Type& TypeOf(const Quaternion*);

}  // namespace Kas
