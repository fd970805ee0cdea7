#include <fmt/core.h>

#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "engine/graphics/Pixels.h"
#include "protocol/Codec.h"
#include "protocol/game/System.h"
#include "protocol/game/UpdateFrame.h"
#include "save/OptionManager.h"
#include "save/SaveDataManager.h"
#include "screens/menus/QuitPage.h"
#include "screens/menus/SaveDataSelectPage.h"
#include "tests/FakePlatform.h"
#include "tests/ui/MainUiTest.h"

namespace Kas {

class SaveDataSelectPageTest : public MainUiTest {
 protected:
  SaveDataSelectPageTest() {
    manager_ = Scene::GetRoot().AddChild("SaveDataManager").Add<SaveDataManager>();
    manager_->Init();
    Scene::GetRoot().AddChild("OptionManager").Add<OptionManager>();
  }
  ~SaveDataSelectPageTest() override {
    Scene::Clear();
    platform_.Remove();
  }

  void OpenPage(const std::string& query) {
    for (auto& page : {std::string("EmptyPage"), "SaveDataSelectPage" + query}) Browser::GoTo(page), Play(1);
  }
  Ref<SaveDataListItem> GetRow(int index) {
    return AppBrowser::Instance->GetObject().ResolveName(fmt::format("SaveData:{}", index)).Get<SaveDataListItem>();
  }
  Ref<Popup> GetPopup() { return AppBrowser::Instance->GetObject().GetDescendant("WindowTop").GetInChildren<Popup>(); }

