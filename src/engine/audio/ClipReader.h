#pragma once

#include <memory>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/audio/AudioClip.h"

namespace Kas {

class MediaFile;

/// The samples of a clip in their order, from any place on. It may go round and round.
class ClipReader {
 public:
  ClipReader(Asset<AudioClip> clip, bool isLoop);
  ~ClipReader();

  /// So many samples of each channel; fewer before the end, and none there.
  std::vector<int16_t> Read(size_t count);
  void Seek(size_t sample);  // in a long clip, all before it is decoded again: half a millisecond for a second
  size_t GetPosition() const { return at_; }

 private:
  void Decode();

  const Asset<AudioClip> clip_;
  const bool isLoop_;
  bool hasBegun_ = false;
  size_t at_ = 0;
  std::unique_ptr<MediaFile> media_;  // of a long clip
  std::vector<int16_t> decoded_;
  size_t decodedAt_ = 0;  // where its first sample belongs
};

}  // namespace Kas
