#include "engine/audio/AudioClip.h"

#include <stdexcept>

#include "engine/assets/Bundle.h"
#include "engine/video/MediaFile.h"

namespace Kas {
namespace {

constexpr int longestDecoded = 10;  // seconds

AssetKind::Finish Decode(const std::string& name, const FileRange& file) {
  auto clip = std::make_shared<const AudioClip>(file);
  return [=](Bundle& bundle) { bundle.Add({name, clip}); };
}
const AssetKind kinds[] = {{".ogg", Decode}, {".wav", Decode}};

}  // namespace

AudioClip::AudioClip(std::vector<int16_t> samples, int channels, int rate)
    : channels_(channels), rate_(rate), count_(samples.size() / size_t(channels)), samples_(std::move(samples)) {}

/// Even a long one is decoded once, which is quick, shows its damages, and tells where exactly it ends.
AudioClip::AudioClip(const FileRange& file) : file_(file.Read()) {
  MediaFile media(file_);
  channels_ = media.GetChannels();
  rate_ = media.GetRate();
  while (auto piece = media.Read()) {
    count_ += piece->Samples.size() / size_t(channels_);
    if (count_ <= size_t(longestDecoded) * size_t(rate_))
      samples_.insert(samples_.end(), piece->Samples.begin(), piece->Samples.end());
  }
  if (count_ == 0 || rate_ <= 0) throw std::runtime_error("there is no sound in it");
  if (samples_.size() == count_ * size_t(channels_)) file_.clear();
  else samples_.clear();
  file_.shrink_to_fit();
  samples_.shrink_to_fit();
}

std::optional<FileRange> AudioClip::FindFile(const std::string& name) {
  auto file = Files::Find("sounds/" + name + ".ogg");
  return file ? file : Files::Find("sounds/" + name + ".wav");
}

AudioClip AudioClip::Load(const std::string& name) {
  auto file = FindFile(name);
  if (!file) throw std::runtime_error("there is no sound " + name);
  return AudioClip(*file);
}

}  // namespace Kas
