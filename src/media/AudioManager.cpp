#include "media/AudioManager.h"

#include <algorithm>
#include <tuple>

#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "core/FrameHooks.h"
#include "core/Requests.h"
#include "engine/Log.h"
#include "engine/audio/AudioDevice.h"
#include "media/MediaNames.h"
#include "protocol/Handlers.h"

namespace Kas {

REGISTER(AudioManager);

namespace {

using Info = Game::AudioInfo;

AudioManager& Get() { return *AudioManager::Instance; }

/// A popup and the screen that opened it may both play the same sound for one press. It is heard once.
void PlayScreenSound(int bank, int index) {
  static std::tuple<int64_t, int, int> last;
  std::tuple now{Time::Frame, bank, index};
  if (AudioManager::HasInstance() && std::exchange(last, now) != now)
    Get().Play(Info::FileType::Se, Info::Mode::ModeExecPlay, 0, bank, index);
}

const bool isHooked =
    Handlers::On<Info>(
        [](auto& info) { Get().Play(info.Type, info.Mode, info.IdxNo, info.PlayNo, info.PlayNo2, info.Loop); }) &&
    Handlers::On<Game::AudioSeBankInfo>([](auto& info) { Get().SeSet(info.PlayNo1, info.PlayNo2); }) &&
    Handlers::On<Game::AudioMixerInfo>([](auto& info) { Get().SetMixer(info.Pitch, info.Volume); }) &&
    FrameHooks::PlaySound.Set(PlayScreenSound);

}  // namespace

void AudioManager::Start() {
  if (!Mixer->GetVolume("MasterVolume")) Log::Error("cant get Mixer - {} !!", "MasterVolume");
  for (size_t i = 0; i < AudioBgmList.size(); ++i)
    AudioBgmList[i]->SetChannel(int(i), Mixer, i == 0 ? Bgm0MixerGroup : Bgm1MixerGroup);
  constexpr float release = 0.3f;
  for (auto& channel : AudioBgmList) channel->GetSource().Release = release;
  for (auto& channel : AudioVideoList) channel->GetSource().Release = release;
  UpdateBaseVolume();
}

/// Silences the game while it is in the background.
void AudioManager::ApplicationPaused(bool isPaused) { AudioDevice::Pause(isPaused); }

// ---- the core's requests

void AudioManager::Play(FileType type, Mode mode, int controlNumber, int clipNo, int index, bool isLoop) {
  auto forEach = [](auto& channels, auto call) {
    for (auto& channel : channels) call(*channel);
  };
  auto forEachOfType = [&](auto call) {
    if (type == FileType::Bgm) forEach(AudioBgmList, call);
    else if (type == FileType::Voice) forEach(AudioVoiceList, call);
    else if (type == FileType::Se) forEach(AudioSeList, call);
  };
  switch (mode) {
    case Mode::ModeExecPlay:
      if (type == FileType::Bgm) PlayBgm(clipNo, isLoop);
      else if (type == FileType::Voice) PlayVoice(clipNo, controlNumber);
      else if (type == FileType::Se) PlaySe(clipNo, index, controlNumber, isLoop);
      return;
    case Mode::ModeExecStop:
      return forEachOfType([&](AudioType& channel) {
        if (type != FileType::Voice) channel.Stop();
        else if (clipNo == -1 || channel.ClipNo == clipNo) channel.ForceStop();
      });
    case Mode::ModeExecFadeOut:
      if (type == FileType::Bgm) forEach(AudioBgmList, [](AudioTypeBgm& channel) { channel.FadeOut(1); });
      return;
    case Mode::ModeExecPause:
      return forEachOfType([](AudioType& channel) { channel.Pause(true); });
    case Mode::ModeExecPauseEnd:
      return forEachOfType([](AudioType& channel) { channel.Pause(false); });
    default:
      return;
  }
}

void AudioManager::ForgetCore() {
  for (auto& channel : AudioBgmList) channel->Stop();
  isPlayingOld_ = false;
  StopVoice();
  for (auto& channel : AudioVoiceList)  // off and on again: this ends the tasks that still wait to report an end
    for (bool isOn : {false, true}) channel->SetEnabled(isOn);
  for (auto& channel : AudioSeList) {
    channel->PlayStop();
    if (channel->IsPause() || channel->GetSource().IsLoop) channel->Stop();
  }
  SetMixer(0, {1, 1, 1, 1});
}

/// The current piece fades out while the new one begins. An older one that is still fading is cut off.
void AudioManager::PlayBgm(int clipNo, bool isLoop) {
  auto &first = *AudioBgmList.at(0), &second = *AudioBgmList.at(1);
  bool isFirstHeard = first.IsRealPlay() && (!first.IsFadeOut() || !second.IsRealPlay());
  auto& free = isFirstHeard ? second : first;
  auto& current = isFirstHeard ? first : second;
  if (ShowDebugInfoBgm && free.IsRealPlay()) Log::Info("[AudioInfo] [BGM] No Channel");
  bool isSame = current.IsRealPlay() && current.ClipNo == clipNo;
  if (isSame && !current.IsFadeOut()) return;
  free.Stop();
  if (isSame || current.IsPause()) current.Stop();  // a paused piece can't fade, and would resume beside the new one
  else current.FadeOut(1);
  if (ShowDebugInfoBgm)
    Log::Info("[AudioInfo] [BGM][{}] clip:{} volume:{} loop:{}", int(isFirstHeard), clipNo, 1, isLoop);
  free.LoadPlay(clipNo, 1, isLoop);
}

void AudioManager::PlayVoice(int clipNo, int controlNumber) {
  AudioVoiceList.at(voiceChannelIndex_)->ForceStop();
  voiceChannelIndex_ = (voiceChannelIndex_ + 1) % AudioVoiceList.size();
  if (ShowDebugInfoVoice) Log::Info("[AudioInfo] [Voice][{}] clip:{} volume:{}", voiceChannelIndex_, clipNo, 1);
  AudioVoiceList[voiceChannelIndex_]->LoadPlay(clipNo, controlNumber, 1);
}

void AudioManager::PlaySe(int bank, int index, int controlNumber, bool isLoop) {
  if (ShowDebugInfoSe) {
    Log::Info("[AudioInfo] [SE][{}] playNo:{} playNo2:{} volume:{} loop:{}", controlNumber, bank, index, 1, isLoop);
    WarnAboutDuplicates(bank, index);
  }
  auto channel = TakeSeChannel(bank, index);
  if (!channel) return;
  channel->SetVolume(1);
  channel->Play(controlNumber, isLoop);
}

/// Warns about sounds that are played twice in one frame, since they are then twice as loud.
void AudioManager::WarnAboutDuplicates(int bank, int index) {
  if (std::exchange(watchedFrame_, Time::Frame) != Time::Frame) playedInFrame_.clear();
  if (!playedInFrame_.emplace(bank, index).second)
    Log::Warning("[AudioInfo] [SE] twice in a frame: playNo:{} playNo2:{}", bank, index);
}

Ref<AudioTypeSe> AudioManager::TakeSeChannel(int bank, int index) {
  for (auto& channel : AudioSeList) {
    bool hasSameSound = SeSingleChannel && channel->PlayNo == bank && channel->PlayNo2 == index;
    if (hasSameSound) channel->Stop();
    else if (channel->IsRealPlay() || channel->IsPause()) continue;
    channel->Load(bank, index, FindSe(bank, index));
    return channel;
  }
  if (!SePlayRemainingShortChannel || AudioSeList.empty()) return None;
  auto next = *std::min_element(AudioSeList.begin(), AudioSeList.end(),
                                [](auto& a, auto& b) { return a->GetRemainingLength() < b->GetRemainingLength(); });
  next->Stop();
  next->Load(bank, index, FindSe(bank, index));
  return next;
}

// ---- banks of sound effects

Asset<AudioClip> AudioManager::FindSe(int bank, int index) const {
  auto found = seClips_.find(bank);
  if (found == seClips_.end() || index < 0 || size_t(index) >= found->second.Clips.size()) return None;
  return found->second.Clips[size_t(index)];
}

void AudioManager::SeSet(int bank, int variant) {
  if (variant == -1) {
    if (ShowDebugInfoSe) Log::Info("[AudioManager][SeSet] noset (no1:{} no2:{})", bank, variant);
    return;
  }
  auto name = MediaNames::GetSounds(AppUtil::GetTitleDir(), bank, variant);
  if (ShowDebugInfoSe) Log::Info("[AudioManager][SeSet] bundleName:{}", name);
  seClips_[bank] = {name, {}, {}};
  auto loaded = ResourceCache::LoadBundle(name).Then([=, self = Ref(*this)](const ResourceCache::Entry& entry) {
    if (!self || self->seClips_[bank].Name != name) return;  // the core has requested another one by now
    Bank loadedBank{name, ResourceReference(entry), {}};
    for (auto& asset : entry->LoadAllAssets()) {
      auto overrideClip = AudioType::FindOverrideClip(asset.GetName());
      loadedBank.Clips.push_back(overrideClip ? overrideClip : asset.As<AudioClip>());
    }
    self->seClips_[bank] = std::move(loadedBank);
  });
  loaded.Catch([=](const std::exception& error) {
    Log::Error("[SeSet] load abort 1:{} 2:{} bundleName:{} {}", bank, variant, name, error.what());
  });
}

// ---- volumes

/// With fewer than four volumes, only the pitch changes.
void AudioManager::SetMixer(float pitch, const std::vector<float>& volumes) {
  pitch_ = pitch > 0 ? SpeedFast : pitch < 0 ? SpeedSlow : 1;
  if (volumes.size() < 4) return;
  if (ShowDebugInfoMixer)
    Log::Info("[SetMixer] pitch:{} volume master:{} bgm:{} voice:{} se:{}", pitch, volumes[0], volumes[1], volumes[2],
              volumes[3]);
  bgmMulVolume2_ = videoMulVolume2_ = volumes[1];
  voiceMulVolume2_ = volumes[2];
  seMulVolume2_ = volumes[3];
  UpdateBaseVolume();
}

void AudioManager::UpdateBaseVolume() {
  auto setVolume = [](auto& channels, float volume) {
    for (auto& channel : channels) channel->BaseVolume = volume;
  };
  float languageVolume = AudioTypeVoice::IsEnglish() ? VoiceMulVolumeEN : VoiceMulVolumeJP;
  setVolume(AudioBgmList, BgmMulVolume * bgmMulVolume2_ * speechMulVolume_);
  setVolume(AudioVoiceList, VoiceMulVolume * languageVolume * voiceMulVolume2_);
  setVolume(AudioSeList, SeMulVolume * seMulVolume2_);
  setVolume(AudioVideoList, VideoMulVolume * videoMulVolume2_);
}

/// Music is half as loud while somebody speaks. It comes back slowly, and only once a talk seems to be over, so that it
/// doesn't pump from line to line.
void AudioManager::DuckMusic() {
  constexpr float duckedVolume = 0.5f, fallPerSecond = 3, risePerSecond = 0.5f, holdSeconds = 4;
  if (IsVoicePlaying() && voiceMulVolume2_ > 0) speechEndsAt_ = Time::Game + holdSeconds;
  float target = Time::Game < speechEndsAt_ ? duckedVolume : 1, step = float(Time::Step);
  if (target == speechMulVolume_) return;
  speechMulVolume_ += std::clamp(target - speechMulVolume_, -fallPerSecond * step, risePerSecond * step);
  UpdateBaseVolume();
}

// ---- what plays

void AudioManager::PauseBgm(bool isPaused) {
  for (auto& channel : AudioBgmList) channel->Pause(isPaused);
}

bool AudioManager::IsVoicePlaying() const {
  return std::any_of(AudioVoiceList.begin(), AudioVoiceList.end(), [](auto& channel) { return channel->IsRealPlay(); });
}

Ref<AudioSource> AudioManager::GetProcessorTargetSource() const {
  for (auto& channel : AudioBgmList)
    if (channel->IsRealPlay()) return channel->GetSource();
  return None;
}

void AudioManager::Update() {
  for (auto& channel : AudioVoiceList) channel->SetPitch(pitch_);
  DuckMusic();
  bool isPlaying = bool(GetProcessorTargetSource());
  if (isPlaying == std::exchange(isPlayingOld_, isPlaying)) return;
  WriteMessage(Game::UpdateAudioBgmPlayInfo{.IsPlaying = isPlaying});
}

}  // namespace Kas
