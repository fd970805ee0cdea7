#include "standin/Rooms.h"

#include <algorithm>
#include <sstream>

namespace Kas::Standin {

const Room::Model* Room::Find(std::string_view name) const {
  auto found = std::find_if(Models.begin(), Models.end(), [=](auto& model) { return model.Name == name; });
  return found == Models.end() ? nullptr : &*found;
}

void ReadRoomLine(Room& room, std::string_view line) {
  std::istringstream words{std::string(line)};
  std::string kind, name;
  Vector3 first, second;
  float degrees = 0;
  words >> kind >> name >> first.X >> first.Y >> first.Z >> second.X >> second.Y >> second.Z >> degrees;
  if (kind == "model") room.Models.push_back({name, first, second});
  if (kind == "camera") room.Cameras[name] = {first, second, degrees};
}

}  // namespace Kas::Standin
