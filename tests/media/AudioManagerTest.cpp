#include <cmath>

#include "core/FrameHooks.h"
#include "core/GameSetting.h"
#include "engine/audio/AudioDevice.h"
#include "media/AudioManager.h"
#include "media/AudioProcessor.h"
#include "tests/content/ContentTest.h"
#include "tests/media/Tone.h"

namespace Kas {
namespace {

/// Content with tones of known loudness; what goes to the speakers is kept.
class AudioManagerTest : public ContentTest {
 protected:
  using Info = Game::AudioInfo;

  AudioManagerTest() {
    AudioDevice::OnSamples = [this](std::span<const float> samples) { heard_.assign(samples.begin(), samples.end()); };
    for (int clip : {1, 2}) AddBundle("ka1/all/bgm/ka1_bgm_hca_0000" + std::to_string(clip), {{"m.wav", MakeTone(2)}});
    AddBundle("ka1/data/jp/voice/ka1_voice_hca.00007", {{"ka1_voice_hca.00007.wav", MakeTone(0.3)}});
    AddBundle("ka1/all/se/se0_000", {{"0.gap", ""}, {"tone.wav", MakeTone(0.2)}});
    Mount();
    Set(ResourceCache::LoadsWithinFrame, true);
    Open<AudioManager>("system/Audio");
    Wait(0.05);
    TakeRequests<Game::UpdateAudioBgmPlayInfo>();
  }
  ~AudioManagerTest() override {
    AudioDevice::OnSamples = {};
    Scene::Clear();
    Wait(1);  // or the next test would hear the music fade
  }

  void Wait(double seconds) {
    for (double end = Time::Game + seconds; Time::Game < end;) Scene::Step();
  }
  /// Lets the content load.
  void Load() {
    for (int i = 0; i < 20; i++) Scene::Step(0.001);
  }
  float GetLoudness() {
    Scene::Step();
    float loudest = 0;
    for (float sample : heard_) loudest = std::max(loudest, std::abs(sample));
    return loudest;
  }
  static void Play(Info::FileType type, enum Info::Mode mode, int clip = 0, int index = 0, bool isLoop = false) {
    AudioManager::Instance->Play(type, mode, 5, clip, index, isLoop);
  }

