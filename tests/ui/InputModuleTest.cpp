#include "engine/ui/Button.h"
#include "input/VirtualInputManager.h"
#include "tests/engine/ui/UiTest.h"

namespace Kas {

/// Records the frames in which it is told to move, and counts submits.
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
  InputQueue::Push({EventType::KeyDown, int64_t(Key::Right), {}, ""});
  for (; counter.Frame < 54; ++counter.Frame) Step();
  EXPECT_EQ(counter.Moves, (std::vector{0, 30, 36, 42, 48}));  // after half a second, then ten times a second

  InputQueue::Push({EventType::PadDown, 1, {}, ""});  // the right button, just when the next move is due
  Step(3);
  EXPECT_EQ(counter.Submits, 1);
  Hid::Enabled = false;
  InputQueue::Push({EventType::PadUp, 1, {}, ""});
  Step();
  InputQueue::Push({EventType::PadDown, 1, {}, ""});
  Step();
  Hid::Enabled = true;
  EXPECT_EQ(counter.Submits, 1);
}

/// After a touch, the first key only shows what is selected, and the next key acts.
TEST_F(UiTest, TheFirstPressOnlyShowsTheSelection) {
  Hid::ReloadSetting();
  auto& button = Scene::GetRoot().AddChild("Button");
  button.Add<Rect>();
  button.Add<Button>();
  auto& counter = button.Add<MoveCounter>();
  Tap({900, 500});  // so a finger was used last
  EventSystem::OfferFocus(button);
  for (int submits : {0, 1}) {
    InputQueue::Push({EventType::KeyDown, int64_t(Key::Enter), {}, ""});
    Step();
    InputQueue::Push({EventType::KeyUp, int64_t(Key::Enter), {}, ""});
    Step();
    EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(button));
    EXPECT_EQ(counter.Submits, submits);
  }
}

/// Directions, confirm and back belong to the program while a list or window is open, otherwise to the core. All other
/// buttons belong to the core unless a window is open.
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
  auto sendKey = [&](EventType type, Key key) {
    InputQueue::Push({type, int64_t(key), {}, ""});
    return step();
  };

  enum Situation { Nothing, List, Window };
  struct Case {
    Situation Open;
    Key Pressed;
    Game::KaCtrl Control;
    bool IsForCore;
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
  for (auto& [open, key, control, isForCore] : cases) {
    SCOPED_TRACE(testing::Message() << "situation " << open << ", key " << int(key));
    list.SetActive(open != Nothing);
    auto& window = Scene::GetRoot().AddChild("Window");
    if (open == Window) EventSystem::OpenWindow(window);
    list.SetParent(window);
    if (open != Nothing) EventSystem::Highlight(list);
    counter.Submits = 0;
    counter.Moves.clear();
    EXPECT_EQ(sendKey(EventType::KeyDown, key)[size_t(control)], isForCore);
    bool isConfirm = key == Key::S || key == Key::Enter;
    EXPECT_EQ(counter.Submits, isConfirm && !isForCore);
    EXPECT_EQ(counter.Moves.size(), key == Key::Down && !isForCore);

    // A key that is held stays with its owner, even if lists or windows come or go meanwhile.
    list.SetActive(open == Nothing);
    list.SetParent(Scene::GetRoot());
    window.Destroy();
    if (open == Nothing) EventSystem::OfferFocus(list);
    EXPECT_EQ(step()[size_t(control)], isForCore);
    EXPECT_FALSE(sendKey(EventType::KeyUp, key)[size_t(control)]);
  }
}

TEST_F(UiTest, AShortPressOfOnlyTheSpaceBarContinuesTheStory) {
  Hid::ReloadSetting();
  struct Case {
    int Frames;
    Key OtherKey;  // Count: none
    int Presses;
  };
  for (auto& [frames, otherKey, presses] : {Case{24, Key::Count, 1}, {40, Key::Count, 0}, {3, Key::Up, 0}}) {
    int count = 0;
    auto sendKey = [&](EventType type, Key key) {
      if (key != Key::Count) InputQueue::Push({type, int64_t(key), {}, ""});
      Scene::Step();
      Game::UpdateFrameRequest request;
      request.CtrlList.resize(size_t(Game::KaCtrl::CtrlCount));
      VirtualInputManager::GameUpdate(request);
      count += request.CtrlList[size_t(Game::KaCtrl::CtrlMessNext)];
    };
    sendKey(EventType::KeyDown, Key::Space);
    sendKey(EventType::KeyDown, otherKey);
    sendKey(EventType::KeyUp, otherKey);
    for (int i = 0; i < frames; ++i) sendKey(EventType::KeyUp, Key::Count);
    EXPECT_EQ(count, 0);
    sendKey(EventType::KeyUp, Key::Space);
    sendKey(EventType::KeyUp, Key::Count);
    EXPECT_EQ(count, presses);
  }
}

/// A key may go down and up again while the core works.
TEST_F(UiTest, TheCoreMissesNoKey) {
  Hid::ReloadSetting();
  Press(Key::F);  // takes two rendered frames
  Game::UpdateFrameRequest requests[2];
  for (auto& request : requests) {
    request.CtrlList.resize(size_t(Game::KaCtrl::CtrlCount));
    VirtualInputManager::GameUpdate(request);
  }
  EXPECT_TRUE(requests[0].CtrlList[size_t(Game::KaCtrl::CtrlStart)]);
  EXPECT_FALSE(requests[1].CtrlList[size_t(Game::KaCtrl::CtrlStart)]);
}

}  // namespace Kas
