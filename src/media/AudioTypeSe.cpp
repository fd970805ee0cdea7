#include "media/AudioTypeSe.h"

#include "core/Requests.h"
#include "protocol/game/Media.h"

namespace Kas {

REGISTER(AudioTypeSe);

void AudioTypeSe::Load(int bank, int index, const Asset<AudioClip>& clip) {
  PlayNo = bank;
  PlayNo2 = index;
  source_->SetClip(clip);
  isClipLoaded_ = bool(clip);
}

void AudioTypeSe::Play(int controlNumber, bool isLoop) {
  PlayStop();  // reports a sound that has ended since the last fixed step
  controlNumber_ = controlNumber;
  isPlay_ = true;
  isPause_ = isEndSend_ = false;
  isOneShotPlay_ = !isLoop;
  playState_ = PlayState::Play;  // without waiting for a fixed step, since it may answer a touch
  UpdateVolume();
  source_->IsLoop = isLoop;
  source_->Play();
  playLength_ = isClipLoaded_ ? float(source_->GetClip()->GetLength()) : 0;
}

void AudioTypeSe::Stop() {
  PlayStop();
  AudioType::Stop();
}

void AudioTypeSe::PlayStop() {
  if (std::exchange(isEndSend_, true)) return;
  isPlay_ = false;
  playLength_ = 0;
  WriteMessage(Game::UpdatePlayEndAudio{.Type = Game::UpdatePlayEndAudio::FileType::Se, .IdxNo = controlNumber_});
}

void AudioTypeSe::Update() {
  if (isPlay_ && !isPause_ && playLength_ > 0) playLength_ -= float(Time::Step);
}

}  // namespace Kas
