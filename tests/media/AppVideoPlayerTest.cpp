#include "engine/Log.h"
#include "media/AppVideoPlayer.h"
#include "tests/SceneTest.h"

namespace Kas {

/// The program's start waits for the end of a logo, so the end always comes, even without a movie.
TEST_F(SceneTest, ALogoPlaysAsFastAsTheGame) {
  Set(VideoPlayer::DecodesWithinFrame, true);
  auto program = std::filesystem::read_symlink("/proc/self/exe");
  Files::ScopedFile damaged("movies/damaged.mp4", {program, 0, 5000});
  constexpr struct {
    const char* File;
    double Speed, Seconds;
  } rows[] = {
      {"LogoMovieHalvor.mp4", 1, 3.5}, {"LogoMovieHalvor2.mp4", 2, 1.75}, {"damaged.mp4", 1, 0}, {"missing.mp4", 1, 0}};
  for (auto& [file, speed, seconds] : rows) {
    SCOPED_TRACE(file);
    auto& object = Scene::GetRoot().AddChild("Logo");
    auto& player = object.Add<AppVideoPlayer>();
    player.TargetImage = object.Add<RawImage>();
    Time::Scale = speed;
    double start = Time::Unscaled;
    player.StartPlay(std::string("movies/") + file);
    while (player.IsPlaying() && Time::Unscaled < start + 5) Scene::Step();
    EXPECT_NEAR(Time::Unscaled - start, seconds, 0.1);
    EXPECT_EQ(bool(player.TargetImage->Texture), seconds > 0);
    EXPECT_EQ(Log::Lines.size(), seconds > 0 ? 0u : 1u);
    Log::Lines.clear();
  }
  Time::Scale = 1;
}

}  // namespace Kas
