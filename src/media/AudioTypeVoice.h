#pragma once

#include "content/Resource.h"
#include "media/AudioType.h"

namespace Kas {

/// Speaks one line at a time, and tells the core when it is over.
class AudioTypeVoice : public AudioType {
 public:
  void LoadPlay(int clipNo, int controlNumber, float volume);
  static bool IsEnglish();
  /// After the player has chosen another one.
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