  FakePlatform& platform_ = FakePlatform::Install();
  Ref<SaveDataManager> manager_;
};

TEST_F(SaveDataSelectPageTest, ListsEachSlot) {
  Set(SaveDataManager::AutoSaveInterval, 1e9f);
  manager_->SetAutoSaveData({.Data = "auto"});  // it isn't written yet
  manager_->SaveBinary(2, Dump(Game::SaveData{.Subtitle = "From afar", .IsSmartphone = false}));
  manager_->GetCabinet().Put(SaveDataManager::KeyGen::SaveDataKey(GameSetting::Lang, 3), "\x0A\x7F");
  for (bool isSave : {true, false}) {
    OpenPage(isSave ? "?mode=save" : "");
    EXPECT_TRUE(GetRow(0)->AutoMark->IsActive());
    EXPECT_EQ(GetRow(0)->Group->Alpha, isSave ? 0.5f : 1);
    EXPECT_EQ(GetRow(0)->Group->BlocksPointers, !isSave);
    EXPECT_EQ(GetRow(1)->EmptyText->Text, "未使用");
    EXPECT_TRUE(GetRow(1)->Empty->IsActive());
    EXPECT_EQ(GetRow(1)->NewMark->IsActive(), isSave);
    EXPECT_EQ(GetRow(2)->TitleText->Text, "From afar(Steam)");
    EXPECT_EQ(GetRow(2)->SlotMark->Text, "2");
    EXPECT_EQ(GetRow(3)->EmptyText->Text, "読み込めないデータ");
    Browser::Back();
    Play(1);
  }
  Log::Lines.clear();  // slot 3 was damaged on purpose, which is logged
}

/// Rows that are scrolled out of view are reused further down, including the first row.
TEST_F(SaveDataSelectPageTest, KeysStayOnASlotIfThePlayerDoesNotSave) {
  OpenPage("?mode=save");
  Press(Key::Down);
  for (int row = 0; row < 5; ++row) {
    ASSERT_TRUE(EventSystem::GetSelected());
    auto name = EventSystem::GetSelected()->Name;
    Press(Key::Enter);
    Play(0.5);
    ASSERT_TRUE(GetPopup()) << name;
    Press(Key::Escape);
    ASSERT_TRUE(EventSystem::GetSelected()) << name;
    EXPECT_EQ(EventSystem::GetSelected()->Name, name);
    Press(Key::Down);
    Play(0.5);
  }
}

/// There are empty slots between the first row and this save.
TEST_F(SaveDataSelectPageTest, KeysReachASaveFarDown) {
  manager_->Save(13, {.Data = "late"});
  OpenPage("");
  for (int row = 0; row < 9 && !GetPopup(); ++row) {
    for (auto key : {Key::Down, Key::Enter}) Press(key);
    Play(0.5);
  }
  EXPECT_TRUE(GetPopup());
}

TEST_F(SaveDataSelectPageTest, SaysWhenTheStoryNoLongerHasTheSavedScene) {
  OpenPage("");
  EXPECT_FALSE(GetPopup());
  OpenPage("?mode=refused");
  ASSERT_TRUE(GetPopup());
  EXPECT_EQ(GetPopup()->MessageObj->Text, "この場面は、もう物語にありません。");
}

TEST_F(SaveDataSelectPageTest, FillsEachFrameWhateverTheWindowsShapeWas) {
  const std::pair<int, int> sizes[] = {{384, 216}, {480, 216}, {288, 216}, {216, 384}};
  int slot = 0, row = 0;
  for (auto [width, height] : sizes)
    manager_->SaveBinary(++slot, Dump(Game::SaveData{.ImagePng = Pixels(width, height).EncodePng()}));
  OpenPage("?mode=save");
  for (auto [width, height] : sizes) {
    SCOPED_TRACE(row);
    auto& picture = GetRow(row++)->ThumbnailImage->GetRect();
    auto size = picture.GetFullSize();
    EXPECT_NEAR(size.X / size.Y, float(width) / float(height), 0.01);
    auto frame = picture.GetParentRect();
    auto half = frame->GetFullSize() * 0.49f;
    for (float side : {-1.f, 1.f}) EXPECT_TRUE(picture.Contains(frame->GetWorldCenter() + half * side));
  }
}

/// Saves of other languages aren't listed, and would seem lost.
TEST_F(SaveDataSelectPageTest, TellsThatOtherLanguagesHaveSavesOfTheirOwn) {
  for (auto isFirst : {true, false}) {
    if (!isFirst) manager_->Save(1, {.Data = "state"});
    for (auto language : {Master::LangType::Ja, Master::LangType::En}) {
      Set(GameSetting::Lang, language);
      OpenPage("");
      EXPECT_EQ(AppBrowser::Instance->GetObject().ResolveName("OtherLanguages").IsActive(),
                !isFirst && language == Master::LangType::En);
      Browser::Back();
      Play(1);
    }
    Set(GameSetting::Lang, Master::LangType::Ja);
  }
}

/// With a controller, hints for its buttons are shown next to the heading.
TEST_F(SaveDataSelectPageTest, NoTextLiesUnderTheHintsForAPad) {
  Set(GameSetting::TouchEnabled, false);
  manager_->Save(1, {.Data = "state"});
  Set(GameSetting::Lang, Master::LangType::En);
  for (auto* look : {"blue", "car"}) {
    OpenUi(look);
    for (auto* page : {"SaveDataSelectPage", "SaveDataSelectPage?mode=save", "SettingsPage"}) {
      for (auto* each : {"EmptyPage", page}) Browser::GoTo(each), Play(1);
      auto& hints = *AppBrowser::Instance->PageHints;
      ASSERT_TRUE(hints.IsActive());
      auto area = hints.Get<Rect>();
      for (auto& label : AppBrowser::Instance->GetObject().GetAllInChildren<Label>()) {
        auto& object = label->GetObject();
        if (!object.IsActiveInScene() || EventSystem::IsWithin(object, hints)) continue;
        auto rect = object.Get<Rect>();
        auto [x, y] = rect->GetWorldCenter() - area->GetWorldCenter();
        float width = label->GetPreferredWidth(), freeWidth = rect->GetFullSize().X - width;
        if (label->Align != TextAlign::Center) x += label->Align == TextAlign::Left ? -freeWidth / 2 : freeWidth / 2;
        bool isBeside = 2 * std::abs(x) >= width + area->GetFullSize().X;
        bool isInOtherRow = 2 * std::abs(y) >= label->Size + area->GetFullSize().Y;
        EXPECT_TRUE(isBeside || isInOtherRow) << look << ' ' << page << ": " << label->Text;
      }
    }
  }
}

TEST_F(SaveDataSelectPageTest, UpAndDownReachEachOptionInTurn) {
  const std::vector<std::string> options{"Music/Slider", "Sounds/Slider", "Voices/Slider",
                                         "Speed/Slider", "Sway",          "Defaults"};
  for (auto* look : {"blue", "car"}) {
    OpenUi(look);
    for (auto* each : {"EmptyPage", "SettingsPage"}) Browser::GoTo(each), Play(1);
    auto& panel = AppBrowser::Instance->GetObject().ResolveName("Options");
    auto expectNext = [&](const std::string& from, float direction, const std::string& to) {
      EventSystem::Highlight(panel.GetDescendant(from));
      EventSystem::SendMove({0, direction});
      EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(panel.GetDescendant(to)))
          << look << ": " << from << " to " << to;
    };
    for (size_t i = 1; i < options.size(); ++i) {
      expectNext(options[i - 1], -1, options[i]);
      expectNext(options[i], 1, options[i - 1]);
    }
  }
}

