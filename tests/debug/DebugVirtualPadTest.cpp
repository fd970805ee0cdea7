#include "debug/DebugVirtualPad.h"
#include "input/Hid.h"
#include "tests/engine/ui/UiTest.h"

namespace Kas {

class DebugVirtualPadTest : public UiTest {
 protected:
  DebugVirtualPadTest() { Open<DebugVirtualPad>("debug/DebugVirtualPad"); }
  void Touch(const char* name, int64_t finger, Vector2 offset = {}) {
    auto& pad = Scene::GetRoot().GetInChildren<DebugVirtualPad>()->GetObject();
    SendEvent(EventType::TouchBegan, pad.GetDescendant(name).Get<Rect>()->GetWorldCenter() + offset, finger);
  }
};

TEST_F(DebugVirtualPadTest, PressesWhatAPadWouldPress) {
  Touch("Button:0", 1);
  Touch("Button:9", 2);
  Touch("Button:7", 3);
  Touch("LeftStick", 4, {60, -110});
  EXPECT_TRUE(Hid::Hold(PadNameEnum::ButtonRight) && Hid::Hold(PadNameEnum::ButtonR));
  EXPECT_FALSE(Hid::Hold(PadNameEnum::ButtonDown));
  EXPECT_TRUE(Hid::Pad().Up);
  EXPECT_NEAR(Hid::LeftStick().AxisX, 0.5f, 0.01f);
  EXPECT_NEAR(Hid::LeftStick().AxisY, -0.92f, 0.01f);
}

}  // namespace Kas
