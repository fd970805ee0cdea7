#include "core/Preferences.h"
#include "engine/ui/EventSystem.h"
#include "input/VirtualInputManager.h"
#include "protocol/Handlers.h"
#include "protocol/game/System.h"
#include "save/OptionManager.h"
#include "screens/menus/Ka1ChapterSelectMainDialogView.h"
#include "screens/menus/Ka1SelectLanguageView.h"
#include "screens/menus/SequenceView.h"
#include "screens/menus/SqExtraMenu.h"
#include "tests/ui/MainUiTest.h"
#include "ui/GameViews.h"

namespace Kas {

using enum Game::KaCtrl;
using Controls = std::vector<Game::KaCtrl>;

class SequenceViewTest : public MainUiTest {
 protected:
  SequenceViewTest() {
    Open<Component>("ui/Managers");
    Tap({});  // the player uses touch, whatever came before
    view = Load<SequenceView>("SequenceView");
    frame.Ka1MainMenu.Mode = Game::Ka1MainMenu::Mode::ModeMainMenuMain;
    frame.Ka1ChapterSelect.Mode = Game::Ka1ChapterSelect::Mode::ModeChapterSelectMain;
    frame.Ka1ExtraMain.Mode = Game::Ka1ExtraMain::Mode::ModeExtraMainMain;
    frame.Ka1Option.Mode = Game::Ka1Option::Mode::ModeOptionMain;
  }
  ~SequenceViewTest() override { GameViews::Clear(); }

  template <class T>
  Ref<T> Load(const std::string& name) {
    auto& object = Templates::Get("menus/" + name).Copy(*AppBrowser::GetViewHolder());
    GameViews::Add(name, object);
    return object.Get<T>();
  }

  void Play(double seconds = 0) {
    double end = Time::Game + seconds;
    do {
      for (auto& entry : GameViews::GetAll()) entry.View->UpdateView(frame);
      AppBrowser::ShowCurtain(false);
      Scene::Step();
    } while (Time::Game < end);
  }
  void Enter(int mode, double seconds = 0.6) {
    frame.UpdateSequence.Mode = mode;
    Play(seconds);
  }
  template <class M>
  void Send(const M& message) {
    Handlers::Find(M::GetMessageType())->Process(AnyMessage::Copy(message));
  }
  void SetMenu(int target, const std::vector<int>& flags) {
    Game::SequenceMenuInfo info{.Target = Game::SequenceMenuInfo::SequenceMode(target)};
    for (int flag : flags) info.Items.push_back({.Id = int(info.Items.size()), .Flag = flag});
    Send(info);
  }
  void Press(const std::string& name) { view->GetObject().GetDescendant(name).Get<Button>()->Press(); }
  void Answer(bool isYes) {
    Play(0.5);
    auto& button = ScreenLocker::Instance->WindowTop->GetDescendant(isYes ? "Answer:true" : "Answer:false");
    Tap(button.Get<Rect>()->GetWorldCenter());
    Play(0.5);
  }

  /// Returns the choices since the last call, such as "1 2 !2". "!" marks a confirmed choice.
  std::string TakeChoices() {
    std::string choices;
    for (auto& request : TakeRequests<Game::SequenceViewRequest>())
      choices += (request.Enter ? "!" : "") + std::to_string(request.SelectId) + " ";
    return choices;
  }

