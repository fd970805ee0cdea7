#include "core/GameSetting.h"
#include "engine/ui/EventSystem.h"
#include "screens/galleries/CharacterGalleryView.h"
#include "screens/galleries/Ka2CharacterGalleryView.h"
#include "tests/content/MasterTables.h"
#include "tests/ui/MainUiTest.h"
#include "ui/DebugLog.h"

namespace Kas {

class PeopleGalleryTest : public MainUiTest {
 protected:
  ~PeopleGalleryTest() override { MasterTables().Load(); }

  /// Opens a title's gallery with `count` people. The second person has no name, the third is unlocked by chapter 2.
  void OpenGallery(bool isKa1, int count) {
    Set(GameSetting::IsKa1, isKa1);
    Set(GameSetting::Lang, Master::LangType::En);
    OpenUi(isKa1 ? "blue" : "car");
    std::vector<Master::CharacterGallery> rows;
    std::vector<Master::Character> names;
    for (int id = 1; id <= count; ++id) {
      if (id != 2) names.push_back({.Id = id, .NameEn = "Person " + std::to_string(id)});
      rows.push_back({.Id = id * 10, .CharacterId = id, .Chapter = id == 3 ? 2 : 0});
    }
    rows.push_back({.Id = 1, .CharacterId = 1, .Chapter = 5, .VoiceMessageId = 1, .VoiceName = "voice.00007"});
    rows.push_back({.Id = 2, .CharacterId = 1, .VoiceMessageId = 2, .VoiceName = "voice.00008"});
    MasterTables()
        .Add(rows)
        .Add(names)
        .Add(std::vector<Master::CharacterGalleryVoiceMessage>{{.Id = 1, .En = std::string(32, 'a')},
                                                               {.Id = 2, .En = std::string(33, 'a')}})
        .Load();
    auto name = isKa1 ? "galleries/CharacterGalleryView" : "galleries/Ka2CharacterGalleryView";
    gallery = Templates::Get(name).Copy(*AppBrowser::GetViewHolder()).Get<PeopleGallery>();
    frame.UpdateSequence.Mode = 17;
    frame.Ka2CharacterGallery.Active = true;
    frame.SavedataGame.ChapterSelectFlag = 1;
    frame.Ka2SystemData.Game.ChapterSelectFlag = 1 << 3;
    Play(1);
  }
  void Play(double seconds) {
    for (double end = Time::Game + seconds; Time::Game < end; Scene::Step()) gallery->UpdateView(frame);
  }

  Ref<CharacterGalleryItem> GetSlot(size_t number) {
    return gallery->Contents->GetAllInChildren<CharacterGalleryItem>().at(number);
  }
  int TurnPage(bool isLeft) {
    isLeft ? gallery->OnScrollLeftClick() : gallery->OnScrollRightClick();
    Play(0.8);
    return GetSlot(0)->Id;
  }
  void GoBack() {
    if (auto& back = gallery->GetState().AppBrowserState.ShowBackButton.Value) back();
  }

