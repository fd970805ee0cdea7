#pragma once

#include <set>
#include <string>

#include "engine/Log.h"

namespace Kas {

/// For faults that come back in every frame: each text is logged once.
inline void Complain(LogLevel level, const std::string& text) {
  static std::set<std::string> known;
  if (known.size() > 1000) known.clear();
  if (known.insert(text).second) Log::Write(level, text);
}

}  // namespace Kas
