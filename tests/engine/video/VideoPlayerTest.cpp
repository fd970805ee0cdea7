#include <fmt/format.h>
#include <malloc.h>
#include <unistd.h>

#include "engine/video/VideoPlayer.h"
#include "tests/SceneTest.h"

namespace Kas {
namespace {

class VideoPlayerTest : public SceneTest {
 protected:
  VideoPlayerTest() {
    Set(VideoPlayer::DecodesWithinFrame, true);
    auto& object = Scene::GetRoot().AddChild("Film");
    player_ = object.Add<VideoPlayer>();
    player_->Output = object.Add<AudioSource>();
    player_->OnPrepared = [this] { player_->Play(); };
    player_->OnEnded = [this] { hasEnded_ = true; };
  }
  ~VideoPlayerTest() override { std::filesystem::remove(file_); }

  /// Plays a movie of blue pictures and a tone, which begin after the given seconds and last as long as given.
  void Play(double pictureAt, double pictureSeconds, double soundSeconds, double soundAt = 0) {
    auto command = fmt::format(
        "ffmpeg -nostdin -y -loglevel error -itsoffset {} -f lavfi -i sine=r={}:d={} -itsoffset {} -f lavfi -i "
        "color=blue:s=32x32:r=10:d={} -c:a pcm_s16le -c:v mpeg4 -threads 1 '{}'",
        soundAt, rate, soundSeconds, pictureAt, pictureSeconds, file_.string());
    ASSERT_EQ(std::system(command.c_str()), 0) << command;
    player_->Prepare({file_, 0, std::filesystem::file_size(file_)});
  }

  static constexpr size_t rate = 48000;
  Ref<VideoPlayer> player_;
  bool hasEnded_ = false;

 private:
  const std::filesystem::path file_ = std::filesystem::path(testing::TempDir()) / fmt::format("film-{}.mkv", getpid());
};

TEST_F(VideoPlayerTest, APictureMayComeLongAfterItsSound) {
  constexpr double pictureStart = 14, length = 1;  // more than is read ahead
  Play(pictureStart, length, pictureStart + length);
  double start = Time::Game;
  while (player_->GetFrame() < 0 && Time::Game < start + 2 * pictureStart) Scene::Step();
  EXPECT_NEAR(Time::Game - start, pictureStart, 0.2);
  while (!hasEnded_ && Time::Game < start + 2 * pictureStart) Scene::Step();
  EXPECT_NEAR(Time::Game - start, pictureStart + length, 0.2);
}

/// The sound is heard to its end, and takes no more memory than that of other movies.
TEST_F(VideoPlayerTest, OnePictureMayHaveHoursOfSound) {
  auto getMemory = [] { return mallinfo2().uordblks + mallinfo2().hblkhd; };
  constexpr int seconds = 600;
  constexpr size_t wholeSound = seconds * rate * sizeof(int16_t);
  Play(0, 0.1, seconds);
  auto before = getMemory();
  for (double end = Time::Game + 3; Time::Game < end;) {
    Scene::Step();
    ASSERT_LT(player_->Output->GetUnplayedSeconds(), 2);
  }
  EXPECT_LT(getMemory(), before + wholeSound / 2);
  EXPECT_EQ(player_->GetFrame(), 0);
  EXPECT_TRUE(player_->IsPlaying());
}

/// Wireless headphones delay the sound by some tenths of a second.
TEST_F(VideoPlayerTest, SoundIsFedLongBeforeItsPicture) {
  Play(0, 3, 3);
  while (player_->GetFrame() < 10) Scene::Step();
  EXPECT_GT(player_->Output->GetUnplayedSeconds(), 0.8);
}

TEST_F(VideoPlayerTest, LateSoundSkipsNoPictures) {
  constexpr double length = 8, soundStart = 5;
  Play(0, length, length - soundStart, soundStart);
  double start = Time::Game;
  while (!hasEnded_ && Time::Game < start + 2 * length) Scene::Step();
  EXPECT_NEAR(Time::Game - start, length, 0.3);
}

/// The program's start waits for the end of a movie, and no press can skip it.
TEST_F(VideoPlayerTest, AMovieEndsEvenIfTheSpeakersStop) {
  constexpr double length = 5;
  Play(0, length, length);
  while (player_->GetFrame() < 0) Scene::Step();
  player_->Output->Pause();  // takes sound, but plays none
  double start = Time::Game;
  while (!hasEnded_ && Time::Game < start + 3 * length) Scene::Step();
  EXPECT_TRUE(hasEnded_);
  EXPECT_GT(Time::Game - start, length - 1);
}

}  // namespace
}  // namespace Kas
