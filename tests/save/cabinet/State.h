#pragma once

#include <map>
#include <string>

#include "save/cabinet/Cabinet.h"

namespace Kas::QuillonCabinet {

/// All records of a cabinet, for comparing.
using State = std::map<uint64_t, std::string>;

inline State GetState(const Cabinet& cabinet) {
  State state;
  for (auto [key, data] : cabinet.All()) state[key] = data.Text();
  return state;
}

}  // namespace Kas::QuillonCabinet