  std::vector<float> heard_;
};

TEST_F(AudioManagerTest, MusicCrossfadesAndReportsWhenItBeginsAndEnds) {
  auto &first = *AudioManager::Instance->AudioBgmList[0], &second = *AudioManager::Instance->AudioBgmList[1];
  Play(Info::FileType::Bgm, Info::Mode::ModeExecPlay, 1, 0, true);
  Load();
  Wait(0.1);
  float fullLoudness = GetLoudness();
  EXPECT_GT(fullLoudness, 0.2f);
  Wait(3);
  EXPECT_TRUE(first.IsRealPlay());  // it loops
  Play(Info::FileType::Bgm, Info::Mode::ModeExecPlay, 1, 0, true);
  EXPECT_FALSE(first.IsFadeOut());  // the same music continues

  Play(Info::FileType::Bgm, Info::Mode::ModeExecPlay, 2, 0, true);
  Load();
  Wait(0.1);
  EXPECT_TRUE(first.IsRealPlay() && second.IsRealPlay());
  Wait(1.1);
  EXPECT_FALSE(first.IsRealPlay());
  EXPECT_NEAR(GetLoudness(), fullLoudness, 0.03f);
  AudioManager::Instance->SetMixer(0, {1, 0.5f, 1, 1});
  Wait(0.1);
  EXPECT_NEAR(GetLoudness(), fullLoudness / 2, 0.03f);

  Play(Info::FileType::Bgm, Info::Mode::ModeExecPause);
  Wait(0.1);
  EXPECT_LT(GetLoudness(), 0.01f);
  Play(Info::FileType::Bgm, Info::Mode::ModeExecPauseEnd);
  Play(Info::FileType::Bgm, Info::Mode::ModeExecFadeOut);
  Wait(1.2);
  EXPECT_LT(GetLoudness(), 0.01f);

  std::string states;
  for (auto& report : TakeRequests<Game::UpdateAudioBgmPlayInfo>()) states += report.IsPlaying ? '+' : '-';
  EXPECT_EQ(states, "+-+-");
}

/// The pieces follow one another faster than they fade.
TEST_F(AudioManagerTest, OnlyTheLastMusicContinues) {
  auto &first = *AudioManager::Instance->AudioBgmList[0], &second = *AudioManager::Instance->AudioBgmList[1];
  for (int clip : {1, 2, 1}) {
    Play(Info::FileType::Bgm, Info::Mode::ModeExecPlay, clip, 0, true);
    Load();
    Wait(0.2);
    EXPECT_TRUE(first.IsRealPlay());
  }
  Wait(1);
  EXPECT_TRUE(first.IsRealPlay() && first.ClipNo == 1);
  EXPECT_FALSE(second.IsRealPlay());

  Play(Info::FileType::Bgm, Info::Mode::ModeExecPause);
  Play(Info::FileType::Bgm, Info::Mode::ModeExecFadeOut);  // a paused piece doesn't fade
  Wait(1.1);
  Play(Info::FileType::Bgm, Info::Mode::ModeExecPauseEnd);
  EXPECT_TRUE(first.IsRealPlay());

  Play(Info::FileType::Bgm, Info::Mode::ModeExecPlay, 2, 0, true);
  Load();
  Wait(1.1);
  EXPECT_TRUE(second.IsRealPlay() && !first.IsRealPlay());
  Play(Info::FileType::Bgm, Info::Mode::ModeExecPause);
  Play(Info::FileType::Bgm, Info::Mode::ModeExecPlay, 1, 0, true);
  Load();
  Play(Info::FileType::Bgm, Info::Mode::ModeExecPauseEnd);
  Wait(0.2);
  EXPECT_TRUE(first.IsRealPlay());
  EXPECT_FALSE(second.IsRealPlay());  // the paused piece doesn't resume next to it
}

/// On a slow disk, music may be loaded only when it is no longer wanted.
TEST_F(AudioManagerTest, MusicStoppedWhileItLoadsIsNeverHeard) {
  Play(Info::FileType::Bgm, Info::Mode::ModeExecPlay, 1, 0, true);
  Play(Info::FileType::Bgm, Info::Mode::ModeExecFadeOut);
  float loudest = 0;
  for (double end = Time::Game + 1; Time::Game < end;) loudest = std::max(loudest, GetLoudness());
  EXPECT_LT(loudest, 0.01f);
}

TEST_F(AudioManagerTest, EachVoiceThatTheCoreAskedForEnds) {
  auto countEnds = [&] { return TakeRequests<Game::UpdatePlayEndAudio>().size(); };
  Play(Info::FileType::Voice, Info::Mode::ModeExecPlay, 7);
  Load();
  Wait(0.1);
  EXPECT_TRUE(AudioManager::Instance->IsVoicePlaying());
  Play(Info::FileType::Voice, Info::Mode::ModeExecPause);
  Wait(1);
  EXPECT_EQ(countEnds(), 0u);  // a paused sound hasn't ended
  Play(Info::FileType::Voice, Info::Mode::ModeExecPauseEnd);
  Wait(0.6);
  EXPECT_EQ(countEnds(), 0u);
  Wait(0.4);
  EXPECT_EQ(countEnds(), 1u);

  Play(Info::FileType::Voice, Info::Mode::ModeExecPlay, 7);
  AudioManager::Instance->StopVoice();  // while it loads
  Load();
  Wait(0.6);
  EXPECT_FALSE(AudioManager::Instance->IsVoicePlaying());
  EXPECT_EQ(countEnds(), 1u);

  Play(Info::FileType::Voice, Info::Mode::ModeExecPlay, 7);
  AudioManager::Instance->ForgetCore();
  Wait(0.6);
  EXPECT_EQ(countEnds(), 0u) << "the next core isn't notified that the previous core's voice has ended";
}

TEST_F(AudioManagerTest, EffectsComeFromTheirBank) {
  auto play = [](int index) { Play(Info::FileType::Se, Info::Mode::ModeExecPlay, 0, index); };
  play(1);
  Wait(0.05);
  EXPECT_LT(GetLoudness(), 0.01f);  // there is no bank yet
  AudioManager::Instance->SeSet(0, 0);
  Load();
  play(0);
  Wait(0.05);
  EXPECT_LT(GetLoudness(), 0.01f);
  play(1);
  Wait(0.05);
  EXPECT_GT(GetLoudness(), 0.2f);
  EXPECT_EQ(TakeRequests<Game::UpdatePlayEndAudio>().size(), 2u);  // for the missing sounds
  Wait(0.3);
  EXPECT_LT(GetLoudness(), 0.01f);
  auto ends = TakeRequests<Game::UpdatePlayEndAudio>();
  ASSERT_EQ(ends.size(), 1u);
  EXPECT_EQ(ends[0].IdxNo, 5);

  for (int i = 0; i < 2; i++) FrameHooks::PlaySound(0, 1);  // as a popup does, and the screen behind it
  Wait(0.3);
  EXPECT_EQ(TakeRequests<Game::UpdatePlayEndAudio>().size(), 1u);
}

/// In this way, developers can try sounds that they are working on.
TEST_F(AudioManagerTest, SoundsInAFolderTakeThePlaceOfThoseInBundles) {
  auto file = std::filesystem::path(testing::TempDir()) / fmt::format("own-{}.wav", getpid());
  ReplaceFile(file, MakeTone(5));
  FileRange range{file, 0, std::filesystem::file_size(file)};
  Kas::Files::ScopedFile music("sounds/ka1/m.wav", range), effect("sounds/ka1/tone.wav", range),
      voice("sounds/ka1/voice/ka1_voice_hca.00007.wav", range);
  auto& manager = *AudioManager::Instance;
  manager.SeSet(0, 0);
  Load();
  Play(Info::FileType::Se, Info::Mode::ModeExecPlay, 0, 1);
  Play(Info::FileType::Bgm, Info::Mode::ModeExecPlay, 1);
  Play(Info::FileType::Voice, Info::Mode::ModeExecPlay, 7);
  Load();
  Wait(0.1);
  for (Ref<AudioType> channel : {Ref<AudioType>(*manager.AudioSeList[0]), Ref<AudioType>(*manager.AudioBgmList[0]),
                                 Ref<AudioType>(*manager.AudioVoiceList[1])}) {
    ASSERT_TRUE(channel->IsRealPlay());
    EXPECT_EQ(channel->GetSource().GetClip()->GetLength(), 5);
  }
  std::filesystem::remove(file);
}

TEST_F(AudioManagerTest, ASoundThatRepeatsOutlastsAllOthers) {
  auto& channels = AudioManager::Instance->AudioSeList;
  AudioManager::Instance->SeSet(0, 0);
  Load();
  Play(Info::FileType::Se, Info::Mode::ModeExecPlay, 0, 1, true);
  Wait(0.5);  // longer than it lasts
  for (size_t i = 0; i < channels.size(); ++i) Play(Info::FileType::Se, Info::Mode::ModeExecPlay, 0, 1);
  EXPECT_EQ(TakeRequests<Game::UpdatePlayEndAudio>().size(), 1u);  // the first of the short sounds made room
  Wait(0.5);
  EXPECT_TRUE(channels[0]->IsRealPlay());
}

TEST_F(AudioManagerTest, SpeechLowersTheMusic) {
  Play(Info::FileType::Bgm, Info::Mode::ModeExecPlay, 1, 0, true);
  Load();
  Wait(0.1);
  float fullLoudness = GetLoudness();
  AudioManager::Instance->SetMixer(0, {1, 1, 0.001f, 1});  // the voice itself isn't measured
  for (int i = 0; i < 2; i++) {
    Play(Info::FileType::Voice, Info::Mode::ModeExecPlay, 7);
    Load();
    Wait(0.28);
  }
  EXPECT_NEAR(GetLoudness(), fullLoudness / 2, 0.03f);
  Wait(3);  // about as long as it takes to read the line
  EXPECT_NEAR(GetLoudness(), fullLoudness / 2, 0.03f);
  Wait(2.3);
  EXPECT_NEAR(GetLoudness(), fullLoudness, 0.03f);
}

/// The music is a tone of 1,500 Hz.
TEST_F(AudioManagerTest, TheCoreGetsTheLevelsOfTheMusicsFrequencyBands) {
  using Levels = Game::UpdateAudioBgmVisualizerInfo;
  Wait(0.1);
  EXPECT_TRUE(TakeRequests<Levels>().empty());
  EXPECT_EQ(AudioProcessor::FreqToIndexKa1(344, 22050), 8);
  EXPECT_EQ(AudioProcessor::FreqToIndexKa1(689, 22050), 16);
  for (bool isKa1 : {true, false}) {
    Set(GameSetting::IsKa1, true);
    Play(Info::FileType::Bgm, Info::Mode::ModeExecPlay, 1, 0, true);
    Load();
    Set(GameSetting::IsKa1, isKa1);
    Wait(0.5);
    auto levels = TakeRequests<Levels>().back();
    if (isKa1) {
      EXPECT_GT(levels.Level4, levels.Level0 + 1);  // this title reads the spectrum at twice the pitch
      EXPECT_EQ(levels.Level5, 0);
    } else {
      EXPECT_NEAR(levels.Level5, 2500, 400);  // 1,000 to 2,000 Hz, at half the loudness
      EXPECT_LT(levels.Level0, 100);
    }
  }
}

}  // namespace
}  // namespace Kas
