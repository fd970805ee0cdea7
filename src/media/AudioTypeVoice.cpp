#include "media/AudioTypeVoice.h"

#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "core/Preferences.h"
#include "core/Requests.h"
#include "engine/Log.h"
#include "media/AudioManager.h"
#include "media/MediaNames.h"

namespace Kas {

REGISTER(AudioTypeVoice);

void AudioTypeVoice::Created() {
  AudioType::Created();
  isOneShotPlay_ = true;
  LoadVoiceLanguage();
}

bool AudioTypeVoice::IsEnglish() {
  int chosenAtStart = GameSetting::VoiceLang != Master::LangType::Ja;
  return Preferences::GetInt("VoiceKind", chosenAtStart) > 0;
}

void AudioTypeVoice::LoadVoiceLanguage() { lang_ = IsEnglish() ? "us" : "jp"; }

void AudioTypeVoice::LoadPlay(int clipNo, int controlNumber, float volume) {
  SetVolume(volume);
  int request = BeginLoad();
  clip_.Dispose();
  ClipNo = clipNo;
  controlNumber_ = controlNumber;
  isEndSend_ = false;
  auto name = MediaNames::GetVoice(AppUtil::GetTitleDir(), lang_, clipNo);
  auto loaded = ResourceCache::Load<AudioClip>(name).Then([=, self = Ref(*this)](const RcObject<AudioClip>& clip) {
    if (!self || self->request_ != request) return;
    auto overrideClip = FindOverrideClip("voice/" + name.substr(name.rfind('/') + 1));
    self->clip_ = overrideClip ? RcObject<AudioClip>(overrideClip) : clip;
    self->source_->SetClip(self->clip_.GetValue());
    self->isClipLoaded_ = true;
  });
  loaded.Catch([=, self = Ref(*this)](const std::exception& error) {
    Log::Error("seset load abort bundleName:{} {}", name, error.what());
    if (self && self->request_ == request) self->ForceStop();
  });
}

/// The core waits for each voice that it requested, even if the voice was stopped or never found.
void AudioTypeVoice::PlayStop() {
  if (isEndSend_) return;
  isEndSend_ = true;
  isPlay_ = false;
  Run(DelayEndedPlay(controlNumber_, ClipNo));
}

Task AudioTypeVoice::DelayEndedPlay(int controlNumber, int clipNo) {
  co_await Seconds(AudioManager::SendPlayEndSec);
  WriteMessage(Game::UpdatePlayEndAudio{
      .Type = Game::UpdatePlayEndAudio::FileType::Voice, .IdxNo = controlNumber, .PlayNo = clipNo});
}

}  // namespace Kas
