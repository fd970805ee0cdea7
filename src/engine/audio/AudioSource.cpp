#include "engine/audio/AudioSource.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alext.h>

#include <algorithm>

#include "engine/audio/AudioDevice.h"
#include "engine/audio/Spectrum.h"

namespace Kas {

REGISTER(AudioSource);

AudioSource::~AudioSource() {
  if (!source_ || !AudioDevice::IsOpen()) return;
  ClearFed();
  alDeleteSources(1, &source_);
}

void AudioSource::Open() {
  if (source_) return;
  AudioDevice::Open();
  alGenSources(1, &source_);
  alSourcei(source_, AL_SOURCE_RELATIVE, AL_TRUE);  // no place in space
}

void AudioSource::Apply() {
  if (!source_) return;
  float gain = Volume * (Output ? Output->GetGain() : 1);
  if (gain != gain_) alSourcef(source_, AL_GAIN, gain_ = gain);
  if (Pitch != pitch_) alSourcef(source_, AL_PITCH, pitch_ = Pitch);
}

void AudioSource::SetClip(Asset<AudioClip> clip) {
  Open();
  ClearFed();
  alSourcei(source_, AL_BUFFER, clip ? ALint(clip->GetBuffer()) : 0);
  clip_ = std::move(clip);
}

void AudioSource::Play() {
  if (!clip_) return;
  Apply();
  alSourcei(source_, AL_LOOPING, IsLoop);
  alSourceRewind(source_);
  alSourcePlay(source_);
}

void AudioSource::Pause() {
  isPaused_ = true;
  if (source_) alSourcePause(source_);
}

void AudioSource::Resume() {
  isPaused_ = false;
  if (!source_) return;
  ALint state;
  alGetSourcei(source_, AL_SOURCE_STATE, &state);
  if (state == AL_PAUSED) alSourcePlay(source_);
}

void AudioSource::Stop() {
  if (source_) alSourceStop(source_);
}

bool AudioSource::IsPlaying() const {
  ALint state = AL_STOPPED;
  if (source_) alGetSourcei(source_, AL_SOURCE_STATE, &state);
  return state == AL_PLAYING;
}

void AudioSource::SetPosition(int sample) {
  if (source_) alSourcei(source_, AL_SAMPLE_OFFSET, sample);
}

int AudioSource::GetPosition() const {
  ALint sample = 0;
  if (source_) alGetSourcei(source_, AL_SAMPLE_OFFSET, &sample);
  return sample;
}

void AudioSource::GetSpectrum(std::span<float> levels) const {
  std::fill(levels.begin(), levels.end(), 0.0f);
  if (!clip_ || !IsPlaying()) return;
  auto& sound = clip_->GetLeft();
  double step = double(clip_->GetRate()) * Pitch / AudioDevice::GetRate();
  std::vector<float> samples(levels.size() * 2);
  double at = GetPosition() - step * double(samples.size());
  for (auto& sample : samples) {
    auto index = int64_t(at);
    float part = float(at - double(index));
    if (at >= 0 && index + 1 < int64_t(sound.size()))
      sample = Volume / 32768 * (float(sound[size_t(index)]) * (1 - part) + float(sound[size_t(index) + 1]) * part);
    at += step;
  }
  Spectrum::Read(samples, levels);
}

void AudioSource::Feed(std::span<const int16_t> samples, int channels, int rate) {
  Open();
  if (!std::exchange(isFed_, true)) {
    alSourceStop(source_);
    alSourcei(source_, AL_BUFFER, 0);
    alSourcei(source_, AL_LOOPING, AL_FALSE);
    clip_ = None;
  }
  DropHeard();
  Apply();
  ALuint buffer;
  alGenBuffers(1, &buffer);
  alBufferData(buffer, channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
               ALsizei(samples.size_bytes()), rate);
  alSourceQueueBuffers(source_, 1, &buffer);
  fed_ += double(samples.size()) / channels / rate;
  if (!isPaused_ && !IsPlaying()) alSourcePlay(source_);
}

void AudioSource::DropHeard() {
  ALint count = 0;
  alGetSourcei(source_, AL_BUFFERS_PROCESSED, &count);
  while (count-- > 0) {
    ALuint buffer;
    ALint bytes = 0, bits = 16, channels = 1, rate = 1;
    alSourceUnqueueBuffers(source_, 1, &buffer);
    alGetBufferi(buffer, AL_SIZE, &bytes);
    alGetBufferi(buffer, AL_BITS, &bits);
    alGetBufferi(buffer, AL_CHANNELS, &channels);
    alGetBufferi(buffer, AL_FREQUENCY, &rate);
    fed_ -= double(bytes) * 8 / bits / channels / rate;
    alDeleteBuffers(1, &buffer);
  }
}

double AudioSource::GetFedSeconds() const {
  ALint state = AL_STOPPED;
  if (isFed_) alGetSourcei(source_, AL_SOURCE_STATE, &state);
  if (state == AL_STOPPED) return 0;
  ALdouble heard[2];  // of what still stands in the queue; and what the device holds back
  alGetSourcedvSOFT(source_, AL_SEC_OFFSET_LATENCY_SOFT, heard);
  return std::max(0.0, fed_ - heard[0] + heard[1]);
}

void AudioSource::ClearFed() {
  if (source_) alSourceStop(source_);
  if (!std::exchange(isFed_, false)) return;
  DropHeard();
  alSourcei(source_, AL_BUFFER, 0);
  fed_ = 0;
  isPaused_ = false;
}

}  // namespace Kas
