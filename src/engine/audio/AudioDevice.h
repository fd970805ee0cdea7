#pragma once

#include <functional>
#include <span>

namespace Kas {

/// The output of all sounds: the speakers or, if there are none, a buffer in memory, filled frame by frame.
class AudioDevice {
 public:
  /// Plays sounds on the speakers from now on. Call it before anything else in this folder. Without speakers, sounds
  /// play on silently, and are heard as soon as speakers are connected.
  static void OpenSpeakers();
  static int GetRate();
  /// Called with the sound that is played into memory: interleaved stereo, a frame's worth at a time.
  static inline std::function<void(std::span<const float>)> OnSamples;

  /// Called in each frame. If sounds go into memory, it plays this many seconds of them.
  static void Advance(double seconds);

  static void Open();    // opens a device that plays into memory, unless one is open
  static bool IsOpen();  // false again once the program's end has closed it
  static void Pause(bool isPaused);
};

}  // namespace Kas
