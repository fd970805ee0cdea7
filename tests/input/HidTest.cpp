#include "engine/assets/Files.h"
#include "engine/platform/EventDoor.h"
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

  void Happen(Happening what, int64_t id, float axis = 0) { EventDoor::Push({what, id, {axis, 0}, {}}); }
  void Press(Key key) { Happen(Happening::KeyDown, int64_t(key)); }
  void Release(Key key) { Happen(Happening::KeyUp, int64_t(key)); }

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

TEST_F(HidTest, PushedControlsComeTwice) {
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

  Happen(Happening::PadCame, 0);
  Happen(Happening::PadMoved, 2, -0.8f);
  Happen(Happening::PadMoved, 4, -0.7f);
  Happen(Happening::PadDown, 5);
  Happen(Happening::PadDown, 1);
  Scene::Step();
  EXPECT_EQ(Hid::LeftStick().AxisY, 1);
  EXPECT_EQ(Hid::LeftStick().AxisX, -1);
  EXPECT_TRUE(Hid::LeftStick().Up && Hid::LeftStick().Left);
  EXPECT_FALSE(Hid::Hold(Name::ButtonZl));  // shoulder buttons want more
  EXPECT_TRUE(Hid::Down(Name::ButtonRight) && Hid::Enter());
  EXPECT_FALSE(Hid::Hold(Name::ButtonDown));

  Happen(Happening::PadMoved, 4, -0.9f);
  Happen(Happening::PadUp, 5);
  Scene::Step();
  EXPECT_TRUE(Hid::Hold(Name::ButtonRight));
  EXPECT_FALSE(Hid::Down(Name::ButtonRight));
  EXPECT_TRUE(Hid::Down(Name::ButtonZl));
  Hid::ClearButtonPushed();
  EXPECT_FALSE(Hid::Down(Name::ButtonZl));

  // The half of a diagonal that is still held waits a moment.
  EXPECT_EQ(Hid::Arrow().Y(), 0);
  EXPECT_EQ(Hid::RawArrow().Y(), 1);
  Scene::Step();
  EXPECT_EQ(Hid::Arrow().Y(), 1);

  Happen(Happening::PadGone, 0);
  Press(Key::Down);  // who has set up a pad may play without it
  Scene::Step();
  EXPECT_EQ(Hid::RawArrow().Y(), -1);
  Release(Key::Down);
  ReplaceFile(HidMappingData::GetFile(), "{\"Version\": \"new\"}");
  Hid::ReloadSetting();
  Scene::Step();
  EXPECT_EQ(Hid::LeftStick().AxisY, 0);
  EXPECT_EQ(std::exchange(Log::Lines, {}).size(), 1);
}

TEST_F(HidTest, AUsualPadWorksWhenItIsPluggedIn) {
  Happen(Happening::PadCame, 0);
  Happen(Happening::PadMoved, 1, 0.05f);  // sticks seldom rest at 0
  Happen(Happening::PadMoved, 2, -1);     // the left stick, upwards
  Happen(Happening::PadMoved, 5, 0.9f);
  Happen(Happening::PadDown, 6);   // start
  Happen(Happening::PadDown, 12);  // the cross, downwards
  Scene::Step();
  EXPECT_EQ(GetControls(), (std::vector{CtrlMoveDown, CtrlStart, CtrlMenuDown, CtrlPause, CtrlDigitalDown,
                                        CtrlQuenfoldStart, CtrlQuenfoldDown, CtrlPtaDown}));
  EXPECT_EQ(Hid::LeftStick().AxisX, 0);
  EXPECT_EQ(Hid::LeftStick().Y(), 1);
  EXPECT_TRUE(Hid::Hold(Name::ButtonZl));

  // Keys steer beside it, but only those that do; what the pad's buttons do stays.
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
