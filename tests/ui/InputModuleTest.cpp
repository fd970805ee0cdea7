#include "engine/ui/Button.h"
#include "input/VirtualInputManager.h"
#include "tests/engine/ui/UiTest.h"

namespace Kas {

/// Notes in which frames it is told of what.
class MoveCounter : public Component, public IMove, public ISubmit {
 public:
  std::vector<int> Moves;
  int Frame = 0, Submits = 0;
  void OnMove(MoveEvent& event) override {
    Moves.push_back(Frame);
    event.IsUsed = true;
  }
  void OnSubmit(SelectedEvent&) override { ++Submits; }
};
REGISTER(MoveCounter);

TEST_F(UiTest, AHeldDirectionMovesAgainAndAgain) {
  Hid::ReloadSetting();
  auto& counter = Scene::GetRoot().AddChild("Counter").Add<MoveCounter>();
  EventSystem::Highlight(counter.GetObject());
  EventDoor::Push({Happening::KeyDown, int64_t(Key::Right), {}, ""});
  for (; counter.Frame < 54; ++counter.Frame) Step();
  EXPECT_EQ(counter.Moves, (std::vector{0, 30, 36, 42, 48}));  // after half a second, then ten times a second

  EventDoor::Push({Happening::PadDown, 1, {}, ""});  // the right button, just when the next move is due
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
  auto& button = Scene::GetRoot().AddChild("Button");
  button.Add<Rect>();
  button.Add<Button>();
  auto& counter = button.Add<MoveCounter>();
  Tap({900, 500});  // the last was a finger
  EventSystem::BeginAt(button);
  for (int submits : {0, 1}) {
    EventDoor::Push({Happening::KeyDown, int64_t(Key::Enter), {}, ""});
    Step();
    EventDoor::Push({Happening::KeyUp, int64_t(Key::Enter), {}, ""});
    Step();
    EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(button));
    EXPECT_EQ(counter.Submits, submits);
  }
}

/// Directions, confirm and back have two possible owners, everything else only while a window is open.
TEST_F(UiTest, EachPressHasOneOwner) {
  using enum Game::KaCtrl;
  Hid::ReloadSetting();
  auto& list = Scene::GetRoot().AddChild("List");
  list.Add<Rect>();
  list.Add<Button>();
  auto& counter = list.Add<MoveCounter>();
  auto step = [] {
    Scene::Step();
    Game::UpdateFrameRequest request;
    request.CtrlList.resize(size_t(CtrlCount));
    VirtualInputManager::GameUpdate(request);
    return request.CtrlList;
  };
  auto happen = [&](Happening what, Key key) {
    EventDoor::Push({what, int64_t(key), {}, ""});
    return step();
  };

  enum Situation { Nothing, List, Window };
  struct Case {
    Situation Where;
    Key Pressed;
    Game::KaCtrl Control;
    bool IsCores;
  };
  const Case cases[] = {
      {Nothing, Key::S, CtrlMenuEnter, true},    {Nothing, Key::Enter, CtrlMessNext, true},
      {Nothing, Key::Z, CtrlMenuBack, true},     {Nothing, Key::Down, CtrlMenuDown, true},
      {Nothing, Key::F, CtrlStart, true},        {List, Key::S, CtrlMenuEnter, false},
      {List, Key::Enter, CtrlMessNext, false},   {List, Key::Z, CtrlMenuBack, false},
      {List, Key::Down, CtrlMenuDown, false},    {List, Key::F, CtrlStart, true},
      {Window, Key::Enter, CtrlMessNext, false}, {Window, Key::Down, CtrlMenuDown, false},
      {Window, Key::F, CtrlStart, false},
  };
  for (auto& [where, key, control, isCores] : cases) {
    SCOPED_TRACE(testing::Message() << "situation " << where << ", key " << int(key));
    list.SetActive(where != Nothing);
    auto& window = Scene::GetRoot().AddChild("Window");
    if (where == Window) EventSystem::OpenWindow(window);
    list.SetParent(window);
    if (where != Nothing) EventSystem::Highlight(list);
    counter.Submits = 0;
    counter.Moves.clear();
    EXPECT_EQ(happen(Happening::KeyDown, key)[size_t(control)], isCores);
    bool isConfirm = key == Key::S || key == Key::Enter;
    EXPECT_EQ(counter.Submits, isConfirm && !isCores);
    EXPECT_EQ(counter.Moves.size(), key == Key::Down && !isCores);

    // It stays with its owner, whatever comes or goes meanwhile.
    list.SetActive(where == Nothing);
    list.SetParent(Scene::GetRoot());
    window.Destroy();
    if (where == Nothing) EventSystem::BeginAt(list);
    EXPECT_EQ(step()[size_t(control)], isCores);
    EXPECT_FALSE(happen(Happening::KeyUp, key)[size_t(control)]);
  }
}

TEST_F(UiTest, AShortPressOfTheSpaceBarAloneReadsOn) {
  Hid::ReloadSetting();
  struct Case {
    int Frames;
    Key Beside;  // Count: none
    int Presses;
  };
  for (auto& [frames, beside, presses] : {Case{24, Key::Count, 1}, {40, Key::Count, 0}, {3, Key::Up, 0}}) {
    int count = 0;
    auto happen = [&](Happening what, Key key) {
      if (key != Key::Count) EventDoor::Push({what, int64_t(key), {}, ""});
      Scene::Step();
      Game::UpdateFrameRequest request;
      request.CtrlList.resize(size_t(Game::KaCtrl::CtrlCount));
      VirtualInputManager::GameUpdate(request);
      count += request.CtrlList[size_t(Game::KaCtrl::CtrlMessNext)];
    };
    happen(Happening::KeyDown, Key::Space);
    happen(Happening::KeyDown, beside);
    happen(Happening::KeyUp, beside);
    for (int i = 0; i < frames; ++i) happen(Happening::KeyUp, Key::Count);
    EXPECT_EQ(count, 0);
    happen(Happening::KeyUp, Key::Space);
    happen(Happening::KeyUp, Key::Count);
    EXPECT_EQ(count, presses);
  }
}

/// A key may go down and up again while the core works.
TEST_F(UiTest, TheCoreMissesNoKey) {
  Hid::ReloadSetting();
  Press(Key::F);  // two pictures
  Game::UpdateFrameRequest requests[2];
  for (auto& request : requests) {
    request.CtrlList.resize(size_t(Game::KaCtrl::CtrlCount));
    VirtualInputManager::GameUpdate(request);
  }
  EXPECT_TRUE(requests[0].CtrlList[size_t(Game::KaCtrl::CtrlStart)]);
  EXPECT_FALSE(requests[1].CtrlList[size_t(Game::KaCtrl::CtrlStart)]);
}

}  // namespace Kas
