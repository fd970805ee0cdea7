#include "engine/ui/Button.h"
#include "tests/engine/ui/UiTest.h"
#include "ui/CustomStandaloneInputModule.h"

namespace Kas {

/// Notes in which frames it is told of what.
class MoveCounter : public Component, public IMove, public ISubmit {
 public:
  std::vector<int> Moves;
  int Frame = 0, Submits = 0;
  void OnMove(MoveEvent&) override { Moves.push_back(Frame); }
  void OnSubmit(SelectedEvent&) override { ++Submits; }
};
REGISTER(MoveCounter);

TEST_F(UiTest, AHeldDirectionMovesAgainAndAgain) {
  Hid::ReloadSetting();
  Scene::GetRoot().AddChild("Module").Add<CustomStandaloneInputModule>();
  auto& counter = Scene::GetRoot().AddChild("Counter").Add<MoveCounter>();
  EventSystem::Select(counter.GetObject());
  EventDoor::Push({Happening::KeyDown, int64_t(Key::Right), {}, ""});
  for (; counter.Frame < 50; ++counter.Frame) Step();
  EXPECT_EQ(counter.Moves, (std::vector{0, 30, 36, 42, 48}));  // after half a second, then ten times a second

  EventDoor::Push({Happening::PadDown, 1, {}, ""});  // the right button
  Step(3);
  EXPECT_EQ(counter.Submits, 1);
  Hid::Enabled = false;
  EventDoor::Push({Happening::PadUp, 1, {}, ""});
  Step();
  EventDoor::Push({Happening::PadDown, 1, {}, ""});
  Step();
  Hid::Enabled = true;
  EXPECT_EQ(counter.Submits, 1);
}

/// Whoever takes up the keys sees first where they are.
TEST_F(UiTest, APressWithNothingSelectedOnlyShowsWhereItIs) {
  Hid::ReloadSetting();
  Scene::GetRoot().AddChild("Module").Add<CustomStandaloneInputModule>();
  auto& button = Scene::GetRoot().AddChild("Button");
  button.Add<Rect>();
  button.Add<Button>();
  auto& counter = button.Add<MoveCounter>();
  for (int submits : {0, 1}) {
    EventDoor::Push({Happening::KeyDown, int64_t(Key::Enter), {}, ""});
    Step();
    EventDoor::Push({Happening::KeyUp, int64_t(Key::Enter), {}, ""});
    Step();
    EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(button));
    EXPECT_EQ(counter.Submits, submits);
  }
}

}  // namespace Kas
