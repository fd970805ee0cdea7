#include <cmath>

#include "core/GameSetting.h"
#include "engine/audio/AudioDevice.h"
#include "engine/graphics/Device.h"
#include "media/AudioManager.h"
#include "media/VideoManager.h"
#include "render/SpriteManager.h"
#include "screens/story/MoviePlayerView.h"
#include "tests/content/ContentTest.h"

namespace Kas {
namespace {

/// Title 1's own movie of six seconds, with sound, and a damaged movie.
class VideoManagerTest : public ContentTest {
 protected:
  VideoManagerTest() {
    Set(GameSetting::IsKa1, true);
    Set(VideoPlayer::DecodesWithinFrame, true);
    Set(ResourceCache::LoadsWithinFrame, true);
    AddBundle("ka1/all/movie/movie_04", {{"movie_04.mp4", std::string(5000, 'x')}});
    AddBundle("ka1/all/movielastshot/movie_04", {{"movie_04.png", Pixels(7, 5).EncodePng()}});
    Mount();
    auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    auto members = RogueFileSystem::Instance->FileSystems;
    members.push_back(std::make_shared<PackFileSystem>(folder / "packs/ka1/android-ka1-movie.tp"));
    RogueFileSystem::Init(members);
    Open<AudioManager>("system/Audio");
    manager_ = Open<VideoManager>("system/Movie");
    Scene::Step();
  }

  void Wait(double seconds) {
    for (double end = Time::Game + seconds; Time::Game < end;) Scene::Step();
  }
  size_t CountEnds() { return TakeRequests<Game::VideoInfo>().size(); }
  uint32_t GetColor(int x, int y) { return manager_->VideoPlayer->GetTexture().ReadColor(x, y); }

