#include "protocol/game/UpdateFrame.h"
#include "tests/SceneTest.h"
#include "ui/widgets/FlashEmulator.h"

namespace Kas {

/// Reads its label from the frame's function name.
class NamedEmulator : public FlashEmulator {
  std::string GetLabel(const Game::UpdateFrame& frame) override { return frame.FuncName; }
};
REGISTER(NamedEmulator);

TEST_F(SceneTest, TimelinesOfTheCoreBecomeTriggers) {
  auto& emulator = Open<NamedEmulator>("ui/NamedEmulator");
  auto& object = emulator.GetObject();
  struct Case {
    const char* Label;
    bool IsActive;
    const char* State;
  };
  const Case cases[] = {
      {"fl_out", true, "start"},   {"fl_in", true, "fl_in"},   {"fl_sele", true, "fl_in"}, {"", true, "fl_in"},
      {"fl_stop", false, "start"}, {"fl_out", false, "start"}, {"fl_out", true, "fl_out"},
  };
  Game::UpdateFrame frame;
  for (auto& [label, isActive, state] : cases) {
    object.SetActive(isActive);
    frame.FuncName = label;
    emulator.UpdateState(frame);
    Scene::Step();
    if (isActive) {
      EXPECT_TRUE(emulator.Animator->IsInState(state)) << label;
    }
  }
  EXPECT_EQ(FlashEmulator::GetLabelName(std::vector<int32_t>{'f', 'l', '_', 'i', 'n', '_', '2', 0, 0}), "fl_in");
}

}  // namespace Kas