  Ref<SequenceView> view;
  Game::UpdateFrame frame;
};

TEST_F(SequenceViewTest, TheMainMenuTellsWhereTheChosenRowLeads) {
  constexpr auto menu = Game::SequenceMenuInfo::SequenceMode::MainMenu;
  Send(Game::SequenceMenuInfo{.Target = menu,
                              .Items = {{.Id = 0, .Flag = 1}, {.Id = 1, .Name = "The ferry", .Flag = 1}}});
  Enter(int(menu));
  auto place = view->GetObject().GetDescendant("MainMenu").ResolveName("Place").Get<Label>();
  for (auto& [row, text] : {std::pair("MainMenu/Row:1", "The ferry"), {"MainMenu/Row:0", ""}}) {
    Press(row);
    Play();
    EXPECT_EQ(place->Text, text);
  }
}

TEST_F(SequenceViewTest, TheMainMenuConfirmsUnlockedEntriesOnce) {
  SetMenu(9, {1, 1, 0, 1, 1});
  Enter(9);
  EXPECT_EQ(TakeRequests<Game::OptionRequest>().size(), 1u);
  Press("MainMenu/Row:2");
  Press("MainMenu/Go");  // a locked entry has no such button
  Press("MainMenu/Row:3");
  Press("MainMenu/Go");
  Press("MainMenu/Go");
  EXPECT_EQ(TakeChoices(), "2 3 !3 ");
  TakeControls();

  Send(Game::SystemDialogInfo{.Message = "Really?"});
  Answer(false);
  EXPECT_EQ(TakeControls(), (Controls{CtrlMenuBack}));
  Press("MainMenu/Go");
  Send(Game::SystemDialogInfo{.Message = "Really?"});
  Answer(true);
  EXPECT_EQ(TakeControls(), (Controls{CtrlMenuEnter}));
  EXPECT_EQ(TakeChoices(), "!3 ");

  Set(SequenceView::ShortageNotices, {"not enough"});
  Send(Game::SystemDialogInfo{.Message = "There is not enough of it."});
  Play(0.5);
  EXPECT_FALSE(ScreenLocker::Instance->WindowTop->GetDescendant("Answer:false").IsActive());
  Answer(true);
  EXPECT_EQ(TakeControls(), (Controls{CtrlMenuEnter}));

  AppBrowser::Instance->OnBackButtonClick();
  EXPECT_EQ(TakeControls(), (Controls{CtrlMenuBack}));
  frame.Ka1MainMenu.Mode = Game::Ka1MainMenu::Mode::ModeMainMenuFrameOut;
  Play(0.5);
  EXPECT_FALSE(view->Contents->IsActive());

  for (int i = 0; i < 2; ++i) {  // the second time, the menu gets no frame in which the core leaves it
    Enter(12);
    Enter(9, 0);  // the mode of the menu itself hasn't changed yet
    frame.Ka1MainMenu.Mode = Game::Ka1MainMenu::Mode::ModeMainMenuMain;
    Play(0.5);
    EXPECT_TRUE(view->MainMenu->GetObject().IsActiveInScene());
    frame.Ka1MainMenu.Mode = Game::Ka1MainMenu::Mode::ModeMainMenuFrameOut;
  }
}

TEST_F(SequenceViewTest, TheChaptersStayWhenACoreComesBackWhileItStillFades) {
  SetMenu(11, {1, 1});
  frame.KaFade.Sync = 1;
  Enter(11);
  EXPECT_TRUE(view->ChapterMenu->GetObject().IsActiveInScene());
  frame.KaFade.Sync = 0;
  Play();
  frame.KaFade.Sync = 1;
  Play(0.6);
  EXPECT_FALSE(view->ChapterMenu->GetObject().IsActiveInScene());
}

TEST_F(SequenceViewTest, KeysChooseByMovingAndConfirmByPressing) {
  SetMenu(9, {1, 1, 0, 1, 1});
  Enter(9);
  EventSystem::Highlight(view->MainMenu->ListItem[0]->GetObject());
  EXPECT_EQ(TakeChoices(), "");
  for (int i = 0; i < 2; ++i) {
    EventSystem::SendMove({0, -1});
    EventSystem::SendSubmit();
  }
  EXPECT_EQ(TakeChoices(), "1 !1 2 ");
}

TEST_F(SequenceViewTest, AChapterBeginsWithItsDifficulty) {
  static int sounds = 0;
  Set(FrameHooks::PlaySound, {});
  FrameHooks::PlaySound.Set([](int, int) { ++sounds; });
  SetMenu(11, {1, 1, 1});
  EXPECT_EQ(TakeChoices(), "0 0 0 ");
  EXPECT_EQ(sounds, 0) << "no sound is played before the player chooses";
  Enter(11);
  for (bool hasChosen : {false, true}) {
    Send(Game::DiffChapterMenuDialogInfo{.Open = true});
    Play(0.6);
    EXPECT_FALSE(view->ChapterMenu->ListItem[1]->GetObject().Get<Button>()->IsInteractable());
    if (hasChosen) {
      Press("DifficultyMenu/Reasoning:2");
      Press("DifficultyMenu/Action:3");
      Send(Game::DiffChapterMenuDialogInfo{.Open = true});  // the same question
      Play(0.6);
    }
    Press("DifficultyMenu/Answer:true");
    for (double seconds : {0.1, 0.6}) {
      Send(Game::DiffChapterMenuDialogInfo{.Open = false});  // the question is over
      Play(seconds);
    }
    EXPECT_EQ(TakeChoices(), hasChosen ? "18 50 !50 " : "!17 ");
    EXPECT_FALSE(view->DifficultyMenu->GetObject().IsActive());
  }
  Send(Game::DiffChapterMenuDialogInfo{.Open = true});
  Play(0.6);
  TakeControls();
  AppBrowser::Instance->OnBackButtonClick();  // closes the dialog, not the list
  Play(0.6);
  EXPECT_EQ(TakeControls(), (Controls{CtrlMenuBack}));
  EXPECT_TRUE(view->ChapterMenu->GetObject().IsActive());

  Send(Game::SystemDialogInfo{.Message = "Begin?"});
  Play(0.5);
  ScreenLocker::Instance->WindowTop->GetDescendant("Answer:true").Get<Button>()->Press();
  Enter(23, 0.05);
  EXPECT_TRUE(view->ChapterMenu->GetObject().IsActive());  // it still has to fade out
  Play(0.5);
  EXPECT_FALSE(view->Contents->IsActive());
}

TEST_F(SequenceViewTest, AChapterOpensOnlyThePartsThatItHas) {
  constexpr int prologue = 0, epilogue = 7;
  struct {
    int Chapter, ClosedParts;
    std::string Expected;
  } cases[] = {{3, 0, "1111"}, {3, 0b1010, "1 1 "}, {3, 0b1110, "1   "}, {prologue, 0, "1000"}, {epilogue, 0, "1000"}};
  auto chapters = Load<Ka1ChapterSelectMainDialogView>("Ka1ChapterSelectMainDialogView");
  for (auto& [chapter, closed, expected] : cases) {
    frame.Ka1ChapterMenuMain = {
        .Mode = Game::Ka1ChapterMenuMain::Mode::ModeChapterSelectMainIn, .Chapter = chapter, .ClosedParts = closed};
    Play(0.5);
    std::string open;
    for (auto& row : chapters->Dialog->ListItem)
      open += !row->GetObject().IsActive() ? ' ' : row->Interactable ? '1' : '0';
    EXPECT_EQ(open, expected) << chapter;
    frame.Ka1ChapterMenuMain = {};
    Play(0.5);
  }
}

/// A core may ask in the same frame in which it changes its mode.
TEST_F(SequenceViewTest, TheDifficultyIsAskedUntilItIsAnswered) {
  SetMenu(9, {1, 1, 0, 1, 1});
  Enter(9);
  Send(Game::DiffChapterMenuDialogInfo{});
  for (int mode : {11, 5, 0}) {
    Enter(mode);
    EXPECT_TRUE(view->DifficultyMenu->GetObject().IsActiveInScene()) << mode;
  }
  Press("DifficultyMenu/Answer:true");
  Play(0.1);
  Send(Game::DiffChapterMenuDialogInfo{});  // while it closes
  Play(0.6);
  EXPECT_TRUE(view->DifficultyMenu->GetObject().IsActiveInScene());
  Press("DifficultyMenu/Answer:true");
  Play(0.6);
  EXPECT_FALSE(view->Contents->IsActive());
}

/// The core also begins at the first row: it is only notified of rows that the player chooses.
TEST_F(SequenceViewTest, MenusBeginAtTheFirstRow) {
  SetMenu(9, {1, 1, 1, 1, 1});
  Enter(9);
  Press("MainMenu/Row:3");
  Enter(12);
  Press("ExtraMenu/Row:2");
  Enter(13);
  Enter(12);
  EXPECT_TRUE(view->ExtraMenu->GetObject().GetDescendant("Row:0/Chosen").IsActive());
  Enter(9);
  EXPECT_TRUE(view->MainMenu->ListItem[0]->SelectBg->IsActive());
  EXPECT_EQ(TakeChoices(), "3 2 ");
  Press("MainMenu/Go");
  EXPECT_EQ(TakeChoices(), "!0 ");
}

/// A window over a list takes the focus of keys and pad, and returns it to the same row.
TEST_F(SequenceViewTest, KeysContinueInAListOnceAWindowOverItHasClosed) {
  using Window = decltype(frame.Ka1ChapterMenuMain.Mode);
  SetMenu(11, {1, 1, 1, 1, 1});
  Enter(11);
  auto& rows = view->ChapterMenu->ListItem;
  EventSystem::Highlight(rows[0]->GetObject());
  for (int i = 0; i < 2; ++i) EventSystem::SendMove({0, -1});
  auto chapters = Load<Ka1ChapterSelectMainDialogView>("Ka1ChapterSelectMainDialogView");
  frame.Ka1ChapterSelect.Mode = {};
  frame.Ka1ChapterMenuMain = {.Mode = Window::ModeChapterSelectMainIn, .Chapter = 3};
  Play(0.5);
  EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(chapters->Dialog->ListItem[0]->GetObject()));
  frame.Ka1ChapterSelect.Mode = Game::Ka1ChapterSelect::Mode::ModeChapterSelectMain;
  frame.Ka1ChapterMenuMain = {.Mode = Window::ModeChapterSelectMainOut, .Chapter = 3};
  Play(0.5);
  EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(rows[2]->GetObject()));
}