TEST_F(SaveDataSelectPageTest, ProposesToLoadOrQuitOnlyWhereNothingCanBeLost) {
  manager_->Save(1, {.Data = "state"});
  auto frame = std::make_shared<Game::UpdateFrame>();
  CoreFrame::LastUpdateFrame = frame;
  using enum Game::SequenceMenuInfo::SequenceMode;
  using Ka2Mode = decltype(frame->Ka2HsSequence.Mode);
  using Ka2MenuMode = decltype(frame->Ka2HsMainMenu.Mode);
  const struct {
    Game::SequenceMenuInfo::SequenceMode First;
    Ka2Mode Second;
    Ka2MenuMode SecondMenu;
    bool IsProposed;
  } cases[] = {{TitleMenu, {}, {}, true},
               {MainMenu, {}, {}, true},
               {NewGame, {}, {}, false},
               {LoadGame, Ka2Mode::ESequence_Type_MainScript, {}, false},
               {{}, Ka2Mode::ESequence_Type_MainScript, Ka2MenuMode::EMainMenuStateMainSelect, true},
               {{}, Ka2Mode::ESequence_Type_Title, {}, true}};
  for (auto& [first, second, menu, isProposed] : cases) {
    SCOPED_TRACE(fmt::format("{} {} {}", int(first), int(second), int(menu)));
    frame->UpdateSequence.Mode = int(first);
    frame->Ka2HsSequence.Mode = second;
    frame->Ka2HsMainMenu.Mode = menu;
    auto checkAndDecline = [&, isProposed = isProposed] {
      Play(0.5);
      auto expected = isProposed ? GetPopup()->YesButton : GetPopup()->NoButton;
      EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(expected->GetObject()));
      GetPopup()->NoButton->Press();
      Play(1);
    };
    OpenPage("");
    GetRow(0)->GetObject().Get<Button>()->Press();
    checkAndDecline();
    QuitPage::Ask();
    checkAndDecline();
    Browser::Back();
    Play(1);
  }
}

/// The player needn't move past older saves each time, and can't overwrite a save by pressing quickly.
TEST_F(SaveDataSelectPageTest, KeysBeginWhereNothingIsLost) {
  const struct {
    std::vector<int> Slots;  // slots that have a save; 0 is the autosave
    const char* Query;
    int Row;
  } cases[] = {{{}, "?mode=save", 0},        {{1, 3}, "?mode=save", 1}, {{0, 1}, "?mode=save", 2},
               {{0, 1, 2}, "?mode=save", 3}, {{0, 1}, "", 0},           {{2}, "", 1}};
  for (auto& [slots, query, row] : cases) {
    manager_->DeleteAllSaveData();
    for (int slot : slots) manager_->Save(slot, {.Data = "state"});
    EventSystem::BeginNavigating();
    OpenPage(query);
    EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(GetRow(row)->GetObject())) << query << row;
    Browser::Back();
    Play(1);
  }
}

TEST_F(SaveDataSelectPageTest, TellsTheCoreOnceWhatWasChosen) {
  manager_->Save(1, {.Data = "state"});
  manager_->SaveBinary(2, Dump(Game::SaveData{.Compressed = true, .Data = "no stream", .IsSmartphone = true}));
  struct Case {
    const char *Description, *Query;
    int Row;  // the row that is tapped; 0 is slot 1, since there is no autosave
    const char* Question;
    bool IsYes, BeginsAtYes, ClosesPage;
    Game::SaveDataSelectRequest Sent;
  };
  const Case cases[] = {
      {"saved anew", "?mode=save", 2, "セーブ", true, true, true, {.Selected = true, .SlotNumber = 3}},
      {"saved over another", "?mode=save", 0, "上書き", true, false, true, {.Selected = true, .SlotNumber = 1}},
      {"not saved", "?mode=save", 0, "上書き", false, false, false, {}},
      {"loaded", "", 0, "読み込み", true, false, true, {.Selected = true, .Data = "state", .SlotNumber = 1}},
      {"an empty slot", "", 2, "", false, false, false, {}},
      {"damaged", "", 1, "読み込み", true, false, false, {}},
  };
  for (auto& [description, query, row, question, isYes, beginsAtYes, closesPage, sent] : cases) {
    SCOPED_TRACE(description);
    OpenPage(query);
    GetRow(row)->GetObject().Get<Button>()->Press();
    Play(0.5);
    ASSERT_EQ(bool(GetPopup()), *question != 0);
    if (auto popup = GetPopup()) {
      EXPECT_NE(popup->MessageObj->Text.find(question), std::string::npos);
      auto first = beginsAtYes ? popup->YesButton : popup->NoButton;
      EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(first->GetObject()));
      (isYes ? popup->YesButton : popup->NoButton)->Press();
      Play(1);
    }
    if (auto notice = GetPopup()) {
      EXPECT_EQ(notice->MessageObj->Text, "このデータは読み込めません。");
      notice->YesButton->Press();
      Play(1);
    }
    auto requests = TakeRequests<Game::SaveDataSelectRequest>();
    EXPECT_EQ(requests.empty(), !closesPage);
    if (!closesPage) {
      Browser::Back();
      Play(1);
      requests = TakeRequests<Game::SaveDataSelectRequest>();
    }
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].Selected, sent.Selected);
    EXPECT_EQ(requests[0].SlotNumber, sent.SlotNumber);
    EXPECT_EQ(requests[0].Data, sent.Data);
  }
}

}  // namespace Kas
