#pragma once

#include <span>

#include "engine/assets/Asset.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixerGroup.h"

namespace Kas {

/// Plays one clip, or sound that somebody feeds it with.
class AudioSource : public Component {
 public:
  FIELD(float, Volume, 1);
  FIELD(float, Pitch, 1);
  FIELD(bool, IsLoop, false);
  FIELD(Ref<AudioMixerGroup>, Output, None);

  ~AudioSource() override;

  void SetClip(Asset<AudioClip> clip);  // or none; stops
  const Asset<AudioClip>& GetClip() const { return clip_; }
  void Play();  // from the start
  void Pause();
  void Resume();
  void Stop();
  bool IsPlaying() const;  // not while it is paused
  void SetPosition(int sample);
  int GetPosition() const;

  /// How loud the left channel is now at frequencies from 0 to half the device's rate. A full sine gives 1.
  void GetSpectrum(std::span<float> levels) const;

  /// Instead of a clip: pieces are played one after the other.
  void Feed(std::span<const int16_t> samples, int channels, int rate);
  double GetFedSeconds() const;  // that still wait to be heard
  void ClearFed();

  void LateUpdate() override { Apply(); }

 private:
  void Open();
  void Apply();
  void DropHeard();

  Asset<AudioClip> clip_;
  unsigned source_ = 0;
  float gain_ = -1, pitch_ = -1;
  double fed_ = 0;  // seconds in the queue
  bool isFed_ = false, isPaused_ = false;
};

}  // namespace Kas
