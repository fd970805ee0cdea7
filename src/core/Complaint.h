#pragma once

#include <cmath>
#include <mutex>
#include <set>
#include <stdexcept>
#include <string>

#include "engine/Log.h"
#include "engine/scene/Vector.h"

namespace Kas {

/// Which faults were told. A new core is told all anew.
struct Complaints {
  static inline std::mutex Mutex;
  static inline std::set<std::string> Known;
  static void Forget() {
    std::scoped_lock lock(Mutex);
    Known.clear();
  }
};

/// For faults that come back in every frame, and for any thread: each text is logged once.
inline void Complain(LogLevel level, const std::string& text) {
  std::scoped_lock lock(Complaints::Mutex);
  if (Complaints::Known.size() > 1000) Complaints::Known.clear();
  if (Complaints::Known.insert(text).second) Log::Write(level, text);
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
