#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "core/Util.h"
#include "screens/trial/Ka2BulletView.h"
#include "screens/trial/Ka2ClimaxInferView.h"
#include "screens/trial/Ka2GironView.h"
#include "screens/trial/Ka2HanronView.h"
#include "tests/screens/ViewTest.h"

namespace Kas {

using enum Game::KaCtrl;

/// The base for tests of what a finger does in the Hearing's games.
template <class View>
class HearingTest : public ViewTest<View> {
 protected:
  explicit HearingTest(const std::string& name) : ViewTest<View>("trial/" + name) {
    this->Set(GameSetting::IsKa1, false);
    this->Set(CoreFrame::UpdateFrameRequest, std::make_shared<Game::UpdateFrameRequest>());
  }
  void SetTrial(int mode) { this->frame.Ka2HsTrial.Mode = decltype(this->frame.Ka2HsTrial.Mode)(mode); }
  template <class Request>
  Request TakeOne() {
    auto requests = this->template TakeRequests<Request>();
    EXPECT_EQ(requests.size(), 1u);
    return requests.empty() ? Request() : requests.back();
  }
};

// ---- the debate

struct Ka2GironViewTest : HearingTest<Ka2GironView> {
  Ka2GironViewTest() : HearingTest("Ka2GironView") {}
};

TEST_F(Ka2GironViewTest, ShowsWhatCanBeHeldAndTheButtonsAround) {
  struct {
    const char* Description;
    int Trial, Rack, Help, Menu;
    bool IsPelvaro, IsActive, HoldsShown, MenuShown, LogShown;
  } rows[] = {
      {"before it", 11, 0, 0, 0, false, false, false, false, false},
      {"it begins", 12, 0, 0, 0, false, true, false, false, false},
      {"it runs", 14, 2, 0, 0, false, true, true, true, false},
      {"help lies above it", 14, 2, 1, 0, false, true, false, true, false},
      {"the menu is open", 14, 2, 0, 1, false, true, false, false, false},
      {"and closed again", 14, 2, 0, 0, false, true, true, true, false},
      {"somebody else's turn", 14, 2, 0, 0, true, true, true, false, false},
      {"the whole rack opens", 14, 8, 0, 0, false, true, false, false, false},
      {"they talk", 23, 0, 0, 0, false, true, false, true, true},
      {"the menu is open meanwhile", 23, 0, 0, 1, false, true, false, false, false},
      {"its last mode", 25, 0, 0, 0, false, true, false, false, false},
      {"after it", 120, 0, 0, 0, false, false, false, false, false},
  };
  for (auto& row : rows) {
    SCOPED_TRACE(row.Description);
    SetTrial(row.Trial);
    frame.Ka2HsTrialBullet.Mode = decltype(frame.Ka2HsTrialBullet.Mode)(row.Rack);
    frame.Ka2Help.Mode = decltype(frame.Ka2Help.Mode)(row.Help);
    frame.ScriptCtr.Ka2MenuState = decltype(frame.ScriptCtr.Ka2MenuState)(row.Menu);
    frame.IsMenuOpend = row.Menu;
    frame.Ka2HsTrial.IsPelvaro = row.IsPelvaro;
    PlayFrame();
    auto& state = view.GetState();
    EXPECT_EQ(state.Active, row.IsActive);
    EXPECT_EQ(view.ViewContents->IsShow, row.HoldsShown);
    EXPECT_EQ(state.AppBrowserState.ShowMenuButton.Value, row.MenuShown);
    EXPECT_EQ(state.AppBrowserState.ShowBacklogButton.Value, row.LogShown);
  }
}

// ---- the rack

struct Ka2BulletViewTest : HearingTest<Ka2BulletView> {
  Ka2BulletViewTest() : HearingTest("Ka2BulletView") {}
  static std::string Describe(const GameKa2::Ka2UpdateTrialRequest& request) {
    std::string text;
    for (auto [word, isSet] : {std::pair("change ", request.ChangeBullet),
                               {"open ", request.OpenBulletList},
                               {"close ", request.CloseBulletList},
                               {"memory ", request.ShootMemory},
                               {"silencer ", request.ShootSilencer}})
      if (isSet) text += word;
    return text;
  }
};

TEST_F(Ka2BulletViewTest, EachTouchBecomesItsControlOrRequest) {
  enum Finger { Nothing, Tap, Long, Drag, RackTap, RackLong };
  struct {
    const char* Description;
    int Rack;
    Finger Touch;
    bool IsAllowed;  // whether the core allows taking words and wiping
    Controls Pushed;
    const char* Request;
  } rows[] = {
      {"nothing yet", 1, Nothing, true, {}, ""},
      {"a shot", 2, Tap, true, {CtrlTrialShoot}, ""},
      {"while one flies", 5, Tap, true, {}, ""},
      {"which is made up for", 2, Nothing, true, {CtrlTrialShoot}, ""},
      {"once", 2, Nothing, true, {}, ""},
      {"another ticket", 2, RackTap, true, {}, "change "},
      {"all tickets", 2, RackLong, true, {}, "open "},
      {"a word is taken along", 2, Long, true, {}, "memory "},
      {"that press wipes nothing", 2, Drag, true, {}, ""},
      {"the finger leaves", 2, Nothing, true, {}, ""},
      {"wiping", 2, Drag, true, {}, "silencer "},
      {"that press takes nothing along", 6, Long, true, {}, ""},
      {"the finger leaves again", 2, Nothing, true, {}, ""},
      {"not allowed", 2, Long, false, {}, ""},
      {"nor this", 2, Drag, false, {}, ""},
      {"the list closes", 9, Tap, true, {}, "close "},
      {"it's being set up", 13, Tap, true, {CtrlCross}, ""},
      {"faster", 14, Long, true, {CtrlTrialSpeedUp}, ""},
      {"the last shot is held", 17, Long, true, {CtrlShoot}, ""},
  };
  auto &picture = *view.TouchHandler, &rack = *view.CylinderS->TouchArea;
  Set(Ka2BulletView::LocalLogEnabled, true);
  for (auto& row : rows) {
    SCOPED_TRACE(row.Description);
    frame.Ka2HsTrialBullet.Mode = decltype(frame.Ka2HsTrialBullet.Mode)(row.Rack);
    frame.ScriptCtr.NicoMemoryFlg = frame.ScriptCtr.NicoSilencerFlg = row.IsAllowed;
    picture.IsTaped = row.Touch == Tap;
    rack.IsTaped = row.Touch == RackTap;
    Release(*picture.TouchArea);
    Release(*rack.TouchArea);
    if (row.Touch == Long) Hold(*picture.TouchArea, {}, {}, 0.6);
    if (row.Touch == Drag) Hold(*picture.TouchArea, {}, {24, 0});
    if (row.Touch == RackLong) Hold(*rack.TouchArea, {}, {}, 0.6);
    EXPECT_EQ(PlayFrame(), row.Pushed);
    EXPECT_EQ(Describe(TakeOne<GameKa2::Ka2UpdateTrialRequest>()), row.Request);
  }
  EXPECT_TRUE(view.LocalLogger->IsActive());
  EXPECT_TRUE(view.LogText->Text.ends_with("long tap\nnot dragged.\ntap\ntap\n")) << view.LogText->Text;
}

/// The core runs less often than frames are rendered: here, once for three steps of the finger.
TEST_F(Ka2BulletViewTest, NoPartOfAStrokeIsLeftOut) {
  frame.ScriptCtr.NicoSilencerFlg = true;
  frame.Ka2HsTrialBullet.Mode = decltype(frame.Ka2HsTrialBullet.Mode)(2);
  auto& area = *view.TouchHandler->TouchArea;
  for (int press : {1, 2}) {
    float sentUpTo = AppUtil::UiToNativePosition(60, 0).X;  // one step before the core's first frame
    for (int step = 1; step <= 9; ++step) {
      Hold(area, {}, {float(step) * 30, 0});
      area.PressCount = press;
      view.TouchHandler->Update();
      area.PrevPosition = area.CurrentPosition;
      if (step % 3 != 0) continue;
      PlayFrame();
      auto trajectory = TakeOne<GameKa2::Ka2UpdateTrialRequest>().SilencerTrajectory;
      ASSERT_FALSE(trajectory.empty());
      EXPECT_EQ(trajectory.front().X, sentUpTo) << press;
      sentUpTo = trajectory.back().X;
    }
  }
}

TEST_F(Ka2BulletViewTest, ATicketOfTheListIsTakenOnce) {
  frame.Ka2HsTrialBullet.Bullets = {{.Id = 0, .Position = 4}, {.Id = 9, .Position = 99}};
  frame.Ka2HsTrialBullet.Mode = decltype(frame.Ka2HsTrialBullet.Mode)::ModeLDisp;
  PlayFrame();
  EXPECT_EQ(Log::Lines.size(), 1u) << "the unknown place 99 is logged";
  Log::Lines.clear();
  view.OnLargeBulletClick(view.CylinderL->BulletL[5]->GetObject());  // an empty place
  view.OnLargeBulletClick(view.CylinderL->BulletL[4]->GetObject());
  TakeRequests<GameKa2::Ka2UpdateTrialRequest>();
  for (int expected : {1, 0}) {
    PlayFrame();
    EXPECT_EQ(TakeOne<GameKa2::Ka2UpdateTrialRequest>().SelectLargeBulletNo, expected);
  }
}

// ---- the lenses

struct Ka2HanronViewTest : HearingTest<Ka2HanronView> {
  Ka2HanronViewTest() : HearingTest("Ka2HanronView") {}
  void SetSword(int mode, int count = 0) {
    frame.Ka2HsHanron.SwordMode = decltype(frame.Ka2HsHanron.SwordMode)(mode);
    frame.Ka2HsHanron.SwordMax = count;
  }
  GameKa2::Ka2UpdateHanronRequest Play() {
    pushed = PlayFrame();
    std::erase_if(pushed, [](auto control) { return control == CtrlMessNext || control == CtrlMessSkip; });
    return TakeOne<GameKa2::Ka2UpdateHanronRequest>();
  }
  Controls pushed;
};

TEST_F(Ka2HanronViewTest, ADragIsOneCutAndTheCornerTurnsTheRing) {
  constexpr Vector2 middle{0, 0}, corner{-700, -400};
  struct {
    const char* Description;
    Vector2 Start, Now;
    double Seconds;  // 0: the finger is gone
    bool Touch, Dragged;
    Controls Pushed;
  } rows[] = {
      {"aims", middle, middle, 0.02, true, false, {}},
      {"19 are no cut", middle, {19, 0}, 0.1, false, false, {}},
      {"20 are one", middle, {20, 0}, 0.1, false, true, {}},
      {"one for each press", middle, {90, 0}, 0.2, false, false, {}},
      {"away", middle, {90, 0}, 0, false, false, {}},
      {"the corner isn't aimed at", corner, corner, 0.02, false, false, {}},
      {"the next lens", corner, corner, 0.21, false, false, {CtrlTrialNextBullet}},
      {"the ring", corner, corner, 0, false, false, {CtrlL}},
  };
  SetTrial(201);
  for (auto& row : rows) {
    SCOPED_TRACE(row.Description);
    if (row.Seconds > 0) Hold(*view.TouchArea, row.Start, row.Now, row.Seconds);
    else Release(*view.TouchArea);
    auto request = Play();
    EXPECT_EQ(request.Touch, row.Touch);
    EXPECT_EQ(request.Dragged, row.Dragged);
    EXPECT_EQ(request.SelectedSword, -1);
    EXPECT_EQ(pushed, row.Pushed);
    auto farOut = AppUtil::UiToNativePosition(1940, 0);
    if (row.Dragged) {
      EXPECT_EQ(CoreFrame::UpdateFrameRequest->Position.X, farOut.X);
    }
  }
}

TEST_F(Ka2HanronViewTest, LensesLieInTheMiddleOfTheRing) {
  SetTrial(201);
  struct {
    int Count, Slot, Sword;
  } rows[] = {{7, 0, 0}, {7, 6, 6}, {3, 2, 0}, {3, 4, 2}, {3, 5, -1}, {4, 0, -1}, {4, 1, 0}};
  for (auto& [count, slot, sword] : rows) {
    SCOPED_TRACE(testing::Message() << "slot " << slot << " of " << count);
    SetSword(0);
    Play();
    view.OnSwordButtonClick(*Util::FindByName(view.GetObject(), "Sword:" + std::to_string(slot)));
    SetSword(18, count);  // the press counts as soon as the ring is there
    EXPECT_EQ(Play().SelectedSword, sword);
    EXPECT_TRUE(view.CircleSwordContainer->IsActive());
    EXPECT_FALSE(view.ViewContents->IsShow);
    EXPECT_EQ(Play().SelectedSword, -1);
  }
  SetSword(0);
  Play();
  EXPECT_TRUE(view.ViewContents->IsShow) << "the keys come back once a lens is chosen";
  EXPECT_FALSE(view.CircleSwordContainer->IsActive());
}

// ---- the drawings

struct Ka2ClimaxInferViewTest : HearingTest<Ka2ClimaxInferView> {
  Ka2ClimaxInferViewTest() : HearingTest("Ka2ClimaxInferView") {}
};

TEST_F(Ka2ClimaxInferViewTest, ADrawingFollowsTheFingerStepByStep) {
  PlayFrame();
  EXPECT_TRUE(Requests::TakeAll().empty()) << "nothing is sent before the drawings are shown";
  frame.Ka2ClimaxInfer = {.Active = true, .Mode = 6};
  struct {
    const char* Description;
    float Distance;
    double Wait;
    bool Dragging, Start;
    int Step;
  } rows[] = {
      {"touched", 0, 0, false, false, 0},        {"not far enough", 39, 0, false, false, 0},
      {"it comes along", 50, 0, true, true, 25}, {"further", 90, 0, true, false, 20},
      {"back", 10, 0, false, false, 0},          {"rests", 0, 1.1, true, true, 0},
      {"and still", 0, 0, true, false, 0},
  };
  auto& area = *view.TouchArea;
  PointerEvent finger;
  area.OnPointerDown(finger);
  area.StartPosition = {100, 100};
  for (auto& row : rows) {
    SCOPED_TRACE(row.Description);
    area.CurrentPosition = {100 + row.Distance, 100};
    this->Set(Time::Game, Time::Game + row.Wait);
    PlayFrame();
    auto request = TakeOne<GameKa2::Ka2UpdateClimaxInferRequest>();
    EXPECT_TRUE(request.Pushed);
    EXPECT_EQ(request.Dragging, row.Dragging);
    EXPECT_EQ(request.StartDragging, row.Start);
    EXPECT_EQ(request.DragDeltaX, row.Step);
  }
  frame.Ka2ClimaxInfer.Mode = 10;
  EXPECT_EQ(PlayFrame(), (Controls{CtrlMessNext, CtrlTrialSpeedUp, CtrlMessSkip}))
      << "a long touch skips the text in other modes";
}

}  // namespace Kas
