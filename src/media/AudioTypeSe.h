#pragma once

#include "media/AudioType.h"

namespace Kas {

/// Plays a sound effect from a bank. Its end is reported to the core at once.
class AudioTypeSe : public AudioType {
 public:
  int PlayNo = std::numeric_limits<int>::min(), PlayNo2 = std::numeric_limits<int>::min();

  void Load(int bank, int index, const Asset<AudioClip>& clip);  // clip may be none
  void Play(int controlNumber, bool isLoop);
  /// In seconds; infinite for a sound that repeats.
  float GetRemainingLength() const { return isOneShotPlay_ ? playLength_ : std::numeric_limits<float>::infinity(); }

  void Stop() override;
  void PlayStop() override;
  void Update() override;

 private:
  float playLength_ = 0;
  int controlNumber_ = 0;
  bool isEndSend_ = true;
};

}  // namespace Kas
