#include "engine/audio/ClipReader.h"

#include <algorithm>
#include <utility>

#include "engine/video/MediaFile.h"

namespace Kas {

ClipReader::ClipReader(Asset<AudioClip> clip, bool isLoop) : clip_(std::move(clip)), isLoop_(isLoop) {}
ClipReader::~ClipReader() = default;

void ClipReader::Seek(size_t sample) { position_ = std::min(sample, clip_->count_); }

std::vector<int16_t> ClipReader::Read(size_t count) {
  auto channels = size_t(clip_->channels_);
  std::vector<int16_t> result;
  result.reserve(count * channels);
  while (result.size() < count * channels) {
    if (position_ == clip_->count_ && isLoop_) position_ = 0;
    if (position_ == clip_->count_) break;
    if (!clip_->file_.empty()) Decode();
    auto& samples = clip_->file_.empty() ? clip_->samples_ : decoded_;
    auto first = (position_ - decodedStart_) * channels;
    auto size =
        std::min({samples.size() - first, count * channels - result.size(), (clip_->count_ - position_) * channels});
    result.insert(result.end(), samples.begin() + ptrdiff_t(first), samples.begin() + ptrdiff_t(first + size));
    position_ += size / channels;
  }
  // The start of a loop contains the end of its last notes, which would click after silence. So the loop is faded in
  // the first time.
  size_t fade = isLoop_ && !std::exchange(hasBegun_, true) ? size_t(clip_->rate_ / 100) * channels : 0;
  for (size_t i = 0; i < std::min(fade, result.size()); ++i) result[i] = int16_t(result[i] * int(i) / int(fade));
  return result;
}

/// Decodes until the current position is among the decoded samples.
void ClipReader::Decode() {
  auto getEnd = [&] { return decodedStart_ + decoded_.size() / size_t(clip_->channels_); };
  if (!media_ || position_ < decodedStart_) {
    media_ = std::make_unique<MediaFile>(clip_->file_);
    decoded_.clear();
    decodedStart_ = 0;
  }
  while (position_ >= getEnd()) {
    decodedStart_ = getEnd();
    if (auto piece = media_->Read()) decoded_ = std::move(piece->Samples);
    else decoded_.assign(size_t(clip_->channels_) * 4096, 0);  // a damaged one may end too early
  }
}

}  // namespace Kas
