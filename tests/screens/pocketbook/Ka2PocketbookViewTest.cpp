#include "core/GameSetting.h"
#include "protocol/game/Adventure.h"
#include "protocol/game/ScriptFlags.h"
#include "save/SaveDataManager.h"
#include "screens/pocketbook/Ka2PocketbookView.h"
#include "tests/ui/MainUiTest.h"
#include "ui/GameViews.h"

namespace Kas {

using enum GameKa2::Ka2PocketBook::Mode;

class Ka2PocketbookViewTest : public MainUiTest {
 protected:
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
  /// The core opens a page, which stands in a mode of its own.
  void OpenPage(enum GameKa2::Ka2PocketBook::Mode page, int mode) {
    frame.ScriptCtr.MenuState = int(page);
    SetMode(page, mode, 0.7);
  }
  void SetMode(enum GameKa2::Ka2PocketBook::Mode page, int mode, double seconds = 0) {
    frame.Ka2PocketBook.PbEventState[size_t(page)] = mode;
    Play(seconds);
  }

  Ref<Ka2PocketbookView> view;
  Game::UpdateFrame frame;
};

TEST_F(Ka2PocketbookViewTest, TheFirstPageOffersWhatTheStoryAllows) {
  using namespace Game;
  constexpr int all = SCDATA_FLG_PB_OPEN | SCDATA_FLG_PB_MAP | SCDATA_FLG_PB_KOTODAMA | SCDATA_FLG_PB_CONTROL;
  struct Case {
    const char* What;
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
  const auto usual = frame;
  for (auto& [what, change, offered] : cases) {
    frame = usual;
    change(frame);
    Play();
    std::string names;
    for (auto& button : view->Top->Buttons)
      if (button->Interactable && button->GetObject().Name != "AutoOn") names += button->GetObject().Name + " ";
    EXPECT_EQ(names, offered) << what;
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
  EXPECT_FALSE(page.MenuInput->Interactable || page.SaveButton->Interactable);
  EXPECT_TRUE(page.TitleBackDialog->GetNamed("Answer:false").Get<Button>()->IsInteractable());
  AppBrowser::Instance->OnBackButtonClick();  // counts as no
  menu = 0;
  Play(0.1);
  EXPECT_TRUE(page.SaveButton->IsInteractable());
  EXPECT_FALSE(page.TitleBackDialog->IsActive());
  EXPECT_EQ(TakeRequests<GameKa2::Ka2SystemRequest>().size(), 1u);

  page.OnLoadButtonClick();
  SetMode(EPocketBookMenuSystem, 7, 0.1);
  SetMode(EPocketBookMenuSystem, 0, 1);  // the core begins anew
  EXPECT_FALSE(page.GetObject().IsActive());

  OpenPage(EPocketBookMenuTop, 2);
  OpenPage(EPocketBookMenuSystem, 3);
  SetMode(EPocketBookMenuSystem, 5, 0.1);
  frame.Ka2ScriptData.FlgData = {};  // a part of the story without the book
  Play();
  EXPECT_FALSE(page.GetObject().IsActive());
}

}  // namespace Kas
