#include "engine/audio/AudioClip.h"

#include <AL/al.h>

#include <stdexcept>

#include "engine/assets/Bundle.h"
#include "engine/audio/AudioDevice.h"
#include "engine/video/MediaFile.h"

namespace Kas {
namespace {

AssetKind::Finish Decode(const std::string& name, const FileRange& file) {
  auto clip = std::make_shared<const AudioClip>(file);
  return [=](Bundle& bundle) { bundle.Add({name, clip}); };
}
const AssetKind kinds[] = {{".ogg", Decode}, {".wav", Decode}};

}  // namespace

AudioClip::AudioClip(const std::vector<int16_t>& samples, int channels, int rate) : rate_(rate) {
  Store(samples, channels);
}

AudioClip::AudioClip(const FileRange& file) {
  MediaFile media(file);
  std::vector<int16_t> samples;
  while (auto piece = media.Read()) samples.insert(samples.end(), piece->Samples.begin(), piece->Samples.end());
  rate_ = media.GetRate();
  if (samples.empty() || rate_ <= 0) throw std::runtime_error("there is no sound in it");
  Store(samples, media.GetChannels());
}

AudioClip AudioClip::Load(const std::string& name) {
  auto file = Files::Find("sounds/" + name + ".ogg");
  if (!file) throw std::runtime_error("there is no sound " + name);
  return AudioClip(*file);
}

void AudioClip::Store(const std::vector<int16_t>& samples, int channels) {
  AudioDevice::Open();
  alGenBuffers(1, &buffer_);
  alBufferData(buffer_, channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
               ALsizei(samples.size() * sizeof samples[0]), rate_);
  left_.reserve(samples.size() / size_t(channels));
  for (size_t i = 0; i + size_t(channels) <= samples.size(); i += size_t(channels)) left_.push_back(samples[i]);
}

AudioClip::~AudioClip() {
  if (AudioDevice::IsOpen()) alDeleteBuffers(1, &buffer_);
}

}  // namespace Kas
