#pragma once

#include <map>
#include <set>

#include "content/Resource.h"
#include "core/Singleton.h"
#include "media/AudioTypeBgm.h"
#include "media/AudioTypeSe.h"
#include "media/AudioTypeVoice.h"
#include "protocol/game/Media.h"

namespace Kas {

/// Plays the sounds that the core and the screens ask for, and reports to the core when they have ended.
class AudioManager : public MonoSingleton<AudioManager> {
 public:
  using FileType = Game::AudioInfo::FileType;
  using Mode = enum Game::AudioInfo::Mode;

  FIELD(Ref<AudioMixerGroup>, Mixer);
  FIELD(Ref<AudioMixerGroup>, Bgm0MixerGroup);
  FIELD(Ref<AudioMixerGroup>, Bgm1MixerGroup);
  FIELD(float, SpeedFast, 1.25f);  // pitch of the voices
  FIELD(float, SpeedSlow, 0.8f);
  FIELD(float, BgmMulVolume, 1);
  FIELD(float, SeMulVolume, 1);
  FIELD(float, VoiceMulVolume, 1);
  FIELD(float, VideoMulVolume, 1);
  FIELD(float, VoiceMulVolumeJP, 1);
  FIELD(float, VoiceMulVolumeEN, 1);
  FIELD(bool, SeSingleChannel, false);                  // playing a sound again restarts it on its channel
  FIELD(bool, SePlayRemainingShortChannel, false);      // reuses the channel that ends next if all are busy
  FIELD(std::vector<Ref<AudioTypeBgm>>, AudioBgmList);  // two: one fades out while the next piece begins
  FIELD(std::vector<Ref<AudioTypeVoice>>, AudioVoiceList);
  FIELD(std::vector<Ref<AudioTypeSe>>, AudioSeList);
  FIELD(std::vector<Ref<AudioType>>, AudioVideoList);
  SETTING(float, SendPlayEndSec, 0.5f);  // delay before a voice's end is reported to the core
  SETTING(bool, ShowDebugInfoBgm, false);
  SETTING(bool, ShowDebugInfoSe, false);
  SETTING(bool, ShowDebugInfoVoice, false);
  SETTING(bool, ShowDebugInfoMixer, false);

  /// For voices and music, clipNo is the clip; for sound effects, it is the bank, and index the sound in it.
  void Play(FileType type, Mode mode, int controlNumber, int clipNo, int index = 0, bool isLoop = false);
  void StopVoice() { Play(FileType::Voice, Mode::ModeExecStop, 0, -1); }
  /// Stops what a core left playing when it ended. Call this before the next one starts. Sound effects that don't
  /// repeat play on, since one of them may be the response to the player's last press.
  void ForgetCore();
  void PauseBgm(bool isPaused);
  void SeSet(int bank, int variant);
  void SetMixer(float pitch, const std::vector<float>& volumes);  // volumes: master, music, voices, effects

  bool IsVoicePlaying() const;
  /// Returns the source of the music that is playing, or none.
  Ref<AudioSource> GetProcessorTargetSource() const;
  AudioSource& GetVideoAudioSource() const { return AudioVideoList.at(0)->GetSource(); }
  void SetVideoVolume(float volume) { AudioVideoList.at(0)->SetVolume(volume); }

  void Start() override;
  void Update() override;
  void ApplicationPaused(bool isPaused) override;

 private:
  void PlayBgm(int clipNo, bool isLoop);
  void PlayVoice(int clipNo, int controlNumber);
  void PlaySe(int bank, int index, int controlNumber, bool isLoop);
  void WarnAboutDuplicates(int bank, int index);
  Ref<AudioTypeSe> TakeSeChannel(int bank, int index);
  Asset<AudioClip> FindSe(int bank, int index) const;
  void UpdateBaseVolume();
  void DuckMusic();

  struct Bank {
    std::string Name;
    ResourceReference Reference;
    std::vector<Asset<AudioClip>> Clips;
  };
  std::map<int, Bank> seClips_;
  size_t voiceChannelIndex_ = 0;
  bool isPlayingOld_ = false;
  float pitch_ = 1;
  float speechMulVolume_ = 1;  // factor for the music's volume; lower while somebody speaks
  double speechEndsAt_ = 0;
  int64_t watchedFrame_ = 0;
  std::set<std::pair<int, int>> playedInFrame_;
  float bgmMulVolume2_ = 1, seMulVolume2_ = 1, voiceMulVolume2_ = 1, videoMulVolume2_ = 1;
};

}  // namespace Kas