  Ref<VideoManager> manager_;
};

bool IsNear(uint32_t color, uint32_t other) {
  for (int shift : {0, 8, 16})
    if (std::abs(int(color >> shift & 255) - int(other >> shift & 255)) > 12) return false;
  return true;
}

TEST_F(VideoManagerTest, PlaysToItsEndWithSoundAndPictureTogether) {
  constexpr uint32_t cotton = 0xFFDDEEF6;
  double loudest = 0, largestDelay = 0;
  AudioDevice::OnSamples = [&](std::span<const float> samples) {
    for (float sample : samples) loudest = std::max(loudest, std::abs(double(sample)));
  };
  manager_->Play(2, 1, true);
  while (manager_->VideoPlayer->GetFrame() < 0) Scene::Step();
  double start = Time::Game;
  EXPECT_FALSE(manager_->IfPlaying());
  Wait(0.5);
  EXPECT_TRUE(manager_->IfPlaying());
  auto texture = manager_->VideoPlayer->GetTexture();
  for (double end = start + 4; Time::Game < end;) {
    Scene::Step();
    largestDelay = std::max(largestDelay, std::abs(manager_->VideoPlayer->GetTime() - (Time::Game - start)));
  }
  EXPECT_LT(largestDelay, 0.04);
  EXPECT_GT(loudest, 0.05);
  EXPECT_NEAR(double(manager_->VideoPlayer->GetFrame()), 4 * 30, 2);
  EXPECT_TRUE(IsNear(GetColor(1335, 480), cotton)) << std::hex << GetColor(1335, 480);  // the cloth has come down
  EXPECT_EQ(SpriteManager::GetMovieTexture(), texture);                                 // one for all its pictures
  EXPECT_EQ(CountEnds(), 0u);
  Wait(2.2);
  EXPECT_FALSE(manager_->IfPlaying());
  EXPECT_EQ(CountEnds(), 1u);
  EXPECT_TRUE(SpriteManager::GetMovieTexture());  // its last picture stays for the core
  EXPECT_FALSE(manager_->Screen->IsActive());

  manager_->Play(4, 1, true);
  EXPECT_FALSE(SpriteManager::GetMovieTexture());
  manager_->Play(-1, 1, false);  // while the movie and its still are loading
  Wait(0.1);
  ASSERT_TRUE(SpriteManager::GetMovieTexture());
  EXPECT_EQ(SpriteManager::GetMovieTexture().GetWidth(), 7);
  manager_->Stop();
  EXPECT_FALSE(SpriteManager::GetMovieTexture()) << "the previous core's movie leaves no picture";
  AudioDevice::OnSamples = {};
}

/// Our movies are as large as the story's pictures, into which they change.
TEST_F(VideoManagerTest, OurMoviesFillPhonesAndTablets) {
  manager_->Play(2, 1, false);
  Wait(0.5);
  for (auto [width, height] : {std::pair(2340, 1080), {1024, 768}, {1920, 1080}}) {
    Device::Resize(width, height);
    Scene::Step();
    auto film = manager_->Picture->GetRect().GetFullSize(), screen = manager_->Screen->Get<Rect>()->GetFullSize();
    EXPECT_TRUE(film.X >= screen.X && (film.Y >= screen.Y || manager_->Picture->ExtendsEdges))
        << width << "x" << height;
    EXPECT_EQ(film.X, 2340) << width << "x" << height;
    EXPECT_TRUE(VideoManager::FillsScreen());
  }
}

TEST_F(VideoManagerTest, TheCoreIsToldOfEachMoviesEndOnce) {
  manager_->Play(2, 1, false);
  Wait(1);
  manager_->Play(-1, 1, false);
  EXPECT_EQ(CountEnds(), 1u);
  manager_->Play(-1, 1, false);
  EXPECT_EQ(CountEnds(), 0u);  // otherwise, the core would take this for the end of its next movie
  Wait(1);
  EXPECT_FALSE(manager_->IfPlaying());
  EXPECT_FALSE(SpriteManager::GetMovieTexture());

  manager_->Play(2, 1, false);
  manager_->Play(-1, 1, false);  // while it loads
  Wait(1);
  EXPECT_FALSE(manager_->VideoPlayer->IsOpen());
  EXPECT_EQ(CountEnds(), 1u);

  Set(VideoManager::AutoCapture, true);
  manager_->Play(2, 1, false);
  Wait(0.5);
  manager_->SetPause(true, true);
  manager_->Play(-1, 1, false);  // it jumps to its last frame first
  EXPECT_EQ(CountEnds(), 0u);
  Wait(0.5);
  EXPECT_EQ(CountEnds(), 1u);

  for (int number : {4, 99}) {  // damaged, missing
    manager_->Play(number, 1, false);
    Wait(0.5);
    EXPECT_EQ(CountEnds(), 1u);
    ASSERT_EQ(Log::Lines.size(), 1u);
    EXPECT_TRUE(Log::Lines[0].starts_with("error: [VideoManager] Error:")) << Log::Lines[0];
    Log::Lines.clear();
  }
}

/// Before the story begins, one tap skips a movie without a question.
TEST_F(VideoManagerTest, ATapSkipsTheMovie) {
  auto& view = Open<MoviePlayerView>("story/MoviePlayerView");
  Game::UpdateFrame frame;
  auto playFrame = [&] {
    Scene::Step();
    view.UpdateView(frame);
    std::string requests;
    for (auto& request : TakeRequests<Game::MovieRequest>()) requests += request.Skip ? "skip" : "open";
    return requests;
  };
  EXPECT_EQ(playFrame(), "");
  manager_->Play(2, 1, false);
  Wait(0.5);
  EXPECT_EQ(playFrame(), "open");
  EXPECT_TRUE(view.GetState().Active);
  EXPECT_EQ(playFrame(), "");
  view.TouchArea->Pushed = true;
  view.UpdateView(frame);
  EXPECT_EQ(TakeRequests<Game::MovieRequest>().size(), 1u);
  manager_->Play(-1, 1, false);
  playFrame();
  EXPECT_FALSE(view.GetState().Active);
}

}  // namespace
}  // namespace Kas
