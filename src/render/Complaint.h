#pragma once

#include <cmath>
#include <set>
#include <stdexcept>
#include <string>

#include "engine/Log.h"
#include "engine/scene/Vector.h"

namespace Kas {

/// For faults that come back in every frame: each text is logged once.
inline void Complain(LogLevel level, const std::string& text) {
  static std::set<std::string> known;
  if (known.size() > 1000) known.clear();
  if (known.insert(text).second) Log::Write(level, text);
}

/// Draws what the core lists. An entry that can't be drawn is left out, never the rest of the picture.
template <class Entries, class Draw>
void DrawEach(const Entries& entries, Draw draw) {
  for (auto& entry : entries) try {
      draw(entry);
    } catch (const std::exception& error) {
      Complain(LogLevel::Error, error.what());
    }
}

/// Refuses numbers that aren't any.
inline Vector3 Checked(Vector3 vector) {
  if (!std::isfinite(vector.X + vector.Y + vector.Z)) throw std::runtime_error("a place that isn't one");
  return vector;
}

}  // namespace Kas
