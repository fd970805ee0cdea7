#include "media/AudioTypeBgm.h"

#include <fmt/format.h>

#include <algorithm>

#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "engine/Log.h"
#include "media/MediaNames.h"

namespace Kas {

REGISTER(AudioTypeBgm);

void AudioTypeBgm::SetChannel(int channel, Ref<AudioMixerGroup> mixer, Ref<AudioMixerGroup> output) {
  mixer_ = mixer;
  volumeName_ = fmt::format("Bgm{}Volume", channel);
  source_->Output = output;
}

void AudioTypeBgm::LoadPlay(int clipNo, float volume, bool isLoop) {
  source_->Stop();
  ForceEndFadeOut();
  SetVolume(volume);
  loopFlag_ = isLoop;
  int request = BeginLoad();
  resource_.Dispose();
  auto name = MediaNames::GetMusic(AppUtil::GetTitleDir(), clipNo);
  auto loaded = ResourceCache::LoadBundle(name).Then([=, self = Ref(*this)](const ResourceCache::Entry& entry) {
    if (!self || self->request_ != request) return;
    auto& assets = entry->LoadAllAssets();
    auto clip = assets.empty() ? Asset<AudioClip>() : FindOverrideClip(assets[0].GetName());
    if (!clip && !assets.empty()) clip = assets[0].As<AudioClip>();
    if (!clip) throw std::runtime_error(name + " holds no music");
    self->resource_ = RcObject<AudioClip>(entry, clip);
    self->ClipNo = clipNo;
    self->source_->SetClip(clip);
    self->isClipLoaded_ = true;
  });
  loaded.Catch([=, self = Ref(*this)](const std::exception& error) {
    Log::Error("{}", error.what());
    if (self && self->request_ == request) self->Stop();
  });
}

void AudioTypeBgm::PlayStart() {
  source_->IsLoop = loopFlag_;
  source_->Play();
}

void AudioTypeBgm::Stop() {
  AudioType::Stop();
  loopFlag_ = false;
}

void AudioTypeBgm::FadeOut(float seconds) {
  if (!isPlay_ || isPause_) return;
  if (!IsRealPlay()) return Stop();  // still loading: it would start only to fade out
  constexpr float shortest = 0.1f;
  isFadeOuting_ = true;
  fadeCompleteTime_ = std::max(seconds, shortest);
  fadeStartVolume_ = volume_;
  fadeNowTime_ = 0;
}

void AudioTypeBgm::ForceEndFadeOut() {
  isFadeOuting_ = false;
  volume_ = targetVolume_;
}

void AudioTypeBgm::Update() {
  if (!isFadeOuting_) return;
  fadeNowTime_ += float(Time::Step);
  volume_ = fadeStartVolume_ * (1 - std::min(fadeNowTime_ / fadeCompleteTime_, 1.0f));
  if (fadeNowTime_ < fadeCompleteTime_) return;
  ForceStop();
  isFadeOuting_ = false;
}

void AudioTypeBgm::UpdateVolume() {
  if (mixer_) mixer_->SetVolume(volumeName_, VolumeValueToDecibel(BaseVolume * volume_));
}

}  // namespace Kas
