#include "media/AudioTypeSe.h"

namespace Kas {

REGISTER(AudioTypeSe);

void AudioTypeSe::Load(int bank, int index, const Asset<AudioClip>& clip) {
  PlayNo = bank;
  PlayNo2 = index;
  source_->SetClip(clip);
  isClipLoaded_ = bool(clip);
}

void AudioTypeSe::Play(bool isLoop) {
  isPlay_ = true;
  isPause_ = false;
  if (!isClipLoaded_) return;
  playLength_ = float(source_->GetClip()->GetLength());
  UpdateVolume();
  source_->IsLoop = isLoop;
  source_->Play();
}

void AudioTypeSe::Update() {
  if (isPlay_ && playLength_ > 0) playLength_ -= float(Time::Step);
}

}  // namespace Kas
