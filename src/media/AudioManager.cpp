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

/// A popup and the screen that asked both answer the player. One sound is enough.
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

/// Nothing is heard of a game in the background.
void AudioManager::ApplicationPaused(bool isPaused) { AudioDevice::Pause(isPaused); }

// ---- what the core wants

void AudioManager::Play(FileType type, Mode mode, int controlNumber, int clipNo, int index, bool isLoop) {
  auto forEach = [](auto& channels, auto call) {
    for (auto& channel : channels) call(*channel);
  };
  auto forAll = [&](auto call) {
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
      return forAll([&](AudioType& channel) {
        if (type != FileType::Voice) channel.Stop();
        else if (clipNo == -1 || channel.ClipNo == clipNo) channel.ForceStop();
      });
    case Mode::ModeExecFadeOut:
      if (type == FileType::Bgm) forEach(AudioBgmList, [](AudioTypeBgm& channel) { channel.FadeOut(1); });
      return;
    case Mode::ModeExecPause:
      return forAll([](AudioType& channel) { channel.Pause(true); });
    case Mode::ModeExecPauseEnd:
      return forAll([](AudioType& channel) { channel.Pause(false); });
    default:
      return;
  }
}

void AudioManager::ForgetCore() {
  for (auto& channel : AudioBgmList) channel->Stop();
  isPlayingOld_ = false;
  StopVoice();
  for (auto& channel : AudioVoiceList)  // off and on: those that wait to tell of an end are gone
    for (bool isOn : {false, true}) channel->SetEnabled(isOn);
  for (auto& channel : AudioSeList) {
    channel->PlayStop();
    if (channel->IsPause() || channel->GetSource().IsLoop) channel->Stop();
  }
  SetMixer(0, {1, 1, 1, 1});
}

/// What plays fades while the new piece begins beside it. One that fades already makes room at once.
void AudioManager::PlayBgm(int clipNo, bool isLoop) {
  auto &first = *AudioBgmList.at(0), &second = *AudioBgmList.at(1);
  bool isFirstHeard = first.IsRealPlay() && (!first.IsFadeOut() || !second.IsRealPlay());
  auto& free = isFirstHeard ? second : first;
  auto& other = isFirstHeard ? first : second;
  if (ShowDebugInfoBgm && free.IsRealPlay()) Log::Info("[AudioInfo] [BGM] No Channel");
  bool isSame = other.IsRealPlay() && other.ClipNo == clipNo;
  if (isSame && !other.IsFadeOut()) return;
  free.Stop();
  if (isSame || other.IsPause()) other.Stop();  // what is paused can't fade, and would come back beside the new piece
  else other.FadeOut(1);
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
    WatchForEchoes(bank, index);
  }
  auto channel = TakeSeChannel(bank, index);
  if (!channel) return;
  channel->SetVolume(1);
  channel->Play(controlNumber, isLoop);
}

/// Who plays a sound twice at once hears it twice as loud.
void AudioManager::WatchForEchoes(int bank, int index) {
  if (std::exchange(watchedFrame_, Time::Frame) != Time::Frame) playedInFrame_.clear();
  if (!playedInFrame_.emplace(bank, index).second)
    Log::Warning("[AudioInfo] [SE] twice in a frame: playNo:{} playNo2:{}", bank, index);
}

Ref<AudioTypeSe> AudioManager::TakeSeChannel(int bank, int index) {
  for (auto& channel : AudioSeList) {
    bool holdsIt = SeSingleChannel && channel->PlayNo == bank && channel->PlayNo2 == index;
    if (holdsIt) channel->Stop();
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
    if (!self || self->seClips_[bank].Name != name) return;  // the core wants another one by now
    Bank loadedBank{name, ResourceReference(entry), {}};
    for (auto& asset : entry->LoadAllAssets()) {
      auto own = AudioType::FindOwnClip(asset.GetName());
      loadedBank.Clips.push_back(own ? own : asset.As<AudioClip>());
    }
    self->seClips_[bank] = std::move(loadedBank);
  });
  loaded.Catch([=](const std::exception& error) {
    Log::Error("[SeSet] load abort 1:{} 2:{} bundleName:{} {}", bank, variant, name, error.what());
  });
}

// ---- volumes

/// Without all four volumes, they stay as they are.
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
  auto set = [](auto& channels, float volume) {
    for (auto& channel : channels) channel->BaseVolume = volume;
  };
  float language = AudioTypeVoice::IsEnglish() ? VoiceMulVolumeEN : VoiceMulVolumeJP;
  set(AudioBgmList, BgmMulVolume * bgmMulVolume2_ * speechMulVolume_);
  set(AudioVoiceList, VoiceMulVolume * language * voiceMulVolume2_);
  set(AudioSeList, SeMulVolume * seMulVolume2_);
  set(AudioVideoList, VideoMulVolume * videoMulVolume2_);
}

/// Music is half as loud while somebody speaks. It comes back slowly, and only once a talk seems to be over, so that it
/// doesn't pump from line to line.
void AudioManager::MakeRoomForSpeech() {
  constexpr float quiet = 0.5f, fallInSecond = 3, riseInSecond = 0.5f, patience = 4;
  if (IsVoicePlaying() && voiceMulVolume2_ > 0) speechEndsAt_ = Time::Game + patience;
  float wanted = Time::Game < speechEndsAt_ ? quiet : 1, step = float(Time::Step);
  if (wanted == speechMulVolume_) return;
  speechMulVolume_ += std::clamp(wanted - speechMulVolume_, -fallInSecond * step, riseInSecond * step);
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
  MakeRoomForSpeech();
  bool isPlaying = bool(GetProcessorTargetSource());
  if (isPlaying == std::exchange(isPlayingOld_, isPlaying)) return;
  WriteMessage(Game::UpdateAudioBgmPlayInfo{.IsPlaying = isPlaying});
}

}  // namespace Kas
