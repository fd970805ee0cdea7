#include "core/GameSetting.h"
#include "engine/ui/EventSystem.h"
#include "protocol/game/Adventure.h"
#include "screens/galleries/Ka2UltimateGalleryView.h"
#include "screens/galleries/ShinmitsuEventGalleryView.h"
#include "screens/galleries/SuperArtGalleryView.h"
#include "tests/content/MasterTables.h"
#include "tests/ui/MainUiTest.h"

namespace Kas {

/// Tests the galleries that the program controls itself.
class ChestGalleriesTest : public MainUiTest {
 protected:
  ChestGalleriesTest() {
    Set(GameSetting::IsKa1, true);
    Set(GameSetting::Lang, Master::LangType::En);
    RogueFileSystem::Init({});  // there are no pictures
  }
  ~ChestGalleriesTest() override {
    MasterTables().Load();
    RogueFileSystem::Instance = nullptr;
  }

  template <class View>
  Ref<View> OpenView(const std::string& name) {
    auto& object = Templates::Get("galleries/" + name).Copy(*AppBrowser::GetViewHolder());
    view = object.Get<IGameView>();
    return object.Get<View>();
  }
  void Play(double seconds) {
    for (double end = Time::Game + seconds; Time::Game < end; Scene::Step()) view->UpdateView(frame);
  }
  void GoBack() {
    if (auto& back = view->GetState().AppBrowserState.ShowBackButton.Value) back();
  }

