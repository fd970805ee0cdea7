#pragma once

#include <cmath>
#include <mutex>
#include <set>
#include <stdexcept>
#include <string>

#include "engine/Log.h"
#include "engine/scene/Vector.h"

namespace Kas {

/// The errors that have already been logged by LogOnce. They are forgotten when a new core starts.
struct LoggedOnce {
  static inline std::mutex Mutex;
  static inline std::set<std::string> Texts;
  static void Clear() {
    std::scoped_lock lock(Mutex);
    Texts.clear();
  }
};

/// Logs each message only once. For errors that would otherwise be logged in every frame. Any thread may call it.
inline void LogOnce(LogLevel level, const std::string& text) {
  std::scoped_lock lock(LoggedOnce::Mutex);
  if (LoggedOnce::Texts.size() > 1000) LoggedOnce::Texts.clear();
  if (LoggedOnce::Texts.insert(text).second) Log::Write(level, text);
}

/// Draws each entry of one of the core's lists. An entry that can't be drawn is left out, and the others are still
/// drawn.
template <class Entries, class Draw>
void DrawEach(const Entries& entries, Draw draw) {
  for (auto& entry : entries) try {
      draw(entry);
    } catch (const std::exception& error) {
      LogOnce(LogLevel::Error, error.what());
    }
}

/// Throws if a coordinate is infinite or not a number.
inline Vector3 RequireFinite(Vector3 vector) {
  if (!std::isfinite(vector.X + vector.Y + vector.Z))
    throw std::runtime_error("a position, rotation or scale isn't finite");
  return vector;
}

}  // namespace Kas
