#include "media/AudioType.h"

#include <cmath>

#include "core/AppUtil.h"
#include "engine/Log.h"

namespace Kas {

REGISTER(AudioType);

Asset<AudioClip> AudioType::FindOverrideClip(std::string_view name) {
  // If a bank holds a sound several times, the later entries have names such as "28-choice".
  auto digitCount = name.find_first_not_of("0123456789");
  if (digitCount > 0 && digitCount < name.size() && name[digitCount] == '-') name.remove_prefix(digitCount + 1);
  auto path = fmt::format("{}/{}", AppUtil::GetTitleDir(), name);
  if (!AudioClip::FindFile(path)) return None;
  try {
    return Asset<AudioClip>::Get(path);
  } catch (const std::exception& error) {
    Log::Error("sounds/{}: {}", path, error.what());
    return None;
  }
}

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
