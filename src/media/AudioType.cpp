#include "media/AudioType.h"

#include <cmath>

namespace Kas {

REGISTER(AudioType);

float AudioType::VolumeValueToDecibel(float volume) {
  return volume > 0 ? 20 * std::log10(volume) : AudioMixerGroup::Silence;
}

float AudioType::VolumeDecibelToValue(float decibel) {
  return decibel <= AudioMixerGroup::Silence ? 0 : std::pow(10.0f, decibel / 20);
}

void AudioType::Pause(bool isPaused) {
  if (isPause_ == isPaused || !isPlay_) return;
  isPause_ = isPaused;
  if (isPaused) source_->Pause();
  else source_->Resume();
}

void AudioType::Stop() {
  isPlay_ = isPause_ = false;
  ++request_;
  if (playState_ == PlayState::Preload) playState_ = PlayState::None;
  source_->Stop();
  source_->IsLoop = false;
}

int AudioType::BeginLoad() {
  isPlay_ = true;
  isPause_ = isClipLoaded_ = false;
  playState_ = PlayState::Preload;
  return ++request_;
}

void AudioType::FixedUpdate() {
  UpdateVolume();
  if (playState_ == PlayState::PlayEnd) {
    playState_ = PlayState::None;
  } else if (playState_ == PlayState::Preload && isClipLoaded_ && !isPause_) {
    playState_ = PlayState::Play;
    PlayStart();
  } else if (playState_ == PlayState::Play && isOneShotPlay_ && !isPause_ && !IsRealPlay()) {
    playState_ = PlayState::PlayEnd;
    PlayStop();
  }
}

}  // namespace Kas
