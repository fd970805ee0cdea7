#pragma once

#include "engine/audio/AudioSource.h"

namespace Kas {

/// A channel: an audio source, and the music or sound that the core has requested for it.
class AudioType : public Component {
 public:
  enum class PlayState { None, Preload, Play, PlayEnd };

  /// Finds a loose file, such as "sounds/ka1/river.ogg", that replaces the sound "river" of a bundle. Returns none if
  /// there is no such file.
  static Asset<AudioClip> FindOverrideClip(std::string_view name);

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
  /// Called when the sound has ended or is no longer wanted.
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
  /// Call this before loading a clip. Returns the request's number; drop the clip if request_ has changed when it
  /// arrives.
  int BeginLoad();

  Ref<AudioSource> source_;
  float volume_ = 1, targetVolume_ = 1;
  bool isPlay_ = false, isPause_ = false, isClipLoaded_ = false, isOneShotPlay_ = false;
  PlayState playState_ = PlayState::None;
  int request_ = 0;
};

}  // namespace Kas
