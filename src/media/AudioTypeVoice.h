#pragma once

#include "content/Resource.h"
#include "media/AudioType.h"

namespace Kas {

/// Plays one spoken line at a time, and reports to the core when it has ended.
class AudioTypeVoice : public AudioType {
 public:
  void LoadPlay(int clipNo, int controlNumber, float volume);
  static bool IsEnglish();
  /// Call this after the player has chosen another language.
  void LoadVoiceLanguage();
  void SetPitch(float pitch) { source_->Pitch = pitch; }

  void PlayStop() override;
  void Created() override;

 private:
  Task DelayEndedPlay(int controlNumber, int clipNo);

  RcObject<AudioClip> clip_;
  std::string lang_ = "jp";
  int controlNumber_ = 0;
  bool isEndSend_ = true;
};

}  // namespace Kas
