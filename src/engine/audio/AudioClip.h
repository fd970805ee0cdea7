#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/assets/Files.h"

namespace Kas {

/// A sound, ready to be played by any number of sources. Can be made on any thread.
class AudioClip {
 public:
  /// Samples of two channels are interleaved, left first.
  AudioClip(std::vector<int16_t> samples, int channels, int rate);
  explicit AudioClip(const FileRange& file);       // throws if it holds no sound
  static AudioClip Load(const std::string& name);  // sounds/NAME.ogg or .wav
  static std::optional<FileRange> FindFile(const std::string& name);

  double GetLength() const { return double(count_) / rate_; }
  size_t GetSampleCount() const { return count_; }  // of each channel
  int GetRate() const { return rate_; }
  int GetChannels() const { return channels_; }

 private:
  friend class ClipReader;

  int channels_ = 1, rate_ = 0;
  size_t count_ = 0;
  // Only one of these is filled: samples_ for a short sound, or file_ for a long one, which is decoded while it plays.
  std::vector<int16_t> samples_;
  std::string file_;
};

}  // namespace Kas