TEST_F(SequenceViewTest, TheCoreIsToldOfTheFirstSketchToo) {
  frame.UpdateGallery.Mode = 1;
  Enter(15);
  auto rows = view->ArtworkGallery->GetObject().GetAllInChildren<SequenceInfoParam>();
  for (size_t row : {0u, 0u, 1u, 1u, 0u}) rows[row]->GetObject().Get<Button>()->Press();
  EXPECT_EQ(TakeChoices(), fmt::format("{0} {1} {0} ", rows[0]->Id, rows[1]->Id));

  Send(Game::UpdateExtraModeItem{.Target = Game::ExtraModeInitialState::Gallery::ArtWorks, .Item = {.Id = 1}});
  Press("ArtworkGallery/Do");  // sends the row's id, not the picture's number
  EXPECT_EQ(TakeChoices(), fmt::format("!{} ", rows[0]->Id));
}

/// A core may change its mode with each sketch.
TEST_F(SequenceViewTest, KeysTurnOneSketchAfterTheOther) {
  frame.UpdateGallery.Mode = 4;
  Enter(15);
  EventSystem::Highlight(view->ArtworkGallery->GetObject().ResolveName("Left"));
  for (int mode : {5, 4}) {
    EventSystem::SendSubmit();
    frame.UpdateGallery.Mode = mode;
    Play(0.6);
  }
  EXPECT_EQ(TakeChoices(), "-99 -99 ");
}

