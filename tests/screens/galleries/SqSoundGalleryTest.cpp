#include <set>

#include "core/FrameHooks.h"
#include "media/AudioManager.h"
#include "screens/galleries/SqSoundGallery.h"
#include "tests/content/ContentTest.h"
#include "tests/media/Tone.h"

namespace Kas {

/// A core that plays what it is asked for: always a short tone. Nobody buys number 2.
class SqSoundGalleryTest : public ContentTest {
 protected:
  using Info = Game::AudioInfo;

  SqSoundGalleryTest() {
    AddBundle("ka1/all/bgm/ka1_bgm_hca_00001", {{"m.wav", MakeTone(1)}});
    Mount();
    Set(ResourceCache::LoadsWithinFrame, true);
    Open<AudioManager>("system/Audio");
    gallery = Open<SqSoundGallery>("galleries/SqSoundGallery");
    gallery->Init(state);
    gallery->GetObject().SetActive(true);
    int id = 0;
    for (int flag : {3, 2, 1, 3, 0, 3}) gallery->AddListItem({.Id = id++, .Flag = flag});  // 2 and 4 aren't there yet
    frame.UpdateGallery.Mode = 1;
    Play(1);
  }

  /// What is played in so many seconds.
  std::vector<int> Play(double seconds) {
    std::vector<int> played;
    for (double end = Time::Game + seconds; Time::Game < end; Scene::Step()) {
      gallery->UpdateView(frame);
      for (auto& request : TakeRequests<Game::SequenceViewRequest>()) {
        if (!request.Enter) continue;
        played.push_back(request.SelectId);
        if (request.SelectId == 2) continue;
        AudioManager::Instance->Play(Info::FileType::Bgm, Info::Mode::ModeExecPlay, 0, 1);
      }
    }
    return played;
  }
  void Choose(int id) {
    for (auto& row : gallery->GetObject().GetAllBelow<SequenceInfoParam>())
      if (row->Info && row->Info->Id == id) gallery->OnClickListButton(row);
  }
  /// Presses the button until it says so; each press that counts is followed by a pause.
  void SetRepeat(SqSoundGallery::RepeatMode mode) {
    while (!gallery->RepeatObj[size_t(mode)]->IsActive()) {
      gallery->OnRepeatButton();
      Play(0.1);
    }
    Play(0.8);
  }

  GameViewState state;
  Ref<SqSoundGallery> gallery;
  Game::UpdateFrame frame;
};

TEST_F(SqSoundGalleryTest, GoesOnAsThePlayerWants) {
  using enum SqSoundGallery::RepeatMode;
  static int signals = 0;
  Set(FrameHooks::PlaySound, {});
  FrameHooks::PlaySound.Set([](int, int) { ++signals; });
  gallery->OnClickOkButton();
  EXPECT_EQ(Play(5), std::vector{0}) << "once, and no more";

  SetRepeat(RepeatOne);
  gallery->OnClickOkButton();
  Choose(2);
  Play(0.85);
  gallery->OnClickOkButton();
  EXPECT_EQ(Play(0.05), std::vector{2}) << "may be bought";
  auto played = Play(5);
  EXPECT_GE(played.size(), 3u);
  EXPECT_EQ(std::set(played.begin(), played.end()), std::set{0});

  SetRepeat(RepeatAll);
  played = Play(12);
  ASSERT_GE(played.size(), 5u);
  constexpr int order[] = {0, 1, 3, 5, 0, 1, 3, 5};
  auto first = std::find(std::begin(order), std::end(order), played[0]);
  for (size_t i = 0; i < 4; ++i) EXPECT_EQ(played[i], first[i]) << i;

  for (int i = 0; i < 30; ++i) {
    Choose(2);
    for (int id : Play(0.1)) EXPECT_NE(id, 2) << "nobody has asked for it";
  }

  SetRepeat(Shuffle);
  Play(3);
  played = Play(12);
  ASSERT_GE(played.size(), 4u);
  for (size_t i = 1; i < played.size(); ++i) EXPECT_NE(played[i], played[i - 1]);
  for (int id : played) EXPECT_TRUE(id != 2 && id != 4) << "it isn't there yet";
  EXPECT_EQ(signals, 31) << "only a choice of the player's is heard";

  for (int id : {1, 3, 5}) gallery->UpdateItem({.Id = id});
  Play(9);
  played = Play(5);
  EXPECT_GE(played.size(), 2u) << "the only one comes again";
  EXPECT_EQ(std::set(played.begin(), played.end()), std::set{0});
}

TEST_F(SqSoundGalleryTest, TheListStaysWhileTheCoreTakesNothing) {
  frame.UpdateGallery.Mode = 2;
  Play(0.1);
  EXPECT_TRUE(gallery->Contents->IsActive());
}

TEST_F(SqSoundGalleryTest, APauseEndsIt) {
  SetRepeat(SqSoundGallery::RepeatMode::RepeatAll);
  gallery->OnClickOkButton();
  EXPECT_EQ(Play(0.9).size(), 1u);
  gallery->OnPauseButton();
  EXPECT_TRUE(Play(5).empty());
}

}  // namespace Kas
