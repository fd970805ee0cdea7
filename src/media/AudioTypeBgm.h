#pragma once

#include "content/Resource.h"
#include "media/AudioType.h"

namespace Kas {

/// Plays music. Each channel has its own volume in the mixer, so that two pieces can cross-fade.
class AudioTypeBgm : public AudioType {
 public:
  void SetChannel(int channel, Ref<AudioMixerGroup> mixer, Ref<AudioMixerGroup> output);
  void LoadPlay(int clipNo, float volume, bool isLoop);
  void FadeOut(float seconds);
  void ForceEndFadeOut();
  bool IsFadeOut() const { return isFadeOuting_; }

  void Stop() override;
  void Update() override;

 private:
  void PlayStart() override;
  void UpdateVolume() override;

  Ref<AudioMixerGroup> mixer_;
  std::string volumeName_;
  RcObject<AudioClip> resource_;
  bool loopFlag_ = false, isFadeOuting_ = false;
  float fadeStartVolume_ = 0, fadeNowTime_ = 0, fadeCompleteTime_ = 0;
};

}  // namespace Kas
