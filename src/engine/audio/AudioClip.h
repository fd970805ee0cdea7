#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/assets/Files.h"

namespace Kas {

/// A sound, ready to be played by any number of sources. Can be made on any thread.
class AudioClip {
 public:
  /// With two channels, left and right samples stand in turn.
  AudioClip(const std::vector<int16_t>& samples, int channels, int rate);
  explicit AudioClip(const FileRange& file);  // throws when it holds no sound
  ~AudioClip();
  AudioClip(const AudioClip&) = delete;
  static AudioClip Load(const std::string& name);  // sounds/NAME.ogg

  double GetLength() const { return double(left_.size()) / rate_; }
  int GetRate() const { return rate_; }
  const std::vector<int16_t>& GetLeft() const { return left_; }
  unsigned GetBuffer() const { return buffer_; }

 private:
  void Store(const std::vector<int16_t>& samples, int channels);

  int rate_;
  std::vector<int16_t> left_;
  unsigned buffer_ = 0;
};

}  // namespace Kas
