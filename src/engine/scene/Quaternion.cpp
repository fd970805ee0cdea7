#include "engine/scene/Quaternion.h"

#include <glm/gtc/quaternion.hpp>

namespace Kas {

static glm::quat ToGlm(const Quaternion& rotation) { return {rotation.W, rotation.X, rotation.Y, rotation.Z}; }
static Quaternion FromGlm(const glm::quat& rotation) { return {rotation.x, rotation.y, rotation.z, rotation.w}; }

Quaternion Quaternion::FromDegrees(Vector3 angles) {
  auto rotation = [](float degrees, glm::vec3 axis) { return glm::angleAxis(glm::radians(degrees), axis); };
  return FromGlm(rotation(angles.Y, {0, 1, 0}) * rotation(angles.X, {1, 0, 0}) * rotation(angles.Z, {0, 0, 1}));
}

Quaternion Mix(const Quaternion& from, const Quaternion& to, float fraction) {
  return FromGlm(glm::slerp(ToGlm(from), ToGlm(to), fraction));
}

const Type& TypeOf(const Quaternion*) {
  static const Type type{"rotation",
                         [](void* value, std::string_view text, const Object& from) {
                           auto& rotation = *static_cast<Quaternion*>(value);
                           Vector4 numbers;
                           Vector3 angles;
                           if (SplitList(text, ' ').size() == 4) {
                             TypeOf(&numbers).Read(&numbers, text, from);
                             rotation = {numbers.X, numbers.Y, numbers.Z, numbers.W};
                           } else {
                             TypeOf(&angles).Read(&angles, text, from);
                             rotation = Quaternion::FromDegrees(angles);
                           }
                         },
                         CopyValue<Quaternion>};
  return type;
}

}  // namespace Kas
