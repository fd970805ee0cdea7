#include "core/GameSetting.h"
#include "screens/trial/Ka2LaneDiveView.h"
#include "screens/trial/Ka2PomeliGameView.h"
#include "screens/trial/Ka2PtaView.h"
#include "screens/trial/Ka2QuenfoldView.h"
#include "screens/trial/Ka2SpotSelectView.h"
#include "tests/screens/ViewTest.h"

namespace Kas {

using enum Game::KaCtrl;

struct Ka2LaneDiveViewTest : ViewTest<Ka2LaneDiveView> {
  Ka2LaneDiveViewTest() : ViewTest("trial/Ka2LaneDiveView") {}
};

TEST_F(Ka2LaneDiveViewTest, TheStickSteersFromWhereTheFingerWentDown) {
  Set(CoreFrame::UpdateFrameRequest, std::make_shared<Game::UpdateFrameRequest>());
  frame.Ka2HsTrial.Mode = decltype(frame.Ka2HsTrial.Mode)(142);
  PointerEvent finger;
  view.TouchArea->OnPointerDown(finger);
  struct {
    Vector2 Drag, Stick, Knob;
    bool Accelerates;
  } rows[] = {
      {{30, 0}, {0, 0}, {22.5f, 0}, false},      {{41, 0}, {0.25625f, 0}, {30.75f, 0}, false},
      {{-400, 0}, {-1, 0}, {-120, 0}, false},    {{0, 60}, {0, 0.375f}, {0, 45}, true},
      {{0, -60}, {0, -0.375f}, {0, -45}, false},
  };
  for (auto& row : rows) {
    SCOPED_TRACE(testing::Message() << row.Drag.X << ", " << row.Drag.Y);
    view.TouchArea->StartPosition = {-700, -300};
    view.TouchArea->CurrentPosition = view.TouchArea->StartPosition + row.Drag;
    Controls expected{CtrlMessNext, CtrlMenuEnter};
    if (row.Accelerates) expected.push_back(CtrlLogicAccel);
    EXPECT_EQ(PlayFrame(), expected);
    EXPECT_FLOAT_EQ(CoreFrame::UpdateFrameRequest->LstickX, row.Stick.X);
    EXPECT_FLOAT_EQ(CoreFrame::UpdateFrameRequest->LstickY, row.Stick.Y);
    EXPECT_FLOAT_EQ(view.JoyPadStick->Position.X, row.Knob.X);
    EXPECT_FLOAT_EQ(view.JoyPadStick->Position.Y, row.Knob.Y);
    EXPECT_EQ(view.JoyPad->Position, Vector2(-700, -300));
  }
}

struct Ka2SpotSelectViewTest : ViewTest<Ka2SpotSelectView> {
  Ka2SpotSelectViewTest() : ViewTest("trial/Ka2SpotSelectView") {}
};

TEST_F(Ka2SpotSelectViewTest, DragsMoveTheDrawingAndATapPoints) {
  Set(CoreFrame::UpdateFrameRequest, std::make_shared<Game::UpdateFrameRequest>());
  auto& area = *view.TouchHandler->TouchArea;
  auto play = [&](int trial, Vector2 to, bool isTap) {
    frame.Ka2HsTrial.Mode = decltype(frame.Ka2HsTrial.Mode)(trial);
    Hold(area, {}, to);
    view.TouchHandler->IsTaped = isTap;
    return PlayFrame();
  };
  struct {
    const char* Description;
    int Trial;
    Vector2 To;
    bool IsTap;
    float X;
    Controls Pushed;
  } rows[] = {
      {"too early", 150, {50, 0}, true, 0, {}},    {"a drag", 151, {50, 0}, false, 50, {}},
      {"a short one", 151, {19, 0}, false, 0, {}}, {"a tap", 151, {5, 5}, true, 0, {CtrlShoot}},
      {"outside", 151, {0, 600}, true, 0, {}},
  };
  for (auto& row : rows) {
    SCOPED_TRACE(row.Description);
    EXPECT_EQ(play(row.Trial, row.To, row.IsTap), row.Pushed);
    auto requests = TakeRequests<GameKa2::Ka2UpdateSpotSelectRequest>();
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].X, row.X);
  }
  Set(GameSetting::TouchEnabled, false);
  EXPECT_EQ(play(151, {5, 5}, true), Controls());
  EXPECT_TRUE(Requests::TakeAll().empty()) << "nothing is sent with a pad";
}

struct Ka2PtaViewTest : ViewTest<Ka2PtaView> {
  Ka2PtaViewTest() : ViewTest("trial/Ka2PtaView") {}
};

