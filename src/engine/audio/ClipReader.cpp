#include "engine/audio/ClipReader.h"

#include <algorithm>
#include <utility>

#include "engine/video/MediaFile.h"

namespace Kas {

ClipReader::ClipReader(Asset<AudioClip> clip, bool isLoop) : clip_(std::move(clip)), isLoop_(isLoop) {}
ClipReader::~ClipReader() = default;

void ClipReader::Seek(size_t sample) { at_ = std::min(sample, clip_->count_); }

std::vector<int16_t> ClipReader::Read(size_t count) {
  auto channels = size_t(clip_->channels_);
  std::vector<int16_t> read;
  read.reserve(count * channels);
  while (read.size() < count * channels) {
    if (at_ == clip_->count_ && isLoop_) at_ = 0;
    if (at_ == clip_->count_) break;
    if (!clip_->file_.empty()) Decode();
    auto& samples = clip_->file_.empty() ? clip_->samples_ : decoded_;
    auto first = (at_ - decodedAt_) * channels;
    auto size = std::min({samples.size() - first, count * channels - read.size(), (clip_->count_ - at_) * channels});
    read.insert(read.end(), samples.begin() + ptrdiff_t(first), samples.begin() + ptrdiff_t(first + size));
    at_ += size / channels;
  }
  // A loop begins with the end of its last notes. Out of silence that would click.
  size_t fade = isLoop_ && !std::exchange(hasBegun_, true) ? size_t(clip_->rate_ / 100) * channels : 0;
  for (size_t i = 0; i < std::min(fade, read.size()); ++i) read[i] = int16_t(read[i] * int(i) / int(fade));
  return read;
}

/// Goes on until the wanted place is among what was decoded.
void ClipReader::Decode() {
  auto getEnd = [&] { return decodedAt_ + decoded_.size() / size_t(clip_->channels_); };
  if (!media_ || at_ < decodedAt_) {
    media_ = std::make_unique<MediaFile>(clip_->file_);
    decoded_.clear();
    decodedAt_ = 0;
  }
  while (at_ >= getEnd()) {
    decodedAt_ = getEnd();
    if (auto piece = media_->Read()) decoded_ = std::move(piece->Samples);
    else decoded_.assign(size_t(clip_->channels_) * 4096, 0);  // a damaged one may end too early
  }
}

}  // namespace Kas
