#include <set>

#include "core/FrameHooks.h"
#include "media/AudioManager.h"
#include "screens/galleries/SqSoundGallery.h"
#include "tests/content/ContentTest.h"
#include "tests/media/Tone.h"

namespace Kas {

/// Tests with a core that plays a short tone for every request, except for number 2, which is never bought.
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
    for (int flag : {3, 2, 1, 3, 0, 3}) gallery->AddListItem({.Id = id++, .Flag = flag});  // 2 and 4 aren't unlocked
    frame.UpdateGallery.Mode = 1;
    Play(1);
  }

  /// Returns the numbers of the pieces that the core is asked to play within the given seconds.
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
    for (auto& row : gallery->GetObject().GetAllInChildren<SequenceInfoParam>())
      if (row->Info && row->Info->Id == id) gallery->OnClickListButton(row);
  }
  /// Presses the button until it shows this mode. After a press that counts, the gallery ignores others for a moment.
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

TEST_F(SqSoundGalleryTest, TheRepeatModeChoosesTheNextPiece) {
  using enum SqSoundGallery::RepeatMode;
  static int soundCount = 0;
  Set(FrameHooks::PlaySound, {});
  FrameHooks::PlaySound.Set([](int, int) { ++soundCount; });
  gallery->OnClickOkButton();
  EXPECT_EQ(Play(5), std::vector{0}) << "the piece plays only once";

  SetRepeat(RepeatOne);
  gallery->OnClickOkButton();
  Choose(2);
  Play(0.85);
  gallery->OnClickOkButton();
  EXPECT_EQ(Play(0.05), std::vector{2}) << "the core gets a request for a locked piece, which it may offer to sell";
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
    for (int id : Play(0.1)) EXPECT_NE(id, 2) << "a locked piece isn't requested before the player presses OK";
  }

  SetRepeat(Shuffle);
  Play(3);
  played = Play(12);
  ASSERT_GE(played.size(), 4u);
  for (size_t i = 1; i < played.size(); ++i) EXPECT_NE(played[i], played[i - 1]);
  for (int id : played) EXPECT_TRUE(id != 2 && id != 4) << "locked pieces are left out";
  EXPECT_EQ(soundCount, 31) << "only the player's own choices make a sound";

  for (int id : {1, 3, 5}) gallery->UpdateItem({.Id = id});
  Play(9);
  played = Play(5);
  EXPECT_GE(played.size(), 2u) << "the only unlocked piece is repeated";
  EXPECT_EQ(std::set(played.begin(), played.end()), std::set{0});
}

TEST_F(SqSoundGalleryTest, TheListStaysVisibleWhileTheCoreTakesNoInput) {
  frame.UpdateGallery.Mode = 2;
  Play(0.1);
  EXPECT_TRUE(gallery->Contents->IsActive());
}

TEST_F(SqSoundGalleryTest, NoNextPieceFollowsAPause) {
  SetRepeat(SqSoundGallery::RepeatMode::RepeatAll);
  gallery->OnClickOkButton();
  EXPECT_EQ(Play(0.9).size(), 1u);
  gallery->OnPauseButton();
  EXPECT_TRUE(Play(5).empty());
}

}  // namespace Kas
