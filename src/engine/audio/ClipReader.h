#pragma once

#include <memory>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/audio/AudioClip.h"

namespace Kas {

class MediaFile;

/// Reads the samples of a clip in order, from any position. At the end of a loop, it continues from the start.
class ClipReader {
 public:
  ClipReader(Asset<AudioClip> clip, bool isLoop);
  ~ClipReader();

  /// Returns the next samples, this many of each channel. There are fewer just before the end, and none at the end.
  std::vector<int16_t> Read(size_t count);
  /// Sets the position for the next Read. In a long clip, Read has to decode all sound up to there, which takes half a
  /// millisecond for each second of it.
  void Seek(size_t sample);
  size_t GetPosition() const { return position_; }

 private:
  void Decode();

  const Asset<AudioClip> clip_;
  const bool isLoop_;
  bool hasBegun_ = false;
  size_t position_ = 0;
  std::unique_ptr<MediaFile> media_;  // of a long clip
  std::vector<int16_t> decoded_;
  size_t decodedStart_ = 0;  // the position of its first sample in the clip
};

}  // namespace Kas
