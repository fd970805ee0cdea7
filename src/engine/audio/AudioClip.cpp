#include "engine/audio/AudioClip.h"

#include <stdexcept>

#include "engine/assets/Bundle.h"
#include "engine/video/MediaFile.h"

namespace Kas {
namespace {

constexpr int maxDecodedSeconds = 10;  // longer sounds are decoded while they play

AssetKind::Finish Decode(const std::string& name, const FileRange& file) {
  auto clip = std::make_shared<const AudioClip>(file);
  return [=](Bundle& bundle) { bundle.Add({name, clip}); };
}
const AssetKind kinds[] = {{".ogg", Decode}, {".wav", Decode}};

}  // namespace

AudioClip::AudioClip(std::vector<int16_t> samples, int channels, int rate)
    : channels_(channels), rate_(rate), count_(samples.size() / size_t(channels)), samples_(std::move(samples)) {}

AudioClip::AudioClip(const FileRange& file) : file_(file.Read()) {
  MediaFile media(file_);
  channels_ = media.GetChannels();
  rate_ = media.GetRate();
  count_ = media.GetSampleCount();
  if (rate_ > 0 && count_ > size_t(maxDecodedSeconds) * size_t(rate_)) return;
  while (auto piece = media.Read()) samples_.insert(samples_.end(), piece->Samples.begin(), piece->Samples.end());
  if (samples_.empty() || rate_ <= 0) throw std::runtime_error("there is no sound in it");
  count_ = samples_.size() / size_t(channels_);
  file_ = {};
  samples_.shrink_to_fit();
}

std::optional<FileRange> AudioClip::FindFile(const std::string& name) {
  auto file = Files::Find("sounds/" + name + ".ogg");
  return file ? file : Files::Find("sounds/" + name + ".wav");
}

AudioClip AudioClip::Load(const std::string& name) {
  auto file = FindFile(name);
  if (!file) throw std::runtime_error("there is no sound '" + name + "'");
  return AudioClip(*file);
}

}  // namespace Kas