TEST_F(Ka2PtaViewTest, BellsRingWithThePressAndArrowsWithTheTap) {
  using Mode = enum GameKa2::Ka2HsTrial::Mode;
  frame.Ka2HsTrial = {.Mode = Mode::ModeMtb2Game, .MtbFever = true};
  view.TouchHandler->IsPushed = view.ShootHundler->IsPushed = view.FeverHundler->IsPushed = true;
  EXPECT_EQ(PlayFrame(), (Controls{CtrlShoot, CtrlTriangle, CtrlTrialConcentrate}));
  EXPECT_TRUE(view.Fever->IsActive());
  view.DownButtonHundler->IsTaped = view.LeftButtonHundler->IsTaped = true;
  frame.Ka2HsTrial.Mode = Mode::ModeMtb2Last;
  EXPECT_EQ(PlayFrame(), Controls{CtrlPtaDown}) << "only one control is sent at a time";
  EXPECT_FALSE(view.GetState().AppBrowserState.ShowMenuButton.Value);
}

struct Ka2QuenfoldViewTest : ViewTest<Ka2QuenfoldView> {
  Ka2QuenfoldViewTest() : ViewTest("trial/Ka2QuenfoldView") {}
};

TEST_F(Ka2QuenfoldViewTest, TheConductorGoesWhereTheDragIsStronger) {
  frame.Ka2Quenfold = {.Active = true, .Mode = 30};
  struct {
    Vector2 Drag;
    float MoveX;
    Vector2 Knob;
    Controls Pushed;
  } rows[] = {
      {{0, 0}, 0, {0, 0}, {}},           {{45, 0}, 0, {9, 0}, {}},
      {{-100, 0}, -0.5f, {-20, 0}, {}},  {{180, 0}, 0.9f, {36, 0}, {CtrlRun}},
      {{400, 0}, 1, {40, 0}, {CtrlRun}}, {{40, 40}, 0, {8, 4}, {CtrlQuenfoldUp, CtrlMoveUp}},
      {{41, 40}, 0, {8.2f, 4}, {}},      {{0, -250}, 0, {0, -20}, {CtrlQuenfoldDown, CtrlMoveDown}},
  };
  for (auto& row : rows) {
    SCOPED_TRACE(testing::Message() << row.Drag.X << ", " << row.Drag.Y);
    Hold(*view.Screen->TouchArea, {10, 10}, Vector2{10, 10} + row.Drag);
    EXPECT_EQ(PlayFrame(), row.Pushed);
    auto requests = TakeRequests<GameKa2::Ka2UpdateQuenfoldRequest>();
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_FLOAT_EQ(requests[0].MoveX, row.MoveX);
    EXPECT_FLOAT_EQ(view.JoypadStick->Position.X, row.Knob.X);
    EXPECT_FLOAT_EQ(view.JoypadStick->Position.Y, row.Knob.Y);
    EXPECT_FLOAT_EQ(view.JoypadStickForTablet->Position.Y, row.Knob.Y - 55);
  }
  Hold(*view.Screen->TouchArea, {}, {});
  view.Screen->IsTaped = true;
  EXPECT_EQ(PlayFrame(), Controls());
  frame.Ka2Quenfold.IsPause = true;
  EXPECT_EQ(PlayFrame(), Controls{CtrlMessNext}) << "a tap continues the text while somebody speaks";
}

struct Ka2PomeliGameViewTest : ViewTest<Ka2PomeliGameView> {
  Ka2PomeliGameViewTest() : ViewTest("trial/Ka2PomeliGameView") {
    frame.Ka2Progress.Mode = GameKa2::Ka2Progress::Mode::EprogressSceneLapetteMode;
  }
};

