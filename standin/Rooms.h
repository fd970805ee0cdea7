#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Vector.h"

namespace Kas::Standin {

/// The models and cameras of a 3D room, as the build lists them. The unit of all positions is 0.1 metres.
struct Room {
  struct Model {
    std::string Name;
    Vector3 Middle, Size;
  };
  struct Camera {
    Vector3 Eye, Target;
    float Degrees = 45;
  };
  std::vector<Model> Models;
  std::map<std::string, Camera, std::less<>> Cameras;

  const Model* Find(std::string_view name) const;
};

/// All 3D rooms by their names, such as `car-cabin`.
using Rooms = std::map<std::string, Room, std::less<>>;

/// Whether a word matches a name: `lamp-*` matches all names that begin with `lamp-`.
inline bool Matches(std::string_view word, std::string_view name) {
  return word.ends_with('*') ? name.starts_with(word.substr(0, word.size() - 1)) : word == name;
}

/// Reads a line of the build's list into a room: `model NAME MIDDLE SIZE` or `camera NAME EYE TARGET DEGREES`.
void ReadRoomLine(Room& room, std::string_view line);

}  // namespace Kas::Standin