  Ref<PeopleGallery> gallery;
  Game::UpdateFrame frame;
};

TEST_F(PeopleGalleryTest, PagesTurnRoundAndRound) {
  OpenGallery(true, 16);  // seven on a page
  EXPECT_EQ(GetSlot(0)->Id, 1);
  for (int expected : {8, 15, 1}) EXPECT_EQ(TurnPage(false), expected);
  for (int expected : {15, 8, 1}) EXPECT_EQ(TurnPage(true), expected);
  gallery->OnScrollRightClick();
  gallery->OnScrollRightClick();  // while the page turns
  Play(0.8);
  EXPECT_EQ(GetSlot(0)->Id, 8);
}

TEST_F(PeopleGalleryTest, Title2FillsItsLastPage) {
  OpenGallery(false, 16);  // six on a page
  for (int expected : {11, 7, 1}) EXPECT_EQ(TurnPage(true), expected);
  for (int expected : {7, 13, 1}) EXPECT_EQ(TurnPage(false), expected);
}

TEST_F(PeopleGalleryTest, KeysReturnFromTheButtonToTheSelectedPerson) {
  for (bool isKa1 : {true, false}) {
    OpenGallery(isKa1, 7);
    Press(Key::Right);
    auto chosen = EventSystem::GetSelected();
    ASSERT_TRUE(chosen && chosen->Get<CharacterGalleryItem>()) << isKa1;
    EventSystem::Select(gallery->Contents->GetDescendant("Sheet/All/Open"));
    Press(Key::Up);
    EXPECT_EQ(EventSystem::GetSelected(), chosen) << isKa1;
  }
}

/// The first person is selected again, so the keys must not continue at another one.
TEST_F(PeopleGalleryTest, KeysBeginAtTheFirstPersonEachTime) {
  for (bool isKa1 : {true, false}) {
    OpenGallery(isKa1, 7);
    for (int i = 0; i < 3; ++i) Press(Key::Right);
    for (bool isOpen : {false, true}) {
      frame.UpdateSequence.Mode = isOpen ? 17 : 0;
      frame.Ka2CharacterGallery.Active = isOpen;
      Play(1);
    }
    EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(GetSlot(0)->GetObject())) << isKa1;
    gallery->GetObject().Destroy();
  }
}

TEST_F(PeopleGalleryTest, PeopleStaySecretUntilTheyAreMet) {
  for (bool isKa1 : {true, false}) {
    OpenGallery(isKa1, 4);
    gallery->OnCharacterClick(GetSlot(2));
    EXPECT_EQ(gallery->DescText->Text, Marker::T("？？？").Text()) << isKa1;
    gallery->OnGoDetailClick();
    Play(0.5);
    EXPECT_FALSE(gallery->ImageDetail->GetObject().IsActiveInScene());
    EXPECT_FALSE(gallery->VoiceScroll->GetObject().IsActiveInScene());
    EXPECT_FALSE(GetSlot(4)->GetObject().Get<Button>()->IsInteractable()) << "an empty place can't be pressed";
  }
}

TEST_F(PeopleGalleryTest, ShowsThePersonsVoicesAndGoesBackToAllPeople) {
  OpenGallery(true, 2);
  EXPECT_TRUE(DebugLog::Text.ends_with("change mode Open -> CharacterList\n")) << DebugLog::Text;
  gallery->OnGoDetailClick();
  Play(0.5);
  EXPECT_TRUE(EventSystem::WantsNavigation()) << "the back key also leaves a page without pictures";
  gallery->OnVoiceTabClick();
  Play(0.5);
  auto voices = gallery->VoiceScroll->GetObject().GetAllInChildren<CharacterGalleryVoice>();
  std::erase_if(voices, [](auto& voice) { return !voice->GetObject().IsActiveInScene(); });
  ASSERT_EQ(voices.size(), 2u);
  EXPECT_EQ(voices[0]->Text->Text, std::string(32, 'a'));
  EXPECT_EQ(voices[1]->Text->Text, std::string(32, 'a') + "...");
  EXPECT_TRUE(voices[0]->Cursor->IsActive());

  GoBack();
  GoBack();  // too soon after the first
  Play(1);
  EXPECT_TRUE(TakeRequests<Game::SequenceViewRequest>().empty());
  GoBack();
  Play(1);
  auto requests = TakeRequests<Game::SequenceViewRequest>();
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_TRUE(requests[0].Select);
  EXPECT_FALSE(ScreenLocker::IsLocked());
}

TEST_F(PeopleGalleryTest, ACoreThatClosesItLeavesNothingLocked) {
  OpenGallery(false, 2);
  GoBack();
  frame.Ka2CharacterGallery.Active = false;  // while it closes
  Play(0.5);
  EXPECT_FALSE(ScreenLocker::IsLocked());
  frame.Ka2CharacterGallery.Active = true;
  Play(1);
  EXPECT_EQ(GetSlot(0)->Id, 1);
  EXPECT_TRUE(GetSlot(0)->Focus->IsActive());
}

}  // namespace Kas
