#pragma once

#include <functional>
#include <span>

namespace Kas {

/// Where all sounds meet: the speakers, or without them memory, in which they go by as the frames do.
class AudioDevice {
 public:
  /// Before anything else of this folder is used. While there are no speakers, all goes on alike, unheard; once others
  /// are there, it goes on at them.
  static void OpenSpeakers();
  static int GetRate();
  /// Gets what isn't sent to speakers: left and right in turn, a frame's worth at a time.
  static inline std::function<void(std::span<const float>)> Heard;

  /// Lets sounds go on for this long, if they go into memory.
  static void Advance(double seconds);

  static void Open();    // into memory, unless something is open
  static bool IsOpen();  // not when the program is past its end
  static void Pause(bool isPaused);
};

}  // namespace Kas