TEST_F(Ka2PomeliGameViewTest, EachSceneHasItsControls) {
  using Scene = enum GameKa2::Ka2PomeliGame::SceneMode;
  using enum PomeliMode;
  using View = Ka2PomeliGameView;
  constexpr auto play = Scene::SceneModeGame;
  struct {
    PomeliMode Mode;
    Scene SceneMode;
    int GameMode;
    bool Back, Touch, Close, Move, Pause, List, Select;
    std::vector<Ref<Object> View::*> Shown;
    bool HasBackButton;
  } rows[] = {
      {Title, Scene::SceneModeTitle, 0, false, false, false, false, false, false, false, {}, false},
      {TitleReady,
       Scene::SceneModeTitle,
       0,
       true,
       false,
       false,
       false,
       false,
       false,
       false,
       {&View::TitlePadFull},
       true},
      {StageselectCloseReady,
       Scene::SceneModeStageselect,
       0,
       true,
       false,
       true,
       false,
       false,
       false,
       false,
       {&View::SsPadFull},
       false},
      {EquipmentReady,
       Scene::SceneModeEquip,
       0,
       true,
       false,
       false,
       false,
       false,
       false,
       false,
       {&View::EqButtonEquipment},
       true},
      {EquipmentselectReady, Scene::SceneModeEquip, 0, true, false, false, false, false, false, true, {}, false},
      {SceneModeGameReady,
       play,
       10,
       false,
       false,
       false,
       true,
       false,
       false,
       false,
       {&View::GameJoystickArea, &View::GameButtons},
       false},
      {SceneModeGameClose, play, 6, false, false, false, true, false, false, false, {&View::GameJoystickArea}, false},
      {SceneModeGamePause, play, 11, false, false, false, true, true, false, false, {&View::GameButtonPause}, false},
      {SceneModeGameEnd, play, 9, true, false, false, true, true, false, false, {&View::EndPadFull}, false},
      {Unknown, Scene::SceneModeEnd, 0, true, true, true, true, true, true, true, {}, false},
  };
  for (auto& row : rows) {
    SCOPED_TRACE(int(row.Mode));
    auto& game = frame.Ka2PomeliGame;
    game = {.SceneMode = row.SceneMode,
            .BackReady = row.Back,
            .TouchReady = row.Touch,
            .CloseReady = row.Close,
            .EquipmentSelect = row.Select,
            .EquipmentListReady = row.List,
            .GameMoveReady = row.Move,
            .GamePause = row.Pause};
    game.GameMode = decltype(game.GameMode)(row.GameMode);
    PlayFrame();
    EXPECT_EQ(view.GetCurrentMode(), row.Mode);
    EXPECT_EQ(bool(view.GetState().AppBrowserState.ShowBackButton.Value), row.HasBackButton);
    for (auto control :
         {&View::TitlePadFull, &View::SsPadFull, &View::SsButtons, &View::EqButtonEquipment, &View::EsEquipment,
          &View::LsLevels, &View::GameJoystickArea, &View::GameButtons, &View::GameButtonPause, &View::EndPadFull})
      EXPECT_EQ((view.*control)->IsActive(), std::count(row.Shown.begin(), row.Shown.end(), control));
  }
}

TEST_F(Ka2PomeliGameViewTest, AChoiceIsSentFirstAndDecidedLater) {
  using Request = GameKa2::Ka2PomeliGameRequest;
  view.SetList(
      {.EquipmentList = {{.Id = 4, .Name = "Shoes"}, {.Id = 7, .Selected = true, .Name = "Hat", .Desc = "Warm."}}});
  EXPECT_EQ(view.EsDescEquipment->Text, "Warm.");
  auto rows = view.GetObject().GetAllInChildren<Ka2PomeliEquipmentItemParam>();
  std::erase_if(rows, [](auto& row) { return !row->GetObject().IsActive(); });
  ASSERT_EQ(rows.size(), 2u);
  view.OnEsButtonEquipment();
  view.OnClickListButton(rows[0]->GetObject());
  auto requests = TakeRequests<Request>();
  ASSERT_EQ(requests.size(), 2u);
  EXPECT_TRUE(requests[0].EquipmentDecision && requests[0].EquipmentSelect == 2);
  EXPECT_TRUE(!requests[1].EquipmentDecision && requests[1].EquipmentSelect == 1);
  EXPECT_TRUE(rows[0]->SelectBg->IsActive() && !rows[1]->SelectBg->IsActive() && rows[1]->DefaultMark->IsActive());

  view.SetList({.EquipmentList = {{.Id = 4, .Name = "Shoes"}}});
  view.OnEsButtonEquipment();
  EXPECT_EQ(TakeRequests<Request>().at(0).EquipmentSelect, 1) << "the last choice is sent";
}

TEST_F(Ka2PomeliGameViewTest, TheListShowsWhatIsWorn) {
  GameKa2::Ka2PomeliEquipmentInfoList list;
  list.EquipmentList.resize(40);
  list.EquipmentList[20].Selected = true;
  UpdateView();
  view.SetList(list);  // comes before the list is shown
  UpdateView(0.1);
  frame.Ka2PomeliGame = {.SceneMode = GameKa2::Ka2PomeliGame::SceneMode::SceneModeEquip, .EquipmentSelect = true};
  UpdateView(0.1);
  EXPECT_NEAR(view.EsScrollView->GetFraction().Y, 0.5, 0.05);
}

}  // namespace Kas
