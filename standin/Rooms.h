#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Vector.h"

namespace Kas::Standin {

/// What the build lists of a 3D room. Places are in the core's steps, 10 a metre.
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

/// By the room's name: "car-cabin".
using Rooms = std::map<std::string, Room, std::less<>>;

/// Whether this word means the name: "lamp-*" stands for all that begin so.
inline bool Matches(std::string_view word, std::string_view name) {
  return word.ends_with('*') ? name.starts_with(word.substr(0, word.size() - 1)) : word == name;
}

/// Adds a line of such a list: "model NAME MIDDLE SIZE" or "camera NAME EYE TARGET DEGREES".
void ReadRoomLine(Room& room, std::string_view line);

}  // namespace Kas::Standin
