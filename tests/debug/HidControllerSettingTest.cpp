#include "debug/HidControllerSetting.h"
#include "input/Hid.h"
#include "tests/FakePlatform.h"
#include "tests/engine/ui/UiTest.h"

namespace Kas {

class HidControllerSettingTest : public UiTest {
 protected:
  HidControllerSettingTest() { view_ = Open<HidControllerSetting>("debug/HidControllerSetting"); }
  ~HidControllerSettingTest() override {
    platform_.Remove();
    Hid::ReloadSetting();
  }

  void Move(int axis, float value) {
    InputQueue::Push({EventType::PadMoved, axis, {value, 0}, {}});
    Step();
  }
  void PressPad(int button, bool isDown = true) {
    InputQueue::Push({isDown ? EventType::PadDown : EventType::PadUp, button, {}, {}});
    Step();
  }
  void Click(const char* name) {
    view_->GetObject().GetDescendant(name).Get<Button>()->Press();
    Step();
  }
  HidMappingData::Function GetSaved(PadNameEnum name) {
    Click("Save");
    return HidMappingData::Read()[name];
  }

  FakePlatform& platform_ = FakePlatform::Install();
  Ref<HidControllerSetting> view_;
};

TEST_F(HidControllerSettingTest, AnUnusualPadCanBeMapped) {
  Click("Initialize");
  Click("ButtonRight");
  Click("ButtonLeft");  // one after the other
  PressPad(3);
  Click("LeftAxisUp");
  Move(4, -0.1f);  // noise
  EXPECT_EQ(GetSaved(PadNameEnum::LeftAxisUp).Name, "A02");
  Move(4, -0.9f);
  Move(4, 0);
  Click("LeftAxisDown");
  Move(4, 1);
  auto saved = GetSaved(PadNameEnum::LeftAxisUp);
  EXPECT_EQ(saved.Name, "A04");
  EXPECT_EQ(saved.Value, -1);
  EXPECT_EQ(GetSaved(PadNameEnum::ButtonRight).Name, "B03");
  EXPECT_EQ(GetSaved(PadNameEnum::ButtonLeft).Name, "B02");

  Hid::ReloadSetting();
  Step();
  EXPECT_TRUE(Hid::Hold(PadNameEnum::ButtonRight));
  EXPECT_TRUE(Hid::LeftStick().Down);
}

TEST_F(HidControllerSettingTest, ACheckMarkDecidesBetweenTwoInputs) {
  Click("ButtonUp");
  InputQueue::Push({EventType::PadDown, 7, {}, {}});
  PressPad(8);
  EXPECT_EQ(GetSaved(PadNameEnum::ButtonUp).Name, "B03");
  view_->GetObject().GetDescendant("B07").Get<Toggle>()->Set(false);
  Step();
  EXPECT_EQ(GetSaved(PadNameEnum::ButtonUp).Name, "B08");
}

/// Changing one button keeps the others.
TEST_F(HidControllerSettingTest, BeginsWithTheCurrentMapping) {
  Click("ButtonLeft");
  PressPad(7);
  EXPECT_EQ(GetSaved(PadNameEnum::ButtonLeft).Name, "B07");
  auto saved = HidMappingData::Read(), defaults = HidMappingData::ReadDefault();
  EXPECT_EQ(saved[PadNameEnum::ButtonRight].Name, defaults[PadNameEnum::ButtonRight].Name);
  EXPECT_NE(saved[PadNameEnum::ButtonRight].Name, "");
}

}  // namespace Kas
