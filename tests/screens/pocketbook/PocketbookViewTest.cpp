#include "screens/pocketbook/PocketbookView.h"

#include "core/CoreFrame.h"
#include "protocol/game/ScriptFlags.h"
#include "save/SaveDataManager.h"
#include "tests/ui/MainUiTest.h"
#include "ui/GameViews.h"

namespace Kas {

class PocketbookViewTest : public MainUiTest {
 protected:
  PocketbookViewTest() {
    Open<Component>("ui/Managers");
    auto& object = Templates::Get("pocketbook/PocketbookView").Copy(*AppBrowser::GetViewHolder());
    GameViews::Add("PocketbookView", object);
    view = object.Get<PocketbookView>();
    frame.IsGameMain = true;
    frame.ScriptCtr.MenuState = 3;
    frame.ScriptData.FlgData = {Game::SCDATA_FLG_PB_OPEN};
  }
  ~PocketbookViewTest() override { GameViews::Clear(); }

  void Play(double seconds = 0) {
    double end = Time::Game + seconds;
    do {
      view->UpdateView(frame);
      AppBrowser::ShowCurtain(false);
      Scene::Step();
    } while (Time::Game < end);
  }
  void OpenPage(int page) {
    frame.PbState.Current = frame.PbState.Next = page;
    Play(0.5);
  }

  Ref<PocketbookView> view;
  Game::UpdateFrame frame;
};

TEST_F(PocketbookViewTest, TheFirstPageOffersWhatTheStoryAllows) {
  using namespace Game;
  struct Case {
    const char* What;
    int Flags, Thread, MessageFlag, Machine;
    const char* Offered;
  };
  constexpr int all = SCDATA_FLG_PB_OPEN | SCDATA_FLG_PB_MAP | SCDATA_FLG_PB_KOTODAMA | SCDATA_FLG_PB_CONTROL;
  const Case cases[] = {
      {"all", all, 1, 2, 0, "Map Threads Gifts People System Rules Auto Log Close View Help "},
      {"nothing learned yet, nobody speaks", all, 0, 0, 0, "Map Gifts People System Rules Close Help "},
      {"no book yet", SCDATA_FLG_PB_MAP, 1, 2, 0, "Auto Log Close View "},
      {"for a moment only", all | SCDATA_FLG_BIT08, 1, 0, 0, "Map Threads Rules Close Help "},
      {"beside the prize machine", all, 1, 2, 20, "Gifts Log Help "},
  };
  OpenPage(0);
  for (auto& [what, flags, thread, message, machine, offered] : cases) {
    SCOPED_TRACE(what);
    frame.ScriptData.FlgData = {flags};
    frame.ScriptData.KotodamaNumGet = thread;
    frame.ScriptData.SpfFlg = {message};
    frame.Lotterbox.Mode = machine;
    Play();
    std::string names;
    for (auto& button : view->PbTop->Buttons)
      if (button->Interactable && button->GetObject().Name != "Quit") names += button->GetObject().Name + " ";
    EXPECT_EQ(names, offered);
  }
}

TEST_F(PocketbookViewTest, LeavingTheFirstPageTellsTheCoreAndClosesIt) {
  OpenPage(0);
  TakeControls();
  TakeRequests<Game::PbRequest>();
  AppBrowser::Instance->OnBackButtonClick();
  auto requests = TakeRequests<Game::PbRequest>();
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_EQ(requests[0].Mode, Game::PbRequest::PbMode::Close);
  EXPECT_EQ(TakeControls(), (std::vector{Game::KaCtrl::CtrlMenuBack}));

  frame.ScriptCtr.MenuState = 4;
  Play(0.1);
  EXPECT_TRUE(view->PbTop->GetObject().IsActive());
  view->PbTop->OnMapButtonClick();  // too late
  EXPECT_TRUE(TakeRequests<Game::PbRequest>().empty());
  Play(0.5);
  EXPECT_FALSE(view->PbTop->GetObject().IsActive());
  frame.ScriptCtr.MenuState = 3;
  frame.PbState.Current = 1;
  Play();
  OpenPage(0);
  EXPECT_TRUE(view->PbTop->GetObject().IsActive());
}

TEST_F(PocketbookViewTest, AThreadIsReadAndHandedToTheStory) {
  using Mode = Game::Ka1PbCommon::Mode;
  for (bool isSelectMode : {false, true}) {
    SCOPED_TRACE(isSelectMode);
    frame.PbState.IsSelectMode = isSelectMode;
    auto& page = *(isSelectMode ? view->KotodamaSelect : view->Kotodama);
    page.Fill({.KotodamaList = {{5, "No light"}, {7, "The humming"}, {9, "Nine steps"}}, .IsSelectMode = isSelectMode});
    frame.PbState.Current = 9;
    Play();
    OpenPage(2);
    auto set = [&](Mode mode, double seconds) {
      frame.Ka1PbKotodama.Mode = mode;
      Play(seconds);
    };
    set(Mode::PbListModeList, 0.1);
    EXPECT_EQ(AppBrowser::IsBackButton(), !isSelectMode);
    EXPECT_EQ(page.ButtonPosting && page.ButtonPosting->GetObject().IsActiveInScene(), isSelectMode);

    TakeRequests<Game::KotodamaViewRequest>();
    auto& rows = page.List->GetRows();
    for (int row : {0, 1, 1}) page.OnClickListButton(rows[size_t(row)]->GetObject());
    auto requests = TakeRequests<Game::KotodamaViewRequest>();
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].SelectId, 7);

