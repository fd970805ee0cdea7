#include "core/GameSetting.h"
#include "protocol/game/Adventure.h"
#include "protocol/game/ScriptFlags.h"
#include "protocol/game/System.h"
#include "save/OptionManager.h"
#include "save/SaveDataManager.h"
#include "screens/pocketbook/Ka2PbOptionView.h"
#include "screens/pocketbook/Ka2PocketbookView.h"
#include "tests/content/MasterTables.h"
#include "tests/ui/MainUiTest.h"
#include "ui/GameViews.h"

namespace Kas {

using enum GameKa2::Ka2PocketBook::Mode;

class Ka2PocketbookViewTest : public MainUiTest {
 protected:
  using Page = GameKa2::Ka2PocketBook::Mode;

  Ka2PocketbookViewTest() {
    Set(GameSetting::IsKa1, false);
    OpenUi("car");
    Templates::Get("ui/Managers").Copy(Scene::GetRoot());
    auto& object = Templates::Get("pocketbook/Ka2PocketbookView").Copy(*AppBrowser::GetViewHolder());
    GameViews::Add("Ka2PocketbookView", object);
    view = object.Get<Ka2PocketbookView>();
    frame.Ka2ScriptData.FlgData = {Game::SCDATA_FLG_PB_OPEN};
    frame.Ka2PocketBook.PbEventState.resize(10);
    frame.Ka2PocketBook.PbMenuState.resize(10);
  }
  ~Ka2PocketbookViewTest() override { GameViews::Clear(); }

  void Play(double seconds = 0) {
    double end = Time::Game + seconds;
    do {
      view->UpdateView(frame);
      AppBrowser::ShowCurtain(false);
      Scene::Step();
    } while (Time::Game < end);
  }
  /// Opens a page in one of its modes, as the core does.
  void OpenPage(Page page, int mode) { OpenPage(page, page, mode); }
  void OpenPage(Page page, Page purpose, int mode) {
    frame.ScriptCtr.MenuState = int(purpose);
    SetMode(page, mode, 0.7);
  }
  void SetMode(Page page, int mode, double seconds = 0) {
    frame.Ka2PocketBook.PbEventState.at(size_t(page)) = mode;
    Play(seconds);
  }

