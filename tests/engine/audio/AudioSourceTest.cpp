#include <unistd.h>

#include <cmath>
#include <fstream>
#include <random>

#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioSource.h"
#include "tests/SceneTest.h"

namespace Kas {
namespace {

constexpr int rate = 44100;

/// Plays sounds, and records what is heard. Short sounds are decoded beforehand, long sounds while they play.
class AudioSourceTest : public SceneTest {
 protected:
  AudioSourceTest() {
    AudioDevice::OnSamples = [this](std::span<const float> samples) {
      heard_.insert(heard_.end(), samples.begin(), samples.end());
    };
  }
  ~AudioSourceTest() override { AudioDevice::OnSamples = {}; }

  static std::vector<int16_t> MakeNoise(double seconds) {
    std::minstd_rand random;
    std::vector<int16_t> samples(size_t(seconds * rate) * 2);
    for (auto& sample : samples) sample = int16_t(random() % 20000 - 10000);
    return samples;
  }

  static AudioClip MakeWaveClip(const std::vector<int16_t>& samples) {
    auto size = uint32_t(samples.size() * 2);
    const uint32_t words[] = {0x46464952, size + 36, 0x45564157,   0x20746D66, 16,  2 << 16 | 1,
                              rate,       rate * 4,  16 << 16 | 4, 0x61746164, size};
    auto file = std::filesystem::temp_directory_path() / fmt::format("kas-sound-{}.wav", getpid());
    std::ofstream stream(file, std::ios::binary);
    stream.write(reinterpret_cast<const char*>(words), sizeof words);
    stream.write(reinterpret_cast<const char*>(samples.data()), size).flush();
    AudioClip clip(FileRange{file, 0, std::filesystem::file_size(file)});
    std::filesystem::remove(file);
    return clip;
  }

  std::vector<float> Play(AudioClip clip, bool isLoop, int from, double seconds) {
    auto& source = Scene::GetRoot().AddChild("Source").Add<AudioSource>();
    source.IsLoop = isLoop;
    source.Pitch = 1.1f;
    source.SetClip(Asset<AudioClip>(std::make_shared<const AudioClip>(std::move(clip))));
    source.Play();
    source.SetPosition(from);
    EXPECT_EQ(source.GetPosition(), from);
    heard_.clear();
    AudioDevice::Advance(seconds);
    position_ = source.GetPosition();
    isPlaying_ = source.IsPlaying();
    source.GetObject().Destroy();
    for (int i = 0; i < 4; ++i) Scene::Step();  // until it has faded out
    return std::exchange(heard_, {});
  }

  std::vector<float> heard_;
  int position_ = 0;
  bool isPlaying_ = false;
};

TEST_F(AudioSourceTest, ALongSoundIsHeardLikeAShortOne) {
  auto noise = MakeNoise(10.5);
  constexpr int from = 9 * rate, count = 21 * rate / 2;
  for (bool isLoop : {true, false}) {
    auto expected = Play(AudioClip(noise, 2, rate), isLoop, from, 3);
    EXPECT_TRUE(Play(MakeWaveClip(noise), isLoop, from, 3) == expected);
    EXPECT_EQ(isPlaying_, isLoop);
    EXPECT_NEAR(position_, isLoop ? from + 3 * 1.1 * rate - count : 0, 50);
  }
}

/// Mono sounds, too, are played at full volume on both sides, although the device would place them in space.
TEST_F(AudioSourceTest, ASoundIsAsLoudAsItWasRecorded) {
  for (int channels : {1, 2}) {
    std::vector<int16_t> samples(size_t(rate * channels));
    for (size_t i = 0; i < samples.size(); ++i)
      samples[i] = int16_t(8192 * std::sin(double(i / size_t(channels)) * 0.1));
    auto heard = Play(AudioClip(samples, channels, rate), false, 0, 0.5);
    for (size_t side : {0, 1}) {
      float peak = 0;
      for (size_t i = side; i < heard.size(); i += 2) peak = std::max(peak, heard[i]);
      EXPECT_NEAR(peak, 0.25, 0.005) << channels;
    }
  }
}

/// A jump in the middle of a tone would be heard as a click.
TEST_F(AudioSourceTest, NothingClicksWhenALoopBeginsStopsPausesOrContinues) {
  std::vector<int16_t> samples(size_t(rate) * 2);
  constexpr double step = 0.02, loudness = 0.5;
  for (size_t i = 0; i < samples.size(); ++i) samples[i] = int16_t(32768 * loudness * std::cos(double(i) * step));
  auto& source = Scene::GetRoot().AddChild("Source").Add<AudioSource>();
  source.IsLoop = true;
  source.SetClip(Asset<AudioClip>(std::make_shared<const AudioClip>(samples, 1, rate)));
  auto wait = [] {
    for (int i = 0; i < 7; ++i) Scene::Step();
  };
  source.Play();
  wait();
  source.Pause();
  EXPECT_FALSE(source.IsPlaying());
  wait();
  int position = source.GetPosition();
  wait();
  EXPECT_EQ(source.GetPosition(), position);
  source.Resume();
  wait();
  source.Stop();
  wait();
  EXPECT_EQ(heard_.back(), 0);
  float jump = 0;
  for (size_t i = 2; i < heard_.size(); i += 2) jump = std::max(jump, std::abs(heard_[i] - heard_[i - 2]));
  EXPECT_LT(jump, loudness * step * 1.2);
}

/// The speakers may be unplugged, and others connected.
TEST_F(AudioSourceTest, SoundsContinueOnAnotherDevice) {
  auto noise = MakeNoise(1);
  auto make = [&](const char* name) -> AudioSource& {
    auto& source = Scene::GetRoot().AddChild(name).Add<AudioSource>();
    source.SetClip(Asset<AudioClip>(std::make_shared<const AudioClip>(noise, 2, rate)));
    source.Play();
    return source;
  };
  auto &playing = make("Playing"), &paused = make("Paused"), &stopped = make("Stopped");
  auto& fed = Scene::GetRoot().AddChild("Fed").Add<AudioSource>();
  auto& ended = Scene::GetRoot().AddChild("Ended").Add<AudioSource>();
  fed.Feed(noise, 2, rate);
  ended.Feed(std::span(noise).first(rate / 5), 2, rate);
  AudioDevice::Advance(0.3);
  stopped.Stop();
  paused.Pause();
  int position = playing.GetPosition();
  AudioSource::MoveAll([] {});
  EXPECT_FALSE(ended.IsPlaying());
  EXPECT_EQ(playing.GetPosition(), position);
  AudioDevice::Advance(0.3);
  EXPECT_NEAR(playing.GetPosition(), 0.6 * rate, 50);
  EXPECT_NEAR(fed.GetUnplayedSeconds(), 0.4, 0.01);
  EXPECT_TRUE(playing.IsPlaying());
  EXPECT_FALSE(paused.IsPlaying() || stopped.IsPlaying());
  paused.Resume();
  EXPECT_TRUE(paused.IsPlaying());
  AudioDevice::Advance(1);
  EXPECT_FALSE(playing.IsPlaying());
}

/// If the program were killed while it connects to JACK, it could not start again until the next boot.
TEST_F(AudioSourceTest, JackIsNeverLoaded) {
  AudioDevice::Open();
  std::ifstream libraries("/proc/self/maps");
  for (std::string line; std::getline(libraries, line);) ASSERT_EQ(line.find("libjack"), line.npos) << line;
}

}  // namespace
}  // namespace Kas
