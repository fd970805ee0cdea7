#pragma once

#include "engine/audio/AudioSource.h"

namespace Kas {

/// A channel: one source of sound, and what the core wants of it.
class AudioType : public Component {
 public:
  enum class PlayState { None, Preload, Play, PlayEnd };

  /// A file "sounds/ka1/river.ogg" that somebody has put in the place of the sound "river" in a bundle, perhaps none.
  static Asset<AudioClip> FindOwnClip(std::string_view name);

  static float VolumeValueToDecibel(float volume);
  static float VolumeDecibelToValue(float decibel);

  float BaseVolume = 1;
  int ClipNo = std::numeric_limits<int>::min();

  AudioSource& GetSource() const { return *source_; }
  bool IsPause() const { return isPause_; }
  bool IsRealPlay() const { return isClipLoaded_ && source_->IsPlaying(); }
  void SetVolume(float volume) { volume_ = targetVolume_ = volume; }
  void Pause(bool isPaused);
  virtual void Stop();
  /// The sound is over, or nobody wants it any more.
  virtual void PlayStop() {}
  void ForceStop() {
    PlayStop();
    Stop();
  }

  void Created() override { source_ = GetObject().Add<AudioSource>(); }
  void FixedUpdate() override;

 protected:
  virtual void PlayStart() { source_->Play(); }
  virtual void UpdateVolume() { source_->Volume = BaseVolume * volume_; }
  /// For a clip that is still on its way. What arrives for an older request isn't played.
  int BeginLoad();

  Ref<AudioSource> source_;
  float volume_ = 1, targetVolume_ = 1;
  bool isPlay_ = false, isPause_ = false, isClipLoaded_ = false, isOneShotPlay_ = false;
  PlayState playState_ = PlayState::None;
  int request_ = 0;
};

}  // namespace Kas