TEST_F(SequenceViewTest, BackLeadsOutOfAnEveningThatIsWatchedAgain) {
  Send(Game::ExtraModeInitialState{.Target = Game::ExtraModeInitialState::Gallery::Event,
                                   .Items = {{.Id = 4, .Flag = 3}, {.Id = 5, .Flag = 3}}});
  frame.UpdateGallery.Mode = 3;
  Enter(13);
  AppBrowser::Instance->OnBackButtonClick();
  EXPECT_EQ(TakeChoices(), "4 ") << "the back button leads out";
  for (bool isLogOpen : {false, true}) {
    frame.ScriptCtr.MenuState = isLogOpen ? 3 : 0;
    Play(0.6);
    VirtualInputManager::HasTappedBack = true;
    Play();
    VirtualInputManager::HasTappedBack = false;
    EXPECT_EQ(TakeChoices(), isLogOpen ? "" : "4 ") << "a pad's short press leads out, unless the log is open";
    EXPECT_EQ(AppBrowser::IsBackButton(), !isLogOpen)
        << "the back button is hidden while the log is open, which has its own";
  }
}

TEST_F(SequenceViewTest, LockedExtrasCantBeEntered) {
  for (bool isKnown : {false, true}) {
    frame.UpdateSequence.LotterboxFlag = isKnown;
    Enter(12);
    for (int row : {4, 7}) Press("ExtraMenu/Row:" + std::to_string(row));
    Press("ExtraMenu/Row:4");
    Press("ExtraMenu/Go");
    EXPECT_EQ(TakeChoices(), isKnown ? "4 7 4 !4 " : "4 7 4 ");
    Play(0.5);
    EXPECT_EQ(view->ExtraMenu->GetObject().IsActive(), !isKnown);
    Enter(5);
  }
}

TEST_F(SequenceViewTest, OptionsCanBeLeftOnceTheyAreOpen) {
  Enter(7, 0.8);
  TakeControls();
  Press("OptionMenu/Close");
  EXPECT_TRUE(TakeControls().empty());
  Play(0.3);
  Press("OptionMenu/Close");
  EXPECT_EQ(TakeControls(), (Controls{CtrlMenuBack}));
}

TEST_F(SequenceViewTest, LanguagesAreStoredWhenTheyChange) {
  auto screen = Load<Ka1SelectLanguageView>("Ka1SelectLanguageView");
  struct Case {
    const char *Text, *Voice;
    const char* StoredText;
    int StoredVoice;
    bool IsNoticeShown;
  };
  const Case cases[] = {
      {"Text:1", "Voice:0", "", 0, false}, {"Text:1", "Voice:1", "", 1, false}, {"Text:0", "Voice:1", "En", 1, true}};
  Preferences::Delete("GameSetting.Lang");
  OptionManager::Instance->VoiceKind = 0;
  for (auto& [text, voice, storedText, storedVoice, isNoticeShown] : cases) {
    SCOPED_TRACE(text + std::string(voice));
    frame.Ka1LanguageSelect.Mode = Game::Ka1LanguageSelect::Mode::ModeLanguageSelectMain;
    Play(0.6);
    TakeControls();
    for (auto* name : {text, voice, "Answer:true"}) {
      screen->GetObject().GetDescendant(name).Get<Button>()->Press();
      Play(0.6);
    }
    EXPECT_EQ(TakeControls(), (Controls{CtrlMenuEnter}));
    EXPECT_EQ(Preferences::GetText("GameSetting.Lang"), storedText);
    EXPECT_EQ(OptionManager::Instance->VoiceKind, storedVoice);
    EXPECT_EQ(ScreenLocker::HasModal(), isNoticeShown);
    frame.Ka1LanguageSelect.Mode = Game::Ka1LanguageSelect::Mode::ModeLanguageSelectInit;
    Play(0.6);
  }
  Preferences::Delete("GameSetting.Lang");
}

}  // namespace Kas