    set(Mode::PbListModeListOut, 1);
    EXPECT_TRUE(page.List->DetailWidget->GetObject().IsActive());
    EXPECT_FALSE(page.List->ListWidget->GetObject().IsActive());
    page.SetDetailView({.Id = 9, .No = 2, .Name = "Nine steps", .Desc = "Suzu heard them."});
    set(Mode::PbListModeDetails, 0.1);
    set(Mode::PbListModeListBack, 1);
    EXPECT_TRUE(page.List->ListWidget->GetObject().IsActive());
    EXPECT_EQ(page.List->SelectId, 9);
    page.SetDetailView({.No = 30});  // of a list that has been replaced
    set(Mode::PbListModeDetails, 0.1);
    set(Mode::PbListModeListBack, 1);
    EXPECT_EQ(page.List->SelectId, 9);
  }
}

TEST_F(PocketbookViewTest, AGiftIsLookedAtAndGiven) {
  frame.PbState.IsSelectMode = true;
  frame.Ka1PbPresent.Mode = PbListMode::PbListModeList;
  auto& page = *view->PresentSelect;
  page.Fill({.PresentList = {{1, "Flute", true, 0}, {2, "Plums", false, 3}, {4, "Boat", true, 2}}});
  OpenPage(3);
  TakeRequests<Game::PresentViewRequest>();
  page.OnClickOkButton();  // too early
  Play(0.2);
  auto& rows = page.List->GetRows();
  for (auto& row : rows) {
    page.OnClickListButton(row->GetObject());
    page.OnClickPosting();
  }
  auto requests = TakeRequests<Game::PresentViewRequest>();  // only the boat is there
  ASSERT_EQ(requests.size(), 3u);
  EXPECT_TRUE(requests[2].Post && requests[2].SelectId == 4);
  Play(0.5);
  EXPECT_FALSE(page.GetObject().IsActive());

  frame.PbState.Current = 0;
  Play();
  OpenPage(3);
  Play(0.2);
  TakeControls();
  page.OnClickOkButton();
  page.SetDetailView({.Id = 4, .Desc = "Please keep away from water."});
  Play(1.2);
  EXPECT_TRUE(page.List->DetailWidget->GetObject().IsActive());
  AppBrowser::Instance->OnBackButtonClick();  // to the list
  Play(1);
  EXPECT_TRUE(page.List->ListWidget->GetObject().IsActive());
  EXPECT_TRUE(TakeRequests<Game::PbRequest>().empty());
  AppBrowser::Instance->OnBackButtonClick();  // and out
  EXPECT_EQ(TakeRequests<Game::PbRequest>().size(), 1u);
  EXPECT_EQ(TakeControls(), (std::vector{Game::KaCtrl::CtrlMenuBack, Game::KaCtrl::CtrlMenuBack}));
  page.Fill({});
  page.OnClickPosting();
  EXPECT_TRUE(TakeRequests<Game::PresentViewRequest>().size() == 1u);  // the one that opened the leaf
}

TEST_F(PocketbookViewTest, APersonIsReadAboutPageByPage) {
  frame.Ka1PbReport.Mode = PbListMode::PbListModeList;
  auto& page = *view->Report;
  OpenPage(4);
  page.Fill({.ReportList = {{.Id = 1}, {.Id = 2, .Page = 2, .Star = true}}});
  Play(0.5);
  page.OnClickListButton(page.List->GetRows()[1]->GetObject());
  page.OnClickOkButton();  // too early after the other tap
  Play(0.5);
  page.OnClickPageButton();  // there is no leaf yet
  page.OnClickOkButton();
  Play(1);
  EXPECT_TRUE(page.TapGuideObject->IsActiveInScene());
  page.OnClickPageButton();
  Play(0.5);
  page.OnClickLeftButton();
  page.SetSelectChara(1);
  EXPECT_FALSE(page.TapGuideObject->IsActive());
  page.SetSelectChara(30);  // nobody whom the list knows
  Play(0.5);
  AppBrowser::Instance->OnBackButtonClick();
  Play(1);
  EXPECT_TRUE(page.List->ListWidget->GetObject().IsActive());

  std::string sent;
  for (auto& request : TakeRequests<Game::ReportViewRequest>())
    sent += request.Select ? "select " : request.Enter ? "enter " : request.RightPage ? "page " : "left ";
  EXPECT_EQ(sent, "select select enter page left select ");
  AppBrowser::Instance->OnBackButtonClick();
  EXPECT_FALSE(page.GetObject().IsActive());
}

}  // namespace Kas