  Ref<Ka2PocketbookView> view;
  Game::UpdateFrame frame;
};

TEST_F(Ka2PocketbookViewTest, TheFirstPageOffersWhatTheStoryAllows) {
  using namespace Game;
  constexpr int all = SCDATA_FLG_PB_OPEN | SCDATA_FLG_PB_MAP | SCDATA_FLG_PB_KOTODAMA | SCDATA_FLG_PB_CONTROL;
  struct Case {
    const char* Description;
    void (*Change)(UpdateFrame& frame);
    const char* Offered;
  };
  auto inTrial = [](UpdateFrame& frame, int mode) { frame.Ka2HsTrial.Mode = decltype(frame.Ka2HsTrial.Mode)(mode); };
  static auto setTrial = inTrial;
  const Case cases[] = {
      {"all, while somebody speaks", [](auto&) {},
       "Map Tickets Gifts People Rules Matchbox System Auto Log View Help "},
      {"nothing learned yet", [](auto& f) { f.Ka2ScriptData.KotodamaNumGet = 0; },
       "Map Gifts People Rules Matchbox System Auto Log View Help "},
      {"no friends yet, and silence", [](auto& f) { f.Ka2Savedata = {}, f.ScriptCtr.FlashAnimCtr = {}; },
       "Map Tickets System Log Help "},
      {"no book yet", [](auto& f) { f.Ka2ScriptData.FlgData = {SCDATA_FLG_PB_MAP}, f.Ka2Lotterbox.Mode = 1; },
       "Auto Log View "},
      {"beside the prize machine", [](auto& f) { f.Ka2Lotterbox.Mode = 20; }, "Gifts Auto View Help "},
      {"in the debate", [](auto& f) { setTrial(f, 21); }, "Tickets Gifts People Rules Matchbox System Log Help "},
      {"between its rounds", [](auto& f) { setTrial(f, 22), f.ScriptCtr.FlashAnimCtr = {}; },
       "Tickets Gifts People Rules Matchbox System Auto Log View Help "},
      {"on the trolley", [](auto& f) { setTrial(f, 146); }, "Tickets Gifts People Rules Matchbox System Log Help "},
      {"after the duel", [](auto& f) { setTrial(f, 211); },
       "Tickets Gifts People Rules Matchbox System Auto Log View Help "},
      {"the drawings are told", [](auto& f) { f.Ka2ClimaxInfer.Mode = 304; },
       "Map Tickets Gifts People Rules Matchbox System Auto Log Help "},
      {"the drawings are told, and a duel begins",
       [](auto& f) { f.Ka2ClimaxInfer.Mode = 304, setTrial(f, 200), f.ScriptCtr.FlashAnimCtr = {}; },
       "Tickets Gifts People Rules Matchbox System Log Help "},
      {"as somebody else", [](auto& f) { f.Ka2ScriptData.WakData.assign(25, 1); },
       "Map Rules System Auto Log View Help "},
      {"snowed in", [](auto& f) { f.ScriptCtr.GameMode = 1, f.ScriptCtr.SurvivalMode = 300; },
       "Tickets Gifts People Rules Matchbox System Auto Log View "},
  };
  frame.Ka2ScriptData.FlgData = {all};
  frame.Ka2ScriptData.KotodamaNumGet = 1;
  frame.Ka2Savedata.Ka2AdventureData.ProfLevel = {0, 1};
  frame.ScriptCtr.FlashAnimCtr = {0, 0, 0, 0, 0, 1};
  OpenPage(EPocketBookMenuTop, 2);
  const auto baseFrame = frame;
  for (auto& [description, change, offered] : cases) {
    frame = baseFrame;
    change(frame);
    Play();
    std::string names;
    for (auto& button : view->Top->Buttons)
      if (button->Interactable && button->GetObject().Name != "AutoOn") names += button->GetObject().Name + " ";
    EXPECT_EQ(names, offered) << description;
  }
}

TEST_F(Ka2PocketbookViewTest, TheFirstPageTakesTapsOnlyWhileItStands) {
  using PbMode = GameKa2::Ka2PbRequest::PbMode;
  OpenPage(EPocketBookMenuTop, 1);
  view->Top->OnMapButtonClick();
  EXPECT_FALSE(AppBrowser::IsBackButton());
  SetMode(EPocketBookMenuTop, 2, 0.3);
  EXPECT_TRUE(AppBrowser::IsBackButton());
  view->Top->OnMapButtonClick();
  auto requests = TakeRequests<GameKa2::Ka2PbRequest>();
  ASSERT_EQ(requests.size(), 2u);
  EXPECT_TRUE(requests[0].Mode == PbMode::Top && requests[1].Mode == PbMode::Map);
  TakeControls();
  view->Top->OnHelpButtonClick();
  EXPECT_EQ(TakeRequests<Game::HelpRequest>().size(), 1u);
  EXPECT_EQ(TakeControls(), (std::vector{Game::KaCtrl::CtrlMenuBack}));

  SetMode(EPocketBookMenuTop, 4, 0.1);
  view->Top->OnMapButtonClick();
  view->Top->OnBackClick();
  EXPECT_TRUE(TakeRequests<GameKa2::Ka2PbRequest>().empty() && TakeControls().empty());
  frame.ScriptCtr.MenuState = int(EPocketBookMenuNone);
  Play();
  EXPECT_FALSE(view->Top->GetObject().IsActive() || view->GetState().Active);

  for (int visit : {1, 2}) {  // the core skips the earlier modes
    OpenPage(EPocketBookMenuTop, 2);
    EXPECT_EQ(TakeRequests<GameKa2::Ka2PbRequest>().size(), 1u)
        << "the core gets the request for which it waits, at visit " << visit;
    frame.ScriptCtr.MenuState = int(EPocketBookMenuNone);
    Play();
  }
}

TEST_F(Ka2PocketbookViewTest, TheSystemPageAsksTheCoreAndWaitsForIt) {
  auto& page = *view->System;
  OpenPage(EPocketBookMenuSystem, 3);
  EXPECT_FALSE(page.MenuInput->Interactable);
  SetMode(EPocketBookMenuSystem, 5, 0.5);
  EXPECT_TRUE(page.MenuInput->Interactable && page.SaveButton->Interactable);
  Set(SaveDataManager::AutoSaveEnabled, false);
  Play();
  EXPECT_FALSE(page.SaveButton->Interactable);
  Set(SaveDataManager::AutoSaveEnabled, true);

  auto& menu = frame.Ka2PocketBook.PbMenuState[8];
  page.OnTitleButtonClick();
  menu = 5;
  Play(0.1);
  EXPECT_FALSE(page.MenuInput->Interactable || page.SaveButton->IsInteractable());
  EXPECT_FALSE(page.SaveButton->GetObject().ResolveName("Lock").IsActive())
      << "no lock is shown while the page asks the core";
  EXPECT_TRUE(page.TitleBackDialog->ResolveName("Answer:false").Get<Button>()->IsInteractable());
  AppBrowser::Instance->OnBackButtonClick();  // counts as no
  menu = 0;
  Play(0.1);
  EXPECT_TRUE(page.SaveButton->IsInteractable());
  EXPECT_FALSE(page.TitleBackDialog->IsActive());
  EXPECT_EQ(TakeRequests<GameKa2::Ka2SystemRequest>().size(), 1u);

  SetMode(EPocketBookMenuSystem, 10, 0.5);  // the options cover the page, and close before the core is back
  EXPECT_EQ(page.MenuInput->Alpha, 1);
  EXPECT_FALSE(EventSystem::WantsNavigation()) << "keys belong to the options";
  SetMode(EPocketBookMenuSystem, 3);
  EXPECT_EQ(page.MenuInput->Alpha, 1) << "the page stays visible, and doesn't open again";
  SetMode(EPocketBookMenuSystem, 5, 0.5);
  EXPECT_EQ(page.MenuInput->Alpha, 1);

  menu = 4;  // some cores report that the options are open
  SetMode(EPocketBookMenuSystem, 10, 0.1);
  page.PressAfterReturn("Title");
  SetMode(EPocketBookMenuSystem, 5, 0.1);
  menu = 0;
  Play(0.1);
  EXPECT_TRUE(page.TitleBackDialog->IsActive());
  page.OnTitleBackNoButton();

  for (int last : {7, 5}) {
    page.OnLoadButtonClick();
    SetMode(EPocketBookMenuSystem, last, 0.1);
    SetMode(EPocketBookMenuSystem, 0, 1);  // the core starts again
    EXPECT_FALSE(page.GetObject().IsActive());
    OpenPage(EPocketBookMenuTop, 2);
    OpenPage(EPocketBookMenuSystem, 5);
    EXPECT_EQ(page.MenuInput->Alpha, 1);
  }

  page.OnTitleBackYesButton();
  Play(1);  // the core takes its time
  SetMode(EPocketBookMenuSystem, 0);
  OpenPage(EPocketBookMenuTop, 2);
  OpenPage(EPocketBookMenuSystem, 5);
  EXPECT_EQ(page.MenuInput->Alpha, 1);

  OpenPage(EPocketBookMenuTop, 2);
  OpenPage(EPocketBookMenuSystem, 3);
  SetMode(EPocketBookMenuSystem, 5, 0.1);
  frame.Ka2ScriptData.FlgData = {};  // a part of the story without the book
  Play();
  EXPECT_FALSE(page.GetObject().IsActive());
  frame.Ka2ScriptData.FlgData = {Game::SCDATA_FLG_PB_OPEN};
  Play();
  EXPECT_TRUE(page.GetObject().IsActive());
}

/// If the player closes the settings with the back button, the next press doesn't leave the page behind them.
TEST_F(Ka2PocketbookViewTest, KeysGoToTheSettingsAndComeBack) {
  auto& options = Templates::Get("pocketbook/Ka2PbOptionView").Copy(*AppBrowser::GetViewHolder());
  GameViews::Add("Ka2PbOptionView", options);
  auto play = [&](bool areOpen) {
    frame.Ka2PbOption.Mode = decltype(frame.Ka2PbOption.Mode)(areOpen ? 6 : 0);
    frame.Ka2PocketBook.PbEventState[size_t(EPocketBookMenuSystem)] = areOpen ? 10 : 5;
    for (int i = 0; i < 30; ++i) {
      options.Get<Ka2PbOptionView>()->UpdateView(frame);
      Play();
    }
  };
  auto isIn = [](const Object& page) {
    auto selected = EventSystem::GetSelected();
    return selected && EventSystem::IsWithin(*selected, page);
  };
  EventSystem::BeginNavigating();
  OpenPage(EPocketBookMenuSystem, 5);
  for (int visit = 0; visit < 2; ++visit) {
    play(true);
    EXPECT_TRUE(isIn(options)) << visit;
    EventSystem::SendMove({1, 0});
    play(true);
    EventSystem::Select(EventSystem::BackButton);
    play(true);
    EXPECT_EQ(EventSystem::GetSelected(), EventSystem::BackButton) << visit;
    play(false);
    EXPECT_TRUE(isIn(view->System->GetObject())) << visit;
  }
}

TEST_F(Ka2PocketbookViewTest, ATicketIsReadAndHandedToTheStory) {
  using enum GameKa2::Ka2PbKotodama::Mode;
  using Request = GameKa2::Ka2KotodamaViewRequest;
  auto& page = *view->Kotodama;
  page.Fill(
      {.KotodamaList = {{.Id = 5, .Name = "Two cups"}, {.Id = 7, .Name = "Bread"}, {.Id = 9, .Name = "The goat"}}});
  OpenPage(EPocketBookMenuKotodama, int(EPbKotodamaStateFrameIn));
  SetMode(EPocketBookMenuKotodama, int(EPbKotodamaStateMain), 0.3);
  EXPECT_TRUE(AppBrowser::IsBackButton());
  EXPECT_FALSE(page.SelectWidget->IsActive());

  auto& rows = page.List->GetRows();
  for (int row : {0, 2}) page.OnClickListButton(rows[size_t(row)]->GetObject());  // the first row is chosen already
  auto requests = TakeRequests<Request>();
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_EQ(requests[0].SelectId, 9);
  EXPECT_EQ(page.List->SelectId, 5);  // until the core moves its cursor
  for (auto [cursor, chosen] : {std::pair(2, 9), {30, 9}, {-1, 9}, {1, 7}}) {
    frame.Ka2Progress.SelectCursor = cursor;
    Play();
    EXPECT_EQ(page.List->SelectId, chosen) << cursor;
  }

  page.SetDetailView({.Name = "Old bread", .Desc = "Crumbs."});  // before the core's cursor gets there
  frame.Ka2Progress.SelectCursor = 2;
  Play(0.1);
  EXPECT_EQ(page.List->ChosenNames[0]->Text, "Old bread");
  frame.Ka2PocketBook.PbEventState.at(size_t(EPocketBookMenuKotodama)) = int(EPbKotodamaStateFrameOut);
  page.SetDetailView({.Name = "Old bread", .Desc = "Crumbs."});
  OpenPage(EPocketBookMenuTop, 2);
  frame.Ka2Progress.SelectCursor = 1;
  OpenPage(EPocketBookMenuKotodama, int(EPbKotodamaStateMain));
  EXPECT_EQ(page.List->ChosenNames[0]->Text, page.List->GetRows()[1]->Name)
      << "the chosen row's name is shown, not that of the last visit";

  SetMode(EPocketBookMenuKotodama, int(EPbKotodamaStateDetailChangeWait), 1);
  page.SetDetailView({.Id = 7, .Name = "Bread", .Desc = "Crumbs."});
  SetMode(EPocketBookMenuKotodama, int(EPbKotodamaStateDetailMain), 0.1);
  EXPECT_TRUE(page.List->DetailWidget->GetObject().IsActive() && !page.List->ListWidget->GetObject().IsActive());
  EXPECT_FALSE(page.BackToListButton->IsActive());  // the arrow that all pages have is used instead
  TakeControls();
  page.OnClickLeft();
  page.OnClickRight();  // both arrows at once lead nowhere
  Play();
  page.OnClickRight();
  Play();
  EXPECT_EQ(TakeControls(), (std::vector{Game::KaCtrl::CtrlR}));
  SetMode(EPocketBookMenuKotodama, int(EPbKotodamaStateMainChangeWait), 1);
  EXPECT_TRUE(page.List->ListWidget->GetObject().IsActive() && !page.List->DetailWidget->GetObject().IsActive());

  Set(Ka2State::HasPostedTruth, false);
  SetMode(EPocketBookMenuKotodama, int(EPbKotodamaStateEnd));
  EXPECT_FALSE(Ka2State::HasPostedTruth);
  OpenPage(EPocketBookMenuKotodama, EPocketBookMenuKotodamaSelect, 0);
  SetMode(EPocketBookMenuKotodama, int(EPbKotodamaStateFrameIn), 0.7);
  SetMode(EPocketBookMenuKotodama, int(EPbKotodamaStateMain), 0.1);
  EXPECT_TRUE(page.SelectWidget->IsActive() && page.ButtonPosting->Interactable);
  EXPECT_FALSE(AppBrowser::IsBackButton());
  auto& listGroup = *page.List->ListWidget->GetObject().Get<CanvasGroup>();
  frame.Ka2ScriptData.FlashAnimCtr = {0, 5};  // the question is shown over the list
  Play(0.3);
  EXPECT_FLOAT_EQ(listGroup.Alpha, 0.3f);
  frame.Ka2ScriptData.FlashAnimCtr = {};
  Play(0.3);
  EXPECT_FLOAT_EQ(listGroup.Alpha, 1);
  SetMode(EPocketBookMenuKotodama, int(EPbKotodamaStateDetailChangeWait), 1);
  SetMode(EPocketBookMenuKotodama, int(EPbKotodamaStateDetailMain), 0.1);
  EXPECT_TRUE(page.BackToListButton->IsActive() && !AppBrowser::IsBackButton());
  SetMode(EPocketBookMenuKotodama, int(EPbKotodamaStateEnd));
  EXPECT_TRUE(Ka2State::HasPostedTruth);

  OpenPage(EPocketBookMenuKotodama, int(EPbKotodamaStateMain));
  EXPECT_TRUE(page.List->ListWidget->GetObject().IsActive())
      << "the list is shown, although the last visit ended on a detail page";
  OpenPage(EPocketBookMenuKotodama, EPocketBookMenuKotodamaSelect, int(EPbKotodamaStateMain));
  EXPECT_TRUE(page.SelectWidget->IsActive() && page.ButtonPosting->Interactable)
      << "the page is ready even if the core leaves out the earlier modes";
}

/// A core may switch to a detail page and back before either is visible.
TEST_F(Ka2PocketbookViewTest, ListAndDetailPageFollowTheCoreAtAnyPace) {
  using enum GameKa2::Ka2PbKotodama::Mode;
  auto& page = *view->Kotodama;
  page.Fill({.KotodamaList = {{.Id = 5, .Name = "Two cups"}, {.Id = 7, .Name = "Bread"}}});
  OpenPage(EPocketBookMenuKotodama, int(EPbKotodamaStateMain));
  for (double pace : {0.02, 0.1, 0.2, 0.3, 1., 3.})
    for (auto last : {EPbKotodamaStateDetailChangeWait, EPbKotodamaStateMainChangeWait}) {
      SCOPED_TRACE(testing::Message() << int(last) << " after " << pace << " s");
      for (auto mode : {EPbKotodamaStateDetailChangeWait, EPbKotodamaStateMainChangeWait, last})
        SetMode(EPocketBookMenuKotodama, int(mode), pace);
      Play(1);
      bool isDetail = last == EPbKotodamaStateDetailChangeWait;
      EXPECT_EQ(page.List->DetailWidget->GetObject().IsActive(), isDetail);
      EXPECT_EQ(page.List->ListWidget->GetObject().IsActive(), !isDetail);
      SetMode(EPocketBookMenuKotodama, int(EPbKotodamaStateMainChangeWait), 1);
      SetMode(EPocketBookMenuKotodama, int(EPbKotodamaStateMain));
    }
}

/// A core may send the list of gifts again when a detail page opens.
TEST_F(Ka2PocketbookViewTest, ADetailPageOpensEvenIfTheListIsSentAgain) {
  auto& page = *view->Present;
  const GameKa2::Ka2PresentInfoList gifts{.PresentList = {{.Id = 1, .Name = "Wool", .Get = true, .Count = 1},
                                                          {.Id = 4, .Name = "Mints", .Get = true, .Count = 2}}};
  page.Fill(gifts);
  for (double wait : {0., 0.1, 0.3, 3.}) {
    OpenPage(EPocketBookMenuPresent, 5);
    Play(1.6);
    page.OnClickOkButton();
    Play(wait);
    page.Fill(gifts);
    Play(1);
    EXPECT_TRUE(page.List->DetailWidget->GetObject().IsActive()) << wait;
    OpenPage(EPocketBookMenuTop, 2);
  }
}

/// The page may still be closing from the last visit.
TEST_F(Ka2PocketbookViewTest, TheSystemPageIsThereHoweverSoonItIsOpenedAgain) {
  constexpr int main = 5, closing = 9;
  for (double pace : {0., 0.1, 0.2, 0.4, 1., 3.}) {
    OpenPage(EPocketBookMenuSystem, main);
    SetMode(EPocketBookMenuSystem, closing, pace);
    frame.ScriptCtr.MenuState = int(EPocketBookMenuTop);
    Play();
    OpenPage(EPocketBookMenuSystem, main);
    Play(1);
    EXPECT_TRUE(view->System->GetObject().IsActiveInScene()) << pace;
    EXPECT_EQ(view->System->MenuInput->Alpha, 1) << pace;
  }
}

TEST_F(Ka2PocketbookViewTest, OnlyGiftsThatThePlayerHasCanBeGiven) {
  auto& page = *view->Present;
  OpenPage(EPocketBookMenuPresent, EPocketBookMenuPresentSelect, 5);
  page.SetDetailView({.Id = 1, .Desc = "Nobody has it yet."});
  page.Fill({.PresentList = {{.Id = 1, .Name = "Wool", .Get = false, .Count = 0}}});
  EXPECT_EQ(page.List->ChosenTexts[0]->Text, "");
  TakeRequests<GameKa2::Ka2PresentViewRequest>();
  page.Fill({.PresentList = {{.Id = 1, .Name = "Wool", .Get = true, .Count = 0},
                             {.Id = 2, .Name = "Sea", .Get = false, .Count = -1},
                             {.Id = 4, .Name = "Mints", .Get = true, .Count = 2},
                             {.Id = 6, .Name = "Glass", .Get = true, .Count = -1}}});
  page.OnClickOkButton();  // too early
  Play(1.6);
  for (auto& row : page.List->GetRows()) {
    page.OnClickListButton(row->GetObject());
    page.OnClickPosting();
  }
  std::string given;
  for (auto& request : TakeRequests<GameKa2::Ka2PresentViewRequest>())
    given += (request.Post ? "give " : "choose ") + std::to_string(request.SelectId) + ", ";
  EXPECT_EQ(given, "choose 1, choose 1, choose 2, choose 4, give 4, choose 6, give 6, ");

  page.SetDetailView({.Id = 2, .Desc = "Flat, as far as one can see."});
  EXPECT_EQ(page.List->ChosenTexts[0]->Text, "Sea");
  page.SetDetailView({.Id = 6, .Desc = "Without a scratch."});
  EXPECT_EQ(page.List->ChosenTexts[0]->Text, "Without a scratch.");

  page.OnClickOkButton();
  page.SetDetailView({.Id = 4, .Desc = "They clear the head."});  // the arrows led there
  page.SetDetailView({.Id = 30, .Desc = "Without a row."});
  TakeRequests<GameKa2::Ka2PresentViewRequest>();
  for (auto openPart : {"detail page", "list"}) {
    EXPECT_EQ(page.List->ChosenNames[0]->Text, "Mints") << openPart;
    page.OnClickPosting();
    auto requests = TakeRequests<GameKa2::Ka2PresentViewRequest>();
    ASSERT_EQ(requests.size(), 1u) << openPart;
    EXPECT_TRUE(requests[0].Post && requests[0].SelectId == 4) << openPart;
  }
}

TEST_F(Ka2PocketbookViewTest, PeopleAndSkillsAreReadAboutAndLeftAgain) {
  auto& page = *view->Report;
  frame.Ka2Savedata.Ka2AdventureData.ProfLevel = {0, 2, 0, 0, 0, 0, 0, 1};
  frame.Ka2ScriptData.FlgData = {Game::SCDATA_FLG_PB_OPEN};
  OpenPage(EPocketBookMenuReport, 5);
  EXPECT_TRUE(!page.Others[0]->IsActive() && page.Others[1]->IsActive());
  EXPECT_TRUE(page.Faces[0]->Interactable && page.Faces[1]->Interactable && !page.Faces[2]->Interactable);
  page.OnClickIconButton(-1);  // nothing to learn yet
  Play(1);
  EXPECT_TRUE(page.ReportIconView->IsActive());
  frame.Ka2ScriptData.FlgData[0] |= Game::SCDATA_FLG_GRUMBO;
  Play();
  SetMode(EPocketBookMenuReport, 3);  // back from the lessons
  page.OnClickIconButton(-1);         // too early
  SetMode(EPocketBookMenuReport, 5, 1.2);
  EXPECT_TRUE(page.ReportIconView->IsActive()) << "a tap that comes too early opens nothing";
  page.OnClickIconButton(0);
  SetMode(EPocketBookMenuReport, 8, 1.2);
  EXPECT_TRUE(page.ReportDetailView->IsActive() && page.ButtonSkillList->IsActive());
  EXPECT_TRUE(!page.PreviousPage->Interactable && page.FollowingPage->Interactable);
  frame.Ka2PbReport.NowPage = 1;
  frame.PageEnds = frame.LastPage;
  Play();
  EXPECT_TRUE(page.PreviousPage->Interactable && !page.FollowingPage->Interactable);
  page.OnClickPageButton(1);

  page.Fill({.SkillList = {{.Id = 1, .Name = "Steady hand", .Kakera = 2, .IsGet = true},
                           {.Id = 2, .Name = "Long breath", .Kakera = 2, .IsGet = false}}});
  SetMode(EPocketBookMenuReport, 12, 1);  // opened by a key that only the core receives
  EXPECT_TRUE(page.ReportSkillListWidget->IsActive());
  AppBrowser::Instance->OnBackButtonClick();
  SetMode(EPocketBookMenuReport, 8, 1);
  page.OnClickSkillButton();
  Play(1);
  page.OnClickIconButton(1);  // too late
  page.OnClickListButton(page.List->GetRows()[1]->GetObject());
  page.SetDetailView({.Id = 2, .Name = "Long breath", .Desc = "Nine hundred steps."});
  Play(1);
  EXPECT_TRUE(page.ReportSkillDetailWidget->IsActive());
  EXPECT_TRUE(EventSystem::WantsNavigation()) << "the back key belongs to the page, even if there is nothing to choose";
  EXPECT_EQ(page.List->ChosenTexts[0]->Text, page.List->GetRows()[1]->Text->Text);  // it is still a secret
  std::string sent;
  for (auto& request : TakeRequests<GameKa2::Ka2ReportViewRequest>())
    sent += (request.Enter ? "enter " : "show ") + std::to_string(request.SelectId) + ", ";
  EXPECT_EQ(sent, "enter -1, enter 0, show 2, ");

  for (auto& shown : {page.ReportSkillListWidget, page.ReportDetailView, page.ReportIconView}) {
    AppBrowser::Instance->OnBackButtonClick();
    AppBrowser::Instance->OnBackButtonClick();  // counts once
    Play(1);
    EXPECT_TRUE(shown->IsActive());
  }
  page.SetGauge({.Hp = 50, .Sp = 20});
  Play();
  EXPECT_EQ(page.GaugeHp->Size, (Vector2{170, 40}));
  EXPECT_TRUE(page.Gauges->IsActive());
  Play();
  EXPECT_FALSE(page.Gauges->IsActive());
  AppBrowser::Instance->OnBackButtonClick();
  Play(0.1);
  EXPECT_FALSE(page.GetObject().IsActive());
}

TEST_F(Ka2PocketbookViewTest, ASkillIsLearntAfterAQuestion) {
  auto& page = *view->ReportSkillEx;
  const GameKa2::Ka2ReportSkillExInfoList skills{
      .SkillexList = {{.Id = 1, .Name = "Steady hand", .Kakera = 2, .IsGet = true},
                      {.Id = 3, .Name = "Wide sleeve", .Kakera = 15, .IsGet = false}}};
  page.Fill(skills);
  Tap({-900, 500});  // from now on, the player uses touch
  OpenPage(EPocketBookMenuReportSkillEx, 5);
  page.OnClickListButton(page.List->GetRows()[1]->GetObject());
  page.OnClickBuy();  // too soon
  SetMode(EPocketBookMenuReportSkillEx, 6, 0.5);
  page.SetDetailView({.Id = 3, .No = 1, .Name = "Wide sleeve"});
  EXPECT_EQ(page.DetailHeader->Number->Text, "15");
  page.SetDetailView({.Id = 1, .No = 0, .Name = "Steady hand"});  // the arrows led there and back
  EXPECT_EQ(page.List->SelectId, 1);
  EXPECT_FALSE(page.Learn->IsActive());  // it has already been learned
  page.SetDetailView({.No = 1, .Name = "Wide sleeve"});
  EXPECT_TRUE(page.Learn->IsActive()) << "the skill is known even if the core doesn't send its id";
  for (bool isYes : {false, true}) {
    page.OnClickBuy();
    Play(0.3);
    EXPECT_FALSE(page.Input->Interactable);
    isYes ? page.OnClickConfirmYes() : page.OnClickConfirmNo();
    Play(0.3);
    EXPECT_FALSE(page.ConfirmWidget->IsActive());
  }
  EXPECT_FALSE(AppBrowser::IsBackButton()) << "the back button is hidden while the core shows its thanks";
  for (double seconds : {3., 0.}) {  // it may also come later
    page.Fill(skills);
    Play(seconds);
    EXPECT_EQ(page.List->SelectId, 3);
  }
  EXPECT_TRUE(AppBrowser::IsBackButton() && page.List->ListWidget->GetObject().IsActive());
  std::string sent;
  for (auto& request : TakeRequests<GameKa2::Ka2ReportSkillExViewRequest>())
    sent += (request.Buy ? "buy " : request.Enter ? "enter " : "choose ") + std::to_string(request.SelectId) + ", ";
  EXPECT_EQ(sent, "choose 3, buy 3, buy 3, enter 0, ");

  OpenPage(EPocketBookMenuReport, 5);
  OpenPage(EPocketBookMenuReportSkillEx, 5);
  page.Fill(skills);
  EXPECT_EQ(page.List->SelectId, 1) << "each visit begins at the first skill";
}

/// The core's window gives the reason. The list comes back behind it, but leaves keys and pad to the core.
TEST_F(Ka2PocketbookViewTest, ASkillThatIsTooExpensiveIsRefusedWithAReason) {
  auto& page = *view->ReportSkillEx;
  page.Fill({.SkillexList = {{.Id = 1, .Name = "Steady hand", .Kakera = 2, .IsGet = false},
                             {.Id = 3, .Name = "Wide sleeve", .Kakera = 15, .IsGet = false}}});
  for (int row : {1, 0})  // identified by its row, whatever its id
    page.SetDetailView({.Id = row == 0 ? 3 : 1, .No = row, .Desc = row == 0 ? "About 1" : "About 3"});
  frame.Ka2Savedata.PomelifData.GrumboMedal = 1;
  OpenPage(EPocketBookMenuReportSkillEx, 5);
  EXPECT_EQ(page.GrumboMedal->Text, "1");
  EventSystem::BeginNavigating();
  for (int row : {1, 0, 1}) {
    page.OnClickListButton(page.List->GetRows()[size_t(row)]->GetObject());
    EXPECT_EQ(page.List->ChosenTexts[0]->Text, row == 0 ? "About 1" : "About 3");
  }
  page.OnClickDetail();
  SetMode(EPocketBookMenuReportSkillEx, 6, 0.5);
  page.OnClickBuy();
  Play(0.3);
  page.OnClickConfirmYes();
  using Window = decltype(frame.Ka2CheckWindow.Mode);
  for (auto [window, isOpen] :
       {std::pair(Window::ECheckWindowStateMain, true), {Window::ECheckWindowStateInit, false}}) {
    frame.Ka2CheckWindow.Mode = window;
    Play(3);
    EXPECT_TRUE(page.List->ListWidget->GetObject().IsActive());
    EXPECT_EQ(page.Input->Interactable, !isOpen);
    EXPECT_EQ(EventSystem::WantsNavigation(), !isOpen);
  }
}

/// Moving past a skill opens nothing. The back key answers the question before it leaves the page behind it.
TEST_F(Ka2PocketbookViewTest, TheBackKeyClosesAQuestionBeforeItsPage) {
  auto& page = *view->ReportSkillEx;
  page.Fill({.SkillexList = {{.Id = 1, .Name = "Steady hand", .Kakera = 2, .IsGet = true},
                             {.Id = 3, .Name = "Wide sleeve", .Kakera = 15, .IsGet = false}}});
  OpenPage(EPocketBookMenuReportSkillEx, 5);
  EventSystem::BeginNavigating();
  page.OnClickListButton(page.List->GetRows()[1]->GetObject());
  Play(0.5);
  EXPECT_EQ(page.List->SelectId, 3);
  EXPECT_TRUE(page.List->ListWidget->GetObject().IsActive());
  EXPECT_TRUE(TakeRequests<GameKa2::Ka2ReportSkillExViewRequest>().empty());

  page.OnClickDetail();
  SetMode(EPocketBookMenuReportSkillEx, 6, 0.5);
  page.OnClickBuy();
  SetMode(EPocketBookMenuReportSkillEx, 8, 0.5);
  TakeControls();
  Press(Key::Escape);
  Play(0.5);
  EXPECT_FALSE(page.ConfirmWidget->IsActive());
  EXPECT_TRUE(page.List->DetailWidget->GetObject().IsActive());
  EXPECT_EQ(TakeControls(), (std::vector{Game::KaCtrl::CtrlMenuBack}));
}

TEST_F(Ka2PocketbookViewTest, TheMapLeadsWhereTheStoryAllows) {
  constexpr int here = 1, extra = 1 << 28;
  using Places = std::vector<Master::FastTravelDesc>;
  MasterTables()
      .Add(Places{{.Id = 1, .Permanent = true, .Order = 1},
                  {.Id = 2, .Permanent = true, .Order = 2, .Parent = 3, .From = 20},
                  {.Id = 3, .From = 30, .Door = 8, .Start = 9, .Flag1a = 1 << 4, .Flag1b = 1 << 2},
                  {.Id = 4, .Order = 3}})
      .Load();
  auto& page = *view->Map;
  auto& script = frame.Ka2ScriptData;
  script.MapFloorJumpFlg = 1;
  script.FlgData = {Game::SCDATA_FLG_PB_OPEN, 1};
  script.FlgData.resize(16);
  script.WakData.resize(25);
  int& progress = script.WakData[20];
  EventSystem::BeginNavigating();
  OpenPage(EPocketBookMenuMap, 5);
  for (GameKa2::Ka2MapInfo info : {GameKa2::Ka2MapInfo{.Id = -1, .Omit = true, .Name = "The upper stop"},
                                   {.Id = 4, .Omit = true, .Mapflag = extra},
                                   {.Id = 2, .Omit = true},
                                   {.Id = 1, .Omit = true, .Mapflag = here},
                                   {.Id = -2, .Omit = true}})
    page.Apply(info);
  auto& rows = page.List->GetRows();
  ASSERT_EQ(rows.size(), 3u);
  EXPECT_EQ(TakeRequests<GameKa2::Ka2UpdateMapRequest>().size(), 1u);  // for the first place where the player can go
  page.OnClickListButton(rows[2]->GetObject());                        // too early
  EXPECT_EQ(page.List->GetSelected(), rows[1]);

  struct Case {
    const char* Description;
    int Chapter, Progress, From;
    std::pair<int, int> Flag;  // index and value of an entry in FlgData
    const char* Open;          // the places where the player can go
  };
  const Case cases[] = {
      {"free", 1, 1, 0, {0, 16}, "2 4 "},
      {"nowhere", 1, 16, 0, {0, 16}, ""},
      {"only to extras", 4, 105, 0, {0, 16}, "4 "},
      {"another floor", 1, 1, 0, {1, 2}, ""},
      {"not yet", 0, 3, 100, {1, 1}, ""},
      {"unlocked", 0, 3, 100, {12, 1 << 11}, "2 4 "},
      {"from the signal box", 2, 23, 25, {12, 0}, ""},
      {"all was seen", 3, 4, 50, {15, 31}, ""},
      {"something is left", 3, 100, 319, {15, 31}, ""},
      {"nothing is left", 3, 100, 319, {15, 0xF << 27}, "4 "},
  };
  for (auto& [description, chapter, time, from, flag, open] : cases) {
    script.MainFilname0 = chapter;
    script.MainFilname2 = from;
    progress = time;
    script.FlgData[size_t(flag.first)] = flag.second;
    std::string reachable;
    for (auto& row : rows) {
      Play(0.9);
      page.OnClickListButton(row->GetObject());
      Play();
      if (page.ButtonGo->Interactable) reachable += std::to_string(row->Info.Id) + " ";
    }
    EXPECT_EQ(reachable, open) << description;
    script.FlgData[1] = 1;
  }

  script.MainFilname0 = 1;
  for (auto [time, place] : {std::pair(4, 30), {102, 30}, {5, 2}, {-1, 2}, {200, 2}}) {  // sometimes through a door
    progress = time;
    Play(0.9);
    page.OnClickListButton(rows[1]->GetObject());
    Play(0.9);
    TakeRequests<GameKa2::Ka2UpdateMapRequest>();
    page.OnClickGoButton();
    auto requests = TakeRequests<GameKa2::Ka2UpdateMapRequest>();
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_TRUE(requests[0].Enter && requests[0].SelectId == place) << time;
  }
  MasterTables().Add(Places()).Load();
}

/// A core may report that it is loading a floor, or not.
TEST_F(Ka2PocketbookViewTest, AnotherFloorComesAtAnyPace) {
  constexpr int main = 5, loading = 7;
  using Places = std::vector<Master::FastTravelDesc>;
  MasterTables().Add(Places{{.Id = 1, .Permanent = true}, {.Id = 2, .Permanent = true}}).Load();
  auto& page = *view->Map;
  auto send = [&](int place) {
    for (int id : {-1, place, -2}) page.Apply(GameKa2::Ka2MapInfo{.Id = id, .Omit = id != 0});
    Play(1);
  };
  auto isGoShown = [&] { return page.ButtonGo->GetObject().IsActiveInScene(); };
  OpenPage(EPocketBookMenuMap, main);
  for (int mode : {main, loading})
    for (double wait : {0., 0.3, 1., 3.}) {
      SCOPED_TRACE(testing::Message() << "mode " << mode << ", " << wait << " s");
      send(1);
      EXPECT_TRUE(isGoShown());
      page.OnClickRightFloorButton();
      SetMode(EPocketBookMenuMap, mode, wait);
      EXPECT_FALSE(isGoShown());
      SetMode(EPocketBookMenuMap, main);
      send(2);
      for (auto* arrow : {"Previous", "Following"})
        EXPECT_TRUE(page.GetObject().ResolveName(arrow).Get<Button>()->IsInteractable());
      EXPECT_EQ(page.List->GetSelected()->Info.Id, 2);
    }
  send(0);
  EXPECT_FALSE(isGoShown()) << "the button is hidden on a floor without places to go";
  MasterTables().Add(Places()).Load();
}

TEST_F(Ka2PocketbookViewTest, ThePetHasTheButtonsThatItNeeds) {
  using enum Game::KaCtrl;
  auto& page = *view->Pet;
  frame.Ka2PbPet.Mode = decltype(frame.Ka2PbPet.Mode)::PetFrameIn;
  OpenPage(EPocketBookMenuPet, 0);
  const char* expected[] = {"Clean ", "Again Clean ", "Clean Confirm ", "Again Clean "};
  for (int status = 0; status < 4; ++status) {
    frame.Ka2PbPet = {.Mode = decltype(frame.Ka2PbPet.Mode)::PetFrameIn,
                      .Status = decltype(frame.Ka2PbPet.Status)(status)};
    Play();
    frame.Ka2PbPet.Mode = decltype(frame.Ka2PbPet.Mode)::PetMain;
    Play();
    std::string names;
    for (auto& button : {page.ButtonReset, page.ButtonPresent, page.ButtonClean, page.ButtonOK})
      if (button->IsActive()) names += button->Name + " ";
    EXPECT_EQ(names, expected[status]);
  }
  TakeControls();
  page.OnClickPresentButton();
  page.OnClickCleanButton();
  page.OnClickOkButton();
  EXPECT_EQ(TakeControls(), (std::vector{CtrlShowMap, CtrlMenuGalleryPlayMode, CtrlMenuEnter}));
  frame.Ka2PbPet.Mode = decltype(frame.Ka2PbPet.Mode)::PetFrameOut;
  Play(0.3);
  EXPECT_FALSE(page.GetObject().IsActive());
}

TEST_F(Ka2PocketbookViewTest, OptionsStepWithinTheirLamps) {
  auto& options =
      *Templates::Get("pocketbook/Ka2PbOptionView").Copy(*AppBrowser::GetViewHolder()).Get<Ka2PbOptionView>();
  auto show = [&](int mode) {
    frame.Ka2PbOption.Mode = decltype(frame.Ka2PbOption.Mode)(mode);
    options.UpdateView(frame);
    Scene::Step();
  };
  auto countLit = [](const LampRow& row) {
    return std::count_if(row.Lamps.begin(), row.Lamps.end(), [](auto& lamp) { return lamp->IsActive(); });
  };
  show(1);
  EXPECT_FALSE(options.GetState().Active);
  show(6);
  EXPECT_TRUE(options.GetState().Active && options.GetState().AppBrowserState.ShowBackButton.Value);
  options.OnClickDefaultButton();
  EXPECT_EQ(countLit(*options.BgmIndicator), 6);
  EXPECT_EQ(countLit(*options.SpeedIndicator), 1);
  TakeRequests<GameKa2::Ka2OptionRequest>();
  TakeRequests<Game::OptionRequest>();

  for (int i = 0; i < 6; ++i) options.OnClickBgmButton(1);
  for (int i = 0; i < 3; ++i) options.OnClickSpeedButton(-1);
  options.OnClickYureButton(0);
  auto steps = TakeRequests<GameKa2::Ka2OptionRequest>();
  ASSERT_EQ(steps.size(), 10u);
  EXPECT_EQ(steps[5].BgmVol, 1);  // sent even if the volume can't rise any more
  EXPECT_EQ(steps[8].TargetSpeed, -1);
  auto values = TakeRequests<Game::OptionRequest>().back();
  EXPECT_EQ(values.BgmVol, 90);
  EXPECT_EQ(values.FpsCameraAnime, 0);
  EXPECT_TRUE(options.SpeedIndicator->Lamps[0]->IsActive() && options.FpsCameraIndicator->Lamps[0]->IsActive());
  EXPECT_EQ(countLit(*options.BgmIndicator), 10);
  TakeRequests<GameKa2::Ka2OptionRequest>();

  Play(1);  // until the page has come
  auto getLampPosition = [&](size_t lamp) {
    return options.VoiceIndicator->Lamps[lamp]->Get<Rect>()->GetWorldPosition();
  };
  SendEvent(EventType::TouchBegan, getLampPosition(3));
  EXPECT_EQ(countLit(*options.VoiceIndicator), 4);
  SendEvent(EventType::TouchMoved, getLampPosition(5));
  SendEvent(EventType::TouchMoved, getLampPosition(7) + Vector2{20, 60});
  SendEvent(EventType::TouchEnded, getLampPosition(7));
  EXPECT_EQ(countLit(*options.VoiceIndicator), 8);
  int volumeChange = 0;
  for (auto& step : TakeRequests<GameKa2::Ka2OptionRequest>()) {
    EXPECT_EQ(std::abs(step.VoiceVol), 1);
    volumeChange += step.VoiceVol;
  }
  EXPECT_EQ(volumeChange, -2) << "the volume sinks by two, from the tenth lamp";
  auto lessButtonCenter = options.VoiceIndicator->GetObject().Find("Less")->Get<Rect>()->GetWorldCenter();
  SendEvent(EventType::TouchBegan, lessButtonCenter);
  for (float offset : {10, 20}) SendEvent(EventType::TouchMoved, lessButtonCenter + Vector2{offset, 0});
  SendEvent(EventType::TouchEnded, lessButtonCenter);
  EXPECT_EQ(countLit(*options.VoiceIndicator), 7) << "a finger that trembles on a button steps once";
  auto& sway = *options.FpsCameraIndicator;  // it is set to off now; taps on the words next to its lamps count, too
  for (int expected : {1, 0}) {
    auto wordCenter = sway.GetObject().Find(expected ? "Places/On" : "Places/Off")->Get<Rect>()->GetWorldCenter();
    SendEvent(EventType::TouchBegan, wordCenter);
    SendEvent(EventType::TouchEnded, wordCenter);
    EXPECT_EQ(OptionManager::Instance->FpsYureAnimeValue, expected);
    EXPECT_TRUE(sway.Lamps[size_t(expected)]->IsActive());
  }
  options.OnClickDefaultButton();  // restores the options for the next test

  TakeControls();
  show(7);
  show(0);
  EXPECT_EQ(TakeControls(), (std::vector{Game::KaCtrl::CtrlMenuBack}));
  EXPECT_FALSE(options.GetState().Active);
}

TEST_F(Ka2PocketbookViewTest, ListsAreVisibleOnEveryVisit) {
  struct Case {
    Page Number;
    Ref<BookList> List;
  };
  for (int visit = 0; visit < 2; ++visit)
    for (auto& [page, list] : {Case{EPocketBookMenuPresent, view->Present->List},
                               {EPocketBookMenuReportSkillEx, view->ReportSkillEx->List}}) {
      SCOPED_TRACE(testing::Message() << "visit " << visit << " of page " << int(page));
      OpenPage(page, 3);
      Play(1);
      EXPECT_EQ(list->ListWidget->GetObject().Get<CanvasGroup>()->Alpha, 1);
      OpenPage(EPocketBookMenuTop, 3);
    }
}

}  // namespace Kas
