#pragma once

#include "media/AudioType.h"

namespace Kas {

/// Plays a sound effect out of a bank.
class AudioTypeSe : public AudioType {
 public:
  int PlayNo = std::numeric_limits<int>::min(), PlayNo2 = std::numeric_limits<int>::min();

  void Load(int bank, int index, const Asset<AudioClip>& clip);  // or none
  void Play(bool isLoop);
  float GetRemainingLength() const { return playLength_; }

  void Update() override;

 private:
  float playLength_ = 0;
};

}  // namespace Kas
