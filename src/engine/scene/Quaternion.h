#pragma once

#include "engine/scene/Type.h"

namespace Kas {

/// A rotation. Templates and clips write it as degrees around x, y and z, "0 90 0", or as its four numbers. The
/// rotation around z is applied first, then x, then y.
struct Quaternion {
  float X = 0, Y = 0, Z = 0, W = 1;
  bool operator==(const Quaternion&) const = default;

  static Quaternion FromDegrees(Vector3 angles);
};

/// Interpolates between two rotations, the shorter way round. `fraction` runs from 0 to 1.
Quaternion Mix(const Quaternion& from, const Quaternion& to, float fraction);

const Type& TypeOf(const Quaternion*);

}  // namespace Kas