  Ref<IGameView> view;
  Game::UpdateFrame frame;
};

TEST_F(ChestGalleriesTest, EveningsUnlockAsFriendshipsGrow) {
  MasterTables()
      .Add(std::vector<Master::ShinmitsuGallery>{{.Id = 1, .CharacterId = 2, .ScriptIds = {11, 12, 13, 14}},
                                                 {.Id = 3, .CharacterId = 3, .ScriptIds = {21, 22}}})
      .Add(std::vector<Master::Character>{{.Id = 2, .NameEn = "Sawa"}})  // the other person has no name
      .Load();
  auto gallery = OpenView<ShinmitsuEventGalleryView>("ShinmitsuEventGalleryView");
  frame.ScriptData.ProfLevel = {0, 2, 3, 1};
  frame.ScriptData.FriendshipGalleryFlag = {1};
  frame.UpdateShinmitsuEventGallery.Mode = 1;
  Play(1.5);
  auto rows = gallery->GetObject().GetAllInChildren<SequenceInfoParam>();
  std::erase_if(rows, [](auto& row) { return !row->GetObject().IsActiveInScene(); });
  ASSERT_EQ(rows.size(), 8u) << "four evenings with each person are listed";
  std::string marks;
  for (auto& row : rows) marks += row->IsAvailable() ? row->New->IsActive() ? "n" : "o" : "-";
  EXPECT_EQ(marks, "on--n---");

  gallery->OnClickGalleryItem(rows[2]);
  gallery->OnPlayClick();
  EXPECT_TRUE(TakeRequests<Game::PlayScriptRequest>().empty()) << "a locked evening isn't played";
  Play(1);
  ASSERT_TRUE(ScreenLocker::Instance && ScreenLocker::Instance->WindowTop)
      << "a window tells the player that the evening is locked";
  auto texts = ScreenLocker::Instance->WindowTop->GetAllInChildren<Label>();
  EXPECT_TRUE(
      std::any_of(texts.begin(), texts.end(), [](auto& text) { return text->Text.find("Sawa") != std::string::npos; }));
  ScreenLocker::Instance->WindowTop->GetDescendant("Answer:true").Get<Button>()->Press();
  Play(1);
  gallery->OnClickGalleryItem(rows[4]);
  gallery->OnPlayClick();
  auto requests = TakeRequests<Game::PlayScriptRequest>();
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_EQ(requests[0].Progress, 3);
  EXPECT_EQ(requests[0].Move, 21);
  EXPECT_EQ(TakeRequests<Game::FriendshipGalleryRequest>().at(0).Id, 9)
      << "the id counts the five evenings with somebody else";

  frame.UpdateShinmitsuEventGallery.Mode = 2;
  Play(1);
  GoBack();
  EXPECT_EQ(TakeRequests<Game::PlayScriptRequest>().at(0).Episode, -99) << "the core is sent back to the gallery";
  frame.UpdateShinmitsuEventGallery.Mode = 1;
  Play(0.3);
  GoBack();  // too soon
  EXPECT_TRUE(TakeRequests<Game::PlayScriptRequest>().empty());
  Play(1);
  gallery->OnPlayClick();
  EXPECT_EQ(TakeRequests<Game::PlayScriptRequest>().at(0).Move, 21) << "the same row is still chosen";
  GoBack();
  EXPECT_EQ(TakeRequests<Game::PlayScriptRequest>().at(0).Episode, -1);
  frame.UpdateShinmitsuEventGallery.Mode = 3;
  Play(1);
  EXPECT_FALSE(view->GetState().Active);
  EXPECT_FALSE(ScreenLocker::IsLocked());

  frame.UpdateShinmitsuEventGallery.Mode = 1;
  Play(0.05);
  GoBack();  // too soon
  EXPECT_TRUE(TakeRequests<Game::PlayScriptRequest>().empty());
  Play(1);
  frame.UpdateShinmitsuEventGallery.Mode = 3;
  Play(0.05);
  frame.UpdateShinmitsuEventGallery.Mode = 1;  // the core comes back before it has closed
  Play(1);
  EXPECT_TRUE(gallery->Animator->GetBool("Open"));
  EXPECT_TRUE(gallery->Contents->IsActive());

  frame.UpdateShinmitsuEventGallery.Mode = 3;
  Play(1);
  frame.ScriptData.ProfLevel = {};
  frame.UpdateShinmitsuEventGallery.Mode = 1;
  Play(1);
  EXPECT_TRUE(EventSystem::WantsNavigation()) << "the back key also leaves an empty list";
}

/// The core doesn't know of the picture, so confirm and back stay with the program, even if no button is visible.
TEST_F(ChestGalleriesTest, KeysLeadOutOfALargePicture) {
  auto& picture = *Templates::Get("galleries/FullPicture").Copy(*AppBrowser::GetViewHolder()).Get<FullPicture>();
  GameViewState state;
  picture.Open(state);
  for (auto& button : picture.Viewer->Buttons) button->SetActive(false);
  EXPECT_TRUE(EventSystem::WantsNavigation());
  picture.Close();
  EXPECT_FALSE(EventSystem::WantsNavigation());
}

TEST_F(ChestGalleriesTest, ALargePictureNeverBeginsWithAnother) {
  auto& picture = *Templates::Get("galleries/FullPicture").Copy(*AppBrowser::GetViewHolder()).Get<FullPicture>();
  auto& shown = picture.Viewer->ImageFullSize->GetObject();
  GameViewState state;
  for (bool keepsPicture : {false, true}) {
    picture.Open(state);
    picture.Viewer->SetSprite(std::make_shared<const Sprite>());
    EXPECT_TRUE(shown.IsActive());
    picture.Close(keepsPicture);
    picture.ShowBundle("one that takes its time");
    picture.Open(state);
    EXPECT_FALSE(shown.IsActive()) << "neither the last picture nor a white box is shown";
  }
}

TEST_F(ChestGalleriesTest, KeysFindALargePicturesButtonsOnceTheyHaveFaded) {
  auto& picture = *Templates::Get("galleries/FullPicture").Copy(*AppBrowser::GetViewHolder()).Get<FullPicture>();
  GameViewState state;
  Tap({0, 0});  // a finger or the mouse has opened it
  picture.Open(state);
  MainUiTest::Play(3);
  ASSERT_FALSE(picture.First->IsActiveInScene());
  Press(Key::Down);
  MainUiTest::Play(0.1);
  EXPECT_EQ(EventSystem::GetSelected(), picture.First);
  EXPECT_FALSE(picture.IsIdle()) << "the button for the way back is visible, too";
}

TEST_F(ChestGalleriesTest, KeysReturnFromTheButtonToTheSelectedRow) {
  MasterTables()
      .Add(std::vector<Master::ShinmitsuGallery>{{.Id = 1, .CharacterId = 2}, {.Id = 3, .CharacterId = 3}})
      .Load();
  OpenView<ShinmitsuEventGalleryView>("ShinmitsuEventGalleryView");
  frame.ScriptData.ProfLevel = {0, 2, 3, 1};
  frame.UpdateShinmitsuEventGallery.Mode = 1;
  Play(1.5);
  for (int i = 0; i < 2; ++i) Press(Key::Down);
  auto chosen = EventSystem::GetSelected();
  ASSERT_TRUE(chosen && chosen->Get<SequenceInfoParam>());
  Press(Key::Right);
  EXPECT_EQ(EventSystem::GetSelected()->Name, "Do");
  Press(Key::Left);
  EXPECT_EQ(EventSystem::GetSelected(), chosen);
}

TEST_F(ChestGalleriesTest, ALargePictureReachesTheScreensEdges) {
  auto& picture = *Templates::Get("galleries/FullPicture").Copy(*AppBrowser::GetViewHolder()).Get<FullPicture>();
  Sprite sprite;
  sprite.Rectangle = {0, 0, 1920, 1080};
  picture.Viewer->SetSprite(std::make_shared<const Sprite>(sprite));
  picture.Fit->Fit();
  EXPECT_EQ(picture.Fit->GetRect().GetFullSize(), Vector2(1920, 1080));
}

TEST_F(ChestGalleriesTest, TheFinestPicturesCostMedals) {
  MasterTables()
      .Add(std::vector<Master::SuperArtGallery>{{.Id = 7, .MessageId = 1, .ImageName = "a", .Price = 5}})
      .Add(std::vector<Master::SuperArtGalleryMessage>{{.Id = 1, .En = "A cloth"}})
      .Load();
  struct Case {
    const char* Description;
    int Chapters, Beads;
    bool Answer;
    const char* Sent;
  };
  const Case cases[] = {
      {"before the story's end it is a secret", 0, 9, true, ""},
      {"too few", 1 << 6, 4, true, ""},
      {"no", 1 << 6, 5, false, ""},
      {"yes", 1 << 6, 5, true, "pay 5, buy 0"},
  };
  auto gallery = OpenView<SuperArtGalleryView>("SuperArtGalleryView");
  for (auto& [description, chapters, beads, answer, sent] : cases) {
    SCOPED_TRACE(description);
    frame.UpdateSequence.Mode = 19;
    frame.SavedataGame.ChapterSelectFlag = chapters;
    frame.ScriptData.WakData.assign(17, beads);
    Play(1);
    gallery->OnViewClick();
    EXPECT_EQ(ScreenLocker::HasModal(), chapters != 0);
    Play(1);
    if (ScreenLocker::HasModal()) {
      auto popup = Scene::GetRoot().GetInChildren<Popup>();
      popup->OnButtonClick((answer ? popup->YesButton : popup->NoButton)->GetObject());
    }
    Play(1);
    std::string requests;
    for (auto& pay : TakeRequests<Game::PayMedalRequest>()) requests += "pay " + std::to_string(pay.Value);
    for (auto& buy : TakeRequests<Game::SuperArtGalleryRequest>()) requests += ", buy " + std::to_string(buy.Id);
    EXPECT_EQ(requests, sent);
    frame.UpdateSequence.Mode = 12;
    Play(0.2);
  }
}

/// The previous menu has a button at the same position.
TEST_F(ChestGalleriesTest, ASecondTapOnTheMenuOpensNoPicture) {
  MasterTables().Add(std::vector<Master::SuperArtGallery>{{.Id = 1}}).Load();
  auto gallery = OpenView<Ka2UltimateGalleryView>("Ka2UltimateGalleryView");
  frame.Ka2UltimateGallery.Active = true;
  for (size_t requestCount : {0, 1}) {
    Play(0.1);
    gallery->OnClick();
    Play(1);
    EXPECT_EQ(TakeRequests<GameKa2::Ka2UpdateUltimateGalleryRequest>().size(), requestCount);
  }
}

}  // namespace Kas
