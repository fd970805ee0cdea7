#include "engine/assets/Files.h"
#include "engine/platform/InputQueue.h"
#include "input/Hid.h"
#include "input/VirtualInputManager.h"
#include "tests/FakePlatform.h"
#include "tests/SceneTest.h"

namespace Kas {

using Name = PadNameEnum;
using enum Game::KaCtrl;

class HidTest : public SceneTest {
 protected:
  ~HidTest() override { platform_.Remove(); }

  void SendEvent(EventType type, int64_t id, float axis = 0) { InputQueue::Push({type, id, {axis, 0}, {}}); }
  void Press(Key key) { SendEvent(EventType::KeyDown, int64_t(key)); }
  void Release(Key key) { SendEvent(EventType::KeyUp, int64_t(key)); }

  std::vector<Game::KaCtrl> GetControls() {
    Game::UpdateFrameRequest request;
    request.CtrlList.resize(size_t(CtrlCount));
    VirtualInputManager::GameUpdate(request);
    std::vector<Game::KaCtrl> controls;
    for (size_t i = 0; i < request.CtrlList.size(); ++i)
      if (request.CtrlList[i]) controls.push_back(Game::KaCtrl(i));
    return controls;
  }

 private:
  FakePlatform& platform_ = FakePlatform::Install();
};

TEST_F(HidTest, EachPushedControlIsReportedInTwoFrames) {
  VirtualInputManager::PushKeyControl(int(CtrlReact));
  VirtualInputManager::PushKeyControl(int(CtrlReact));
  EXPECT_EQ(GetControls(), std::vector{CtrlReact});
  VirtualInputManager::PushKeyControl(int(CtrlItemInfo));
  EXPECT_EQ(GetControls(), (std::vector{CtrlReact, CtrlItemInfo}));
  EXPECT_EQ(GetControls(), std::vector{CtrlItemInfo});
  EXPECT_EQ(GetControls(), std::vector<Game::KaCtrl>());
  EXPECT_THROW(VirtualInputManager::PushKeyControl(81), std::out_of_range);
  EXPECT_THROW(VirtualInputManager::PushKeyControl(-1), std::out_of_range);
}

TEST_F(HidTest, KeysTakeThePlaceOfAPad) {
  for (auto key : {Key::F, Key::Up, Key::L, Key::J}) Press(key);
  Scene::Step();
  EXPECT_EQ(GetControls(), (std::vector{CtrlMoveUp, CtrlStart, CtrlMenuUp, CtrlPause, CtrlDigitalUp, CtrlQuenfoldStart,
                                        CtrlQuenfoldUp, CtrlPtaUp}));
  EXPECT_EQ(Hid::LeftStick().AxisX, 1);
  EXPECT_EQ(Hid::Pad().Y(), 1);
  Press(Key::Space);
  Scene::Step();
  EXPECT_EQ(Hid::Pad().Y(), 0);
  EXPECT_EQ(Hid::RightStick().X(), 1);
  EXPECT_EQ(Hid::RightStick().Y(), 1);
}

TEST_F(HidTest, ReadsAPadThroughItsMapping) {
  HidMappingData mapping{.Version = HidMappingData::NowVersion, .BoostLeftAxisUpDown = 1, .BoostLeftAxisLeftRight = 1};
  auto set = [&](Name name, const char* input, float value) { mapping.Functions[size_t(name)] = {input, value}; };
  mapping.AxisMinValue[2] = -0.8f;
  mapping.AxisMaxValue[2] = 0.8f;
  set(Name::LeftAxisUp, "A02", -1);  // one axis, which grows downwards
  set(Name::LeftAxisDown, "A02", 1);
  set(Name::LeftAxisLeft, "B05", 1);  // two buttons
  set(Name::LeftAxisRight, "B06", 1);
  set(Name::ButtonRight, "B01", 1);
  set(Name::ButtonZl, "A04", -1);
  set(Name::ButtonDown, "B77", 1);  // there is no such button
  mapping.Write();
  Hid::ReloadSetting();

  SendEvent(EventType::PadCame, 0);
  SendEvent(EventType::PadMoved, 2, -0.8f);
  SendEvent(EventType::PadMoved, 4, -0.7f);
  SendEvent(EventType::PadDown, 5);
  SendEvent(EventType::PadDown, 1);
  Scene::Step();
  EXPECT_EQ(Hid::LeftStick().AxisY, 1);
  EXPECT_EQ(Hid::LeftStick().AxisX, -1);
  EXPECT_TRUE(Hid::LeftStick().Up && Hid::LeftStick().Left);
  EXPECT_FALSE(Hid::Hold(Name::ButtonZl));  // shoulder buttons have to be pressed further
  EXPECT_TRUE(Hid::Down(Name::ButtonRight) && Hid::Enter());
  EXPECT_FALSE(Hid::Hold(Name::ButtonDown));

  SendEvent(EventType::PadMoved, 4, -0.9f);
  SendEvent(EventType::PadUp, 5);
  Scene::Step();
  EXPECT_TRUE(Hid::Hold(Name::ButtonRight));
  EXPECT_FALSE(Hid::Down(Name::ButtonRight));
  EXPECT_TRUE(Hid::Down(Name::ButtonZl));
  Hid::ClearButtonPushed();
  EXPECT_FALSE(Hid::Down(Name::ButtonZl));

  // The half of a diagonal that is still held counts one frame later.
  EXPECT_EQ(Hid::Arrow().Y(), 0);
  EXPECT_EQ(Hid::RawArrow().Y(), 1);
  Scene::Step();
  EXPECT_EQ(Hid::Arrow().Y(), 1);

  SendEvent(EventType::PadGone, 0);
  Press(Key::Down);  // a player who has set up a pad may play without it
  Scene::Step();
  EXPECT_EQ(Hid::RawArrow().Y(), -1);
  Release(Key::Down);
  ReplaceFile(HidMappingData::GetPath(), "{\"Version\": \"new\"}");
  Hid::ReloadSetting();
  Scene::Step();
  EXPECT_EQ(Hid::LeftStick().AxisY, 0);
  EXPECT_EQ(std::exchange(Log::Lines, {}).size(), 1);
}

TEST_F(HidTest, AUsualPadWorksWhenItIsPluggedIn) {
  SendEvent(EventType::PadCame, 0);
  SendEvent(EventType::PadMoved, 1, 0.05f);  // sticks seldom rest at 0
  SendEvent(EventType::PadMoved, 2, -1);     // the left stick, upwards
  SendEvent(EventType::PadMoved, 5, 0.9f);
  SendEvent(EventType::PadDown, 6);   // start
  SendEvent(EventType::PadDown, 12);  // the D-pad, downwards
  Scene::Step();
  EXPECT_EQ(GetControls(), (std::vector{CtrlMoveDown, CtrlStart, CtrlMenuDown, CtrlPause, CtrlDigitalDown,
                                        CtrlQuenfoldStart, CtrlQuenfoldDown, CtrlPtaDown}));
  EXPECT_EQ(Hid::LeftStick().AxisX, 0);
  EXPECT_EQ(Hid::LeftStick().Y(), 1);
  EXPECT_TRUE(Hid::Hold(Name::ButtonZl));

  // While a pad is connected, only direction keys replace its sticks, and its buttons keep working.
  Press(Key::S);
  Scene::Step();
  EXPECT_EQ(Hid::LeftStick().Y(), 1);
  Press(Key::L);
  Scene::Step();
  EXPECT_EQ(Hid::LeftStick().X(), 1);
  EXPECT_TRUE(Hid::Hold(Name::ButtonStart));
  EXPECT_FALSE(Hid::Down(Name::ButtonStart));
}

}  // namespace Kas
