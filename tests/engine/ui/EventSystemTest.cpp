#include "tests/engine/ui/UiTest.h"

namespace Kas {

/// A click disables and enables input. The pointer then enters again, which disables input once more.
class Locker : public Component, public IPointerClick, public IPointerEnter {
 public:
  int Locks = 0;
  void OnPointerClick(PointerEvent&) override {
    ++Locks;
    EventSystem::SetEnabled(false);
    EventSystem::SetEnabled(true);
  }
  void OnPointerEnter(PointerEvent&) override {
    if (Locks != 1) return;
    ++Locks;
    EventSystem::SetEnabled(false);
  }
};
REGISTER(Locker);

class Vanishing : public Component {
 public:
  void LateUpdate() override { GetObject().Destroy(); }
};
REGISTER(Vanishing);

class EventSystemTest : public UiTest {
 protected:
  EventSystemTest() { EventSystem::OpenPage(root_); }

  Button& AddButton(Object& parent, Vector2 position, Vector2 size = {100, 100}) {
    auto& button = Add<Button>(parent, position, size);
    button.Click.Add([this, &button] { clicks_ += button.GetObject().Name + " "; });
    return button;
  }
  std::string TakeClicks() { return std::exchange(clicks_, ""); }

  Object& root_ = Scene::GetRoot();

 private:
  std::string clicks_;
};

/// The object gets all input even if input is disabled, or another window is open.
TEST_F(EventSystemTest, OneObjectCanHaveAllInput) {
  auto& window = Add<Image>(root_, {0, 0}, {400, 400}).GetObject();
  auto& answer = AddButton(window, {0, 0});
  auto& other = AddButton(root_, {100, 0}, {200, 100});
  answer.GetObject().Name = "answer";
  other.GetObject().Name = "other";
  EventSystem::OpenWindow(other.GetObject());
  for (bool isLocked : {true, false}) {
    EventSystem::SetEnabled(!isLocked);
    EventSystem::CaptureInput(window);
    EventSystem::Highlight(answer.GetObject());
    EventSystem::SetEnabled(false);
    EventSystem::Select(other.GetObject());
    EventSystem::Select(None);
    EventSystem::SendMove({1, 0});
    EventSystem::SendSubmit();
    Tap({-30, 0});
    Tap({100, 0});
    EXPECT_EQ(TakeClicks(), "answer answer ");
    EventSystem::CaptureInput(None);
    Tap({-30, 0});
    EXPECT_EQ(TakeClicks(), "") << "input is disabled as before";
    EventSystem::SetEnabled(true);
    Tap({100, 0});
    EXPECT_EQ(TakeClicks(), "other ");
  }
}

TEST_F(EventSystemTest, ClicksTheTopmostTargetThatTakesPointers) {
  auto& below = AddButton(root_, {0, 0}, {400, 400});
  auto& above = AddButton(root_, {0, 0});
  below.GetObject().Name = "below";
  above.GetObject().Name = "above";
  auto& group = above.GetObject().Add<CanvasGroup>();

  Tap({10, 10});
  Tap({-120, 0});
  EXPECT_EQ(TakeClicks(), "above below ");

  above.GetRect().Rotation = 45;
  Tap({45, 45});  // its corner has turned away
  above.GetRect().Rotation = 0;
  above.Interactable = false;
  Tap({0, 0});  // still in the way
  above.Interactable = true;
  group.Interactable = false;
  Tap({0, 0});
  EXPECT_EQ(TakeClicks(), "below ");

  group.BlocksPointers = false;
  Tap({0, 0});
  EXPECT_EQ(TakeClicks(), "below ");
}

/// Under the address sanitizer, this finds a pointer that is freed while its handler runs.
TEST_F(EventSystemTest, HandlersMayLockInputTwiceInAFrame) {
  auto& locker = Add<Locker>(root_, {}, {100, 100});
  for (auto type : {EventType::MouseMoved, EventType::MouseDown, EventType::MouseUp}) SendEvent(type, {}, 0);
  EXPECT_EQ(locker.Locks, 2);
}

TEST_F(EventSystemTest, ControlsThatAreSetQuietlyFireNoEvent) {
  auto& group = root_.AddChild("Group").Add<ToggleGroup>();
  int changes = 0;
  auto add = [&](auto& control) -> auto& {
    control.Changed.Add([&] { ++changes; });
    return control;
  };
  auto& first = add(Add<Toggle>(group.GetObject(), {}, {100, 100}));
  auto& second = add(Add<Toggle>(group.GetObject(), {200, 0}, {100, 100}));
  auto& slider = add(Add<Slider>(root_, {0, 200}, {100, 100}));
  first.Group = second.Group = group;
  first.Set(true);
  second.Set(true);
  slider.Set(1);
  EXPECT_EQ(std::exchange(changes, 0), 4);

  first.SetQuietly(true);
  EXPECT_FALSE(second.IsOn);
  first.Flip();  // a tap can't switch off the last toggle that is on
  EXPECT_TRUE(first.IsOn);
  group.SwitchAllOff();
  EXPECT_EQ(group.GetOn(), None);
  slider.SetQuietly(-3);
  EXPECT_EQ(slider.Value, 0);
  EXPECT_EQ(changes, 0);
}

TEST_F(EventSystemTest, ClickNeedsPressAndReleaseOnTheSameObject) {
  auto& button = AddButton(root_, {0, 0});
  SendEvent(EventType::TouchBegan, {0, 0});
  EXPECT_EQ(button.GetLook(), Look::Pressed);
  SendEvent(EventType::TouchMoved, {300, 0});
  EXPECT_EQ(button.GetLook(), Look::Normal);
  SendEvent(EventType::TouchEnded, {300, 0});
  EXPECT_EQ(TakeClicks(), "");

  SendEvent(EventType::TouchBegan, {300, 0});
  SendEvent(EventType::TouchMoved, {0, 0});
  SendEvent(EventType::TouchEnded, {0, 0});
  EXPECT_EQ(TakeClicks(), "");

  SendEvent(EventType::TouchBegan, {0, 0});
  SendEvent(EventType::FocusLost);  // the desktop takes a swipe for itself
  EXPECT_EQ(button.GetLook(), Look::Normal);
  EXPECT_EQ(Input::Now().TouchCount, 0);
  SendEvent(EventType::TouchEnded, {0, 0});
  EXPECT_EQ(TakeClicks(), "");

  AddButton(root_, {0, -100}).GetObject().Name = "Neighbour";
  SendEvent(EventType::TouchBegan, {0, -45});
  SendEvent(EventType::TouchMoved, {0, -60});  // a hand that only presses slips a little
  EXPECT_EQ(button.GetLook(), Look::Pressed);
  SendEvent(EventType::TouchEnded, {0, -60});
  EXPECT_EQ(TakeClicks(), "Button ");
}

TEST_F(EventSystemTest, AHeldButtonLooksPressedWhateverOtherPointersDo) {
  auto& button = AddButton(root_, {0, 0});
  SendEvent(EventType::TouchBegan, {0, 0}, 1);
  SendEvent(EventType::MouseMoved, {10, 0});
  EXPECT_EQ(button.GetLook(), Look::Pressed);
  SendEvent(EventType::MouseMoved, {300, 0});
  EXPECT_EQ(button.GetLook(), Look::Pressed);
  SendEvent(EventType::TouchBegan, {10, 10}, 2);
  SendEvent(EventType::TouchEnded, {10, 10}, 2);
  EXPECT_EQ(button.GetLook(), Look::Pressed);
  SendEvent(EventType::TouchEnded, {0, 0}, 1);
  EXPECT_EQ(button.GetLook(), Look::Normal);
}

TEST_F(EventSystemTest, DraggingTakesThePressFromAButtonInAScrollView) {
  auto& view = Add<Rect>(root_, {0, 0}, {400, 400}).GetObject();
  auto& content = Add<Rect>(view, {0, 0}, {400, 1000});
  content.AnchorMin = content.AnchorMax = {0.5f, 1};
  content.Pivot = {0.5f, 1};
  auto& scroll = view.Add<ScrollView>();
  scroll.Content = content;
  auto& button = AddButton(content.GetObject(), {0, 400});

  SendEvent(EventType::TouchBegan, {0, 100});
  SendEvent(EventType::TouchMoved, {0, 122});
  EXPECT_EQ(scroll.GetOffset().Y, 0);  // a hand that only presses moves a little, too
  SendEvent(EventType::TouchEnded, {0, 122});
  EXPECT_EQ(TakeClicks(), "Button ");
  SendEvent(EventType::TouchBegan, {0, 100});
  SendEvent(EventType::TouchMoved, {0, 140});
  EXPECT_EQ(button.GetLook(), Look::Normal);
  SendEvent(EventType::TouchMoved, {0, 180});
  EXPECT_NEAR(scroll.GetOffset().Y, 40, 0.1f);
  Step(30);
  SendEvent(EventType::TouchEnded, {0, 180});
  EXPECT_EQ(TakeClicks(), "");
  EXPECT_NEAR(scroll.GetOffset().Y, 40, 1);

  scroll.SetFraction({0, 0});
  EXPECT_NEAR(scroll.GetOffset().Y, 600, 0.1f);
  SendEvent(EventType::TouchBegan, {0, 0});
  SendEvent(EventType::TouchMoved, {0, 50});
  SendEvent(EventType::TouchMoved, {0, 250});
  EXPECT_GT(scroll.GetOffset().Y, 620);
  EXPECT_LT(scroll.GetOffset().Y, 750);  // moves less than the finger
  SendEvent(EventType::TouchEnded, {0, 250});
  Step(60);
  EXPECT_NEAR(scroll.GetOffset().Y, 600, 0.5f);
}

TEST_F(EventSystemTest, AListFollowsTheLatestOfTwoFingers) {
  auto& view = Add<Rect>(root_, {0, 0}, {400, 400}).GetObject();
  auto& scroll = view.Add<ScrollView>();
  scroll.Content = Add<Rect>(view, {0, -300}, {400, 1000});
  SendEvent(EventType::TouchBegan, {0, -130}, 1);
  SendEvent(EventType::TouchMoved, {0, -100}, 1);
  SendEvent(EventType::TouchMoved, {0, 0}, 1);
  EXPECT_NEAR(scroll.GetOffset().Y, 100, 0.1f);
  SendEvent(EventType::TouchBegan, {0, 160}, 2);
  SendEvent(EventType::TouchMoved, {0, 130}, 2);
  SendEvent(EventType::TouchMoved, {0, 50}, 1);
  EXPECT_NEAR(scroll.GetOffset().Y, 100, 0.1f);
  SendEvent(EventType::TouchEnded, {0, 50}, 1);
  SendEvent(EventType::TouchMoved, {0, 140}, 2);
  EXPECT_NEAR(scroll.GetOffset().Y, 110, 0.1f);
  SendEvent(EventType::TouchEnded, {0, 140}, 2);
}

/// With a touch screen, the player may turn the wheel without having moved the mouse.
TEST_F(EventSystemTest, TheWheelScrollsTheListThatAFingerTouched) {
  auto& view = Add<Rect>(root_, {0, 0}, {400, 400}).GetObject();
  auto& scroll = view.Add<ScrollView>();
  scroll.Content = Add<Rect>(view, {0, -300}, {400, 1000});
  Tap({0, 0});
  for (auto notches : {Vector2(0, -1), Vector2(1, 0)}) {  // there is nothing to scroll sideways
    InputQueue::Push({EventType::Scrolled, 0, notches, ""});
    Step(60);
    EXPECT_NEAR(scroll.GetOffset().Y, scroll.WheelStep, 1);
  }
}

TEST_F(EventSystemTest, ScrollingHighlightsWhatComesUnderTheMouse) {
  auto& view = Add<Rect>(root_, {0, 0}, {400, 400}).GetObject();
  auto& scroll = view.Add<ScrollView>();
  scroll.Content = Add<Rect>(view, {0, -300}, {400, 1000});
  auto &first = AddButton(scroll.Content->GetObject(), {0, 300}),
       &next = AddButton(scroll.Content->GetObject(), {0, 300 - scroll.WheelStep});
  next.GetObject().Name = "Next";
  MoveMouse({0, 0});
  EXPECT_EQ(first.GetLook(), Look::Highlighted);
  InputQueue::Push({EventType::Scrolled, 0, {0, -1}, ""});
  Step(60);
  EXPECT_EQ(next.GetLook(), Look::Highlighted);
  Press(Key::Enter);
  EXPECT_EQ(TakeClicks(), "Next ");
}

TEST_F(EventSystemTest, OnlyTheLeftButtonMovesASlider) {
  auto& slider = Add<Slider>(root_, {0, 0}, {200, 40});
  for (int64_t button : {1, 0}) {
    EXPECT_EQ(slider.Value, 0);
    SendEvent(EventType::MouseDown, {0, 0}, button);
    SendEvent(EventType::MouseMoved, {50, 0});
    SendEvent(EventType::MouseUp, {50, 0}, button);
  }
  EXPECT_NEAR(slider.Value, 0.75f, 0.01f);

  SendEvent(EventType::TouchBegan, {0, 0});
  SendEvent(EventType::TouchMoved, {10, 0});
  EXPECT_NEAR(slider.Value, 0.55f, 0.01f) << "the slider follows each small move";
}

TEST_F(EventSystemTest, OnlyTheLeftButtonScrollsAndTypes) {
  auto& view = Add<Rect>(root_, {0, 0}, {400, 400}).GetObject();
  auto& scroll = view.Add<ScrollView>();
  scroll.Content = Add<Rect>(view, {0, -300}, {400, 1000});
  auto& field = Add<InputField>(root_, {500, 0}, {100, 100});
  field.Label = Add<Label>(root_, {500, -200}, {100, 50});
  for (int64_t button : {1, 0}) {
    SendEvent(EventType::MouseDown, {0, -100}, button);
    for (float y : {-50, 0}) SendEvent(EventType::MouseMoved, {0, y});
    EXPECT_EQ(scroll.GetOffset().Y > 0, button == 0);
    SendEvent(EventType::MouseUp, {0, 0}, button);
    for (auto type : {EventType::MouseDown, EventType::MouseUp}) SendEvent(type, {500, 0}, button);
    EXPECT_EQ(InputField::IsPlayerTyping(), button == 0);
  }
}

/// Keys reach only what fingers can reach, no matter how the window was opened.
TEST_F(EventSystemTest, KeysDontReachWhatAWindowCovers) {
  auto& below = AddButton(root_, {300, 0});
  auto& window = Add<Image>(root_, {0, 0}, {1000, 600});
  auto& answer = AddButton(window.GetObject(), {0, 0});
  for (auto [width, reached] : {std::pair(1000.f, &answer), {400.f, &below}}) {
    window.GetRect().Size.X = width;
    Step(1);
    EventSystem::Select(answer.GetObject());
    EventSystem::SendMove({1, 0});
    EXPECT_EQ(&*EventSystem::GetSelected(), &reached->GetObject()) << width;
  }
}

/// Keys can leave a slider at its end, but only with a new press, not with a key that is held too long.
TEST_F(EventSystemTest, ANewPressAtASlidersEndMovesOn) {
  auto& slider = Add<Slider>(root_, {0, 0}, {200, 40});
  slider.KeyStep = 0.5f;
  auto& neighbour = AddButton(root_, {300, 0});
  EventSystem::Select(slider.GetObject());
  for (bool isNew : {true, false, false}) EventSystem::SendMove({1, 0}, isNew);
  EXPECT_EQ(slider.Value, 1);
  EXPECT_EQ(&*EventSystem::GetSelected(), &slider.GetObject());
  EventSystem::SendMove({1, 0});
  EXPECT_EQ(&*EventSystem::GetSelected(), &neighbour.GetObject());
}

TEST_F(EventSystemTest, AListThatShowedItsLastRowComesBackWhenItGetsShorter) {
  auto& view = Add<Rect>(root_, {0, 0}, {400, 400}).GetObject();
  auto& content = Add<Rect>(view, {0, 0}, {300, 1000});  // narrower than the view
  content.AnchorMin = content.AnchorMax = {0.5f, 1};
  content.Pivot = {0.5f, 1};
  auto& scroll = view.Add<ScrollView>();
  scroll.Content = content;
  scroll.ScrollTo(Add<Rect>(content.GetObject(), {0, -480}, {300, 40}));
  Step(60);
  EXPECT_NEAR(scroll.GetOffset().Y, 600, 1);
  content.Size.Y = 500;
  Step(60);
  EXPECT_NEAR(scroll.GetOffset().Y, 100, 1);
}

TEST_F(EventSystemTest, DisablingInputCancelsPressesAndSelection) {
  auto& button = AddButton(root_, {0, 0});
  SendEvent(EventType::TouchBegan, {0, 0});
  EXPECT_TRUE(EventSystem::GetSelected());
  EventSystem::SetEnabled(false);
  EXPECT_FALSE(EventSystem::GetSelected());
  EXPECT_EQ(button.GetLook(), Look::Normal);
  EventSystem::SetEnabled(true);
  Step(2);
  EXPECT_EQ(button.GetLook(), Look::Highlighted);  // the finger lies on it, but presses nothing
  SendEvent(EventType::TouchEnded, {0, 0});
  EXPECT_EQ(TakeClicks(), "");

  button.Click.Add([] { EventSystem::SetEnabled(false); });  // as a screen does when it opens another
  Tap({0, 0});
  Tap({0, 0});
  EXPECT_EQ(TakeClicks(), "Button ");
}

/// A mouse that nobody moves highlights nothing, even if screens open and close under it.
TEST_F(EventSystemTest, AMouseAtRestLeavesKeysTheirHighlight) {
  auto &under = AddButton(root_, {0, 0}), &other = AddButton(root_, {300, 0});
  MoveMouse({0, 0});
  EXPECT_EQ(under.GetLook(), Look::Highlighted);
  Press(Key::Right);
  Press(Key::Right);
  EventSystem::SetEnabled(false);
  EventSystem::SetEnabled(true);
  Step(2);
  EventSystem::OfferFocus(other.GetObject());
  Step();
  EXPECT_EQ(under.GetLook(), Look::Normal);
  EXPECT_EQ(other.GetLook(), Look::Highlighted);
  SendEvent(EventType::MouseMoved, {2, 0});
  EXPECT_EQ(under.GetLook(), Look::Normal) << "a nudge of the mouse highlights nothing, since a key press may cause it";
  for (float x = 4; x < 20; x += 2) SendEvent(EventType::MouseMoved, {x, 0});
  EXPECT_EQ(under.GetLook(), Look::Highlighted) << "several small moves highlight the button under the mouse";
  SendEvent(EventType::MouseDown, {18, 0});
  float x = Input::Now().MousePosition.X;
  InputQueue::Push({EventType::KeyDown, int64_t(Key::W), {}, {}});
  Scene::Step();
  SendEvent(EventType::MouseMoved, {20, 0});
  EXPECT_EQ(Input::Now().MousePosition.X, x + 2)
      << "a drag follows each small move of the mouse, even after a key press";
}

/// For example, a menu may ask for the focus while the page over it is still closing.
TEST_F(EventSystemTest, FocusRequestedWhileInputIsOffComesLater) {
  auto &page = AddButton(root_, {0, 0}), &menu = AddButton(root_, {300, 0});
  for (bool byKeys : {false, true}) {
    if (byKeys) Press(Key::Right);
    EventSystem::Select(page.GetObject());
    EventSystem::SetEnabled(false);
    EventSystem::OfferFocus(menu.GetObject());
    page.GetObject().SetActive(false);
    EventSystem::SetEnabled(true);
    Step();
    EXPECT_EQ(EventSystem::GetSelected() == Ref<Object>(menu.GetObject()), byKeys);
    page.GetObject().SetActive(true);
    EventSystem::Select(None);
  }
}

/// The window in front may be hidden or destroyed.
TEST_F(EventSystemTest, FocusReturnsWhenAWindowCloses) {
  auto &first = AddButton(root_, {0, 0}), &second = AddButton(root_, {300, 0});
  auto& window = Add<Rect>(root_, {0, 300}, {400, 100}).GetObject();
  auto& answer = AddButton(window, {0, 0});
  auto isSelected = [](Selectable& control) { return EventSystem::GetSelected() == Ref<Object>(control.GetObject()); };
  EventSystem::Highlight(first.GetObject());
  Press(Key::Right);
  for (bool isDestroyed : {false, true}) {
    window.SetActive(true);
    EventSystem::OpenWindow(window);
    EventSystem::Highlight(answer.GetObject());
    EventSystem::OpenPage(root_);  // it is behind the window, though it opens later
    EventSystem::Highlight(second.GetObject());
    Press(Key::Down);
    EXPECT_TRUE(isSelected(answer));
    isDestroyed ? window.Destroy() : window.SetActive(false);
    Step(2);
    EXPECT_TRUE(isSelected(second));
  }
  EventSystem::ReleaseFocus(second.GetObject());  // as when a row is reused for something else
  Step();
  EXPECT_TRUE(isSelected(first));
}

/// The list's rows go back to their pool one by one, each with a call of ReleaseFocus.
TEST_F(EventSystemTest, FocusReturnsWhenAListIsCleared) {
  auto &first = AddButton(root_, {0, 0}), &second = AddButton(root_, {300, 0});
  Selectable* rows[] = {&AddButton(root_, {0, 300}), &AddButton(root_, {300, 300})};
  EventSystem::Highlight(first.GetObject());
  Press(Key::Right);
  EventSystem::MoveFocus(rows[0]->GetObject());
  Press(Key::Right);
  for (auto* row : rows) EventSystem::ReleaseFocus(row->GetObject()), row->GetObject().SetActive(false);
  Step();
  EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(second.GetObject()));
}

/// For example, help is selected as soon as it begins to open, but can be used only later.
TEST_F(EventSystemTest, FocusReturnsFromAControlThatOpenedSlowly) {
  auto &first = AddButton(root_, {0, 0}), &second = AddButton(root_, {300, 0}), &help = AddButton(root_, {0, 300});
  EventSystem::Highlight(first.GetObject());
  Press(Key::Right);
  help.Interactable = false;
  EventSystem::OfferFocus(help.GetObject());
  EventSystem::Select(help.GetObject());
  help.Interactable = true;
  Step();
  help.GetObject().SetActive(false);
  Step();
  EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(second.GetObject()));
}

/// A list behind the window can't take the focus, however it requests it.
TEST_F(EventSystemTest, AWindowWithoutUsableControlsKeepsTheFocus) {
  auto &row = AddButton(root_, {0, 0}), &hidden = AddButton(root_, {300, 0});
  auto& window = Add<Rect>(root_, {0, 300}, {400, 100}).GetObject();
  auto& answer = AddButton(window, {0, 0});
  answer.Interactable = false;
  hidden.GetObject().SetActive(false);
  EventSystem::OpenWindow(window);
  Press(Key::Right);
  for (auto* requestFocus :
       {EventSystem::OfferFocus, EventSystem::MoveFocus, EventSystem::Highlight, EventSystem::Select}) {
    requestFocus(row.GetObject());
    EXPECT_FALSE(EventSystem::GetSelected());
  }
  answer.Interactable = true;
  window.SetActive(false);
  EventSystem::Select(None);
  EventSystem::OfferFocus(hidden.GetObject());
  Press(Key::Right);
  EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(row.GetObject())) << "a hidden control can't get the focus";
}

/// One button leads back from every page, and stays while they change.
TEST_F(EventSystemTest, FocusReturnsFromTheBackButtonToTheNextPage) {
  auto &below = AddButton(root_, {0, 0}), &row = AddButton(root_, {300, 0}), &back = AddButton(root_, {0, 300});
  auto isSelected = [](Selectable& control) { return EventSystem::GetSelected() == Ref<Object>(control.GetObject()); };
  EventSystem::BackButton = back.GetObject();
  EventSystem::OfferFocus(below.GetObject());
  EventSystem::MoveFocus(row.GetObject());
  Press(Key::Right);
  back.Select();
  EventSystem::OfferFocus(row.GetObject());  // some pages ask again and again
  Step(2);
  EXPECT_TRUE(isSelected(back));
  row.GetObject().SetActive(false);
  Step();
  EXPECT_TRUE(isSelected(below));
  back.Select();
  Step(2);
  EXPECT_TRUE(isSelected(back)) << "the back button can be selected again";
  EventSystem::BackButton = None;
}

TEST_F(EventSystemTest, KeysActOnWhatTheMouseHighlights) {
  auto &first = AddButton(root_, {0, 0}), &second = AddButton(root_, {300, 0}), &third = AddButton(root_, {600, 0});
  second.GetObject().Name = "Second", third.GetObject().Name = "Third";
  EventSystem::Highlight(first.GetObject());
  MoveMouse({300, 0});
  Press(Key::Enter);
  EXPECT_EQ(TakeClicks(), "Second ");
  SendEvent(EventType::MouseMoved, {320, 0});
  Press(Key::Right);
  EXPECT_EQ(third.GetLook(), Look::Highlighted);
  Press(Key::Enter);  // the mouse hasn't moved again
  EXPECT_EQ(TakeClicks(), "Third ");

  first.HighlightedTrigger = first.NormalTrigger;  // as for buttons of which one stays chosen
  SendEvent(EventType::MouseMoved, {0, 0});
  Press(Key::Enter);
  EXPECT_EQ(TakeClicks(), "Third ");
}

TEST_F(EventSystemTest, KeysIgnoreWhatOpensUnderAMouseAtRest) {
  auto& opener = AddButton(root_, {300, 0});
  SendEvent(EventType::MouseMoved, {300, 0});
  opener.GetObject().SetActive(false);
  auto &first = AddButton(root_, {0, 0}), &below = AddButton(root_, {300, 0});
  EventSystem::OfferFocus(first.GetObject());
  Step();
  EXPECT_EQ(below.GetLook(), Look::Normal) << "only the control on which keys act is highlighted";
  Press(Key::Enter);
  EXPECT_EQ(&*EventSystem::GetSelected(), &first.GetObject());
  SendEvent(EventType::MouseMoved, {320, 0});
  EXPECT_EQ(below.GetLook(), Look::Highlighted);
  Press(Key::Enter);
  EXPECT_EQ(&*EventSystem::GetSelected(), &below.GetObject());
}

/// For example, the program may start with the mouse over its window.
TEST_F(EventSystemTest, KeysIgnoreTheMousesFirstPosition) {
  auto &first = AddButton(root_, {0, 0}), &below = AddButton(root_, {300, 0});
  Tap({0, 300});  // there is no mouse as yet
  EventSystem::OfferFocus(first.GetObject());
  SendEvent(EventType::MouseMoved, {300, 0});
  EXPECT_EQ(below.GetLook(), Look::Normal);
  Press(Key::Enter);
  EXPECT_EQ(&*EventSystem::GetSelected(), &first.GetObject());
  SendEvent(EventType::MouseMoved, {320, 0});
  EXPECT_EQ(below.GetLook(), Look::Highlighted);
}

TEST_F(EventSystemTest, AMouseAtRestHighlightsWhatItHasClicked) {
  auto& opener = AddButton(root_, {300, 0});
  SendEvent(EventType::MouseMoved, {300, 0});
  opener.GetObject().SetActive(false);
  auto& below = AddButton(root_, {300, 0});
  Step();
  EXPECT_EQ(below.GetLook(), Look::Normal);
  SendEvent(EventType::MouseDown, {300, 0}, 0);
  SendEvent(EventType::MouseUp, {300, 0}, 0);
  Step();
  EXPECT_EQ(below.GetLook(), Look::Highlighted);
}

TEST_F(EventSystemTest, FocusReturnsAfterAClickOnNothing) {
  auto &first = AddButton(root_, {0, 0}), &second = AddButton(root_, {300, 0}), &answer = AddButton(root_, {600, 0});
  answer.GetObject().SetActive(false);
  EventSystem::OfferFocus(first.GetObject());
  auto clickSecondThenNothing = [&] {
    Tap({300, 0});
    Tap({0, 300});
    EXPECT_FALSE(EventSystem::GetSelected());
  };
  auto pressRight = [&] {
    Press(Key::Right);
    return &*EventSystem::GetSelected();
  };
  clickSecondThenNothing();
  EXPECT_EQ(pressRight(), &second.GetObject());
  clickSecondThenNothing();
  answer.GetObject().SetActive(true);
  EventSystem::OfferFocus(answer.GetObject());
  EXPECT_EQ(pressRight(), &answer.GetObject()) << "the focus goes to a new question";
  answer.GetObject().SetActive(false);
  EXPECT_EQ(pressRight(), &second.GetObject()) << "the focus returns once the question is gone";
  clickSecondThenNothing();
  EventSystem::OfferFocus(first.GetObject());
  EXPECT_EQ(pressRight(), &first.GetObject()) << "the focus begins anew in a list that has opened again";
}

/// On a device with a touch screen and a mouse, a control that opens where the finger was mustn't be highlighted.
TEST_F(EventSystemTest, ALiftedFingerHighlightsNothing) {
  auto& button = AddButton(root_, {0, 0});
  SendEvent(EventType::MouseMoved, {0, 0});
  SendEvent(EventType::TouchBegan, {300, 0});
  EXPECT_EQ(button.GetLook(), Look::Normal);
  SendEvent(EventType::TouchEnded, {0, 0});
  Step(2);
  EXPECT_EQ(button.GetLook(), Look::Normal);
  MoveMouse({2, 0});
  EXPECT_EQ(button.GetLook(), Look::Highlighted);
}

TEST_F(EventSystemTest, TheMouseLeavesAButtonIfThePartUnderItIsDestroyed) {
  auto& button = AddButton(root_, {0, 0});
  auto& part = Add<Image>(button.GetObject(), {200, 0}, {100, 100}).GetObject();
  MoveMouse({200, 0});
  EXPECT_EQ(button.GetLook(), Look::Highlighted);
  part.Add<Vanishing>();
  Step(2);
  EXPECT_EQ(button.GetLook(), Look::Normal);
}

TEST_F(EventSystemTest, KeysMoveAtOnceThenAfterHalfASecondThenTenTimesASecond) {
  std::vector<Button*> row;
  for (int i = 0; i < 8; ++i) row.push_back(&AddButton(root_, {float(i) * 120 - 420, 0}));
  Press(Key::Right);  // selects the first button
  auto getSelected = [&] {
    return std::find_if(row.begin(), row.end(),
                        [](auto* each) { return EventSystem::GetSelected() == Ref<Object>(each->GetObject()); }) -
           row.begin();
  };
  EXPECT_EQ(getSelected(), 0);
  EXPECT_EQ(row[0]->GetLook(), Look::Highlighted);

  row[2]->Interactable = false;
  InputQueue::Push({EventType::KeyDown, int64_t(Key::Right), {}, ""});
  std::vector<int> moves;
  for (int frame = 0; frame < 45; ++frame) {
    auto before = getSelected();
    Step();
    if (getSelected() != before) moves.push_back(frame);
  }
  EXPECT_EQ(moves, (std::vector<int>{0, 30, 36, 42}));
  EXPECT_EQ(getSelected(), 5);
  SendEvent(EventType::KeyUp, {}, int64_t(Key::Right));
  Press(Key::Enter);
  EXPECT_EQ(TakeClicks(), "Button ");
  Tap({900, 500});
  EXPECT_FALSE(EventSystem::GetSelected());
}

/// A control below the left end of a wide card is reached by down, not by left.
TEST_F(EventSystemTest, KeysGoWhereTheArrowPoints) {
  auto& card = AddButton(root_, {0, 200}, {800, 400});
  auto& below = AddButton(root_, {-340, -200});
  auto& neighbour = AddButton(root_, {-500, -200});
  auto isSelected = [](const Button& control) {
    return EventSystem::GetSelected() == Ref<Object>(control.GetObject());
  };
  card.Select();
  Press(Key::Left);
  EXPECT_TRUE(isSelected(neighbour));
  card.Select();
  Press(Key::Down);
  EXPECT_TRUE(isSelected(below));
  neighbour.GetObject().SetActive(false);
  card.Select();
  Press(Key::Left);
  EXPECT_TRUE(isSelected(card));
  auto& back = AddButton(root_, {-380, 500});  // the card's middle is far aside, but part of it is straight below
  back.Select();
  Press(Key::Down);
  EXPECT_TRUE(isSelected(card));
}

TEST_F(EventSystemTest, AFieldTakesWhatIsTyped) {
  auto& label = Add<Label>(root_, {0, -200}, {100, 50});
  auto& field = Add<InputField>(root_, {0, 0}, {100, 100});
  field.Label = label;
  field.MaxLength = 4;
  AddButton(root_, {200, 0});
  int entered = 0;
  field.Entered.Add([&] { ++entered; });

  Tap({0, 0});
  InputQueue::Push({EventType::Typed, 0, {}, "藍 now"});
  Step();
  Press(Key::Left);
  Press(Key::Left);
  Press(Key::Backspace);
  EXPECT_EQ(field.Text, "藍no");
  Press(Key::Home);
  Press(Key::Delete);
  EXPECT_EQ(field.Text, "no");
  EXPECT_EQ(label.Text, "no");
  Press(Key::Enter);
  EXPECT_EQ(entered, 1);
  EXPECT_FALSE(InputField::IsPlayerTyping());
  Press(Key::Right);
  EXPECT_NE(EventSystem::GetSelected(), Ref<Object>(field.GetObject()));
}

TEST_F(EventSystemTest, AControlWithoutAnAnimatorTintsItsPicture) {
  auto& button = AddButton(root_, {0, 0});
  auto& picture = Add<Image>(button.GetObject(), {0, 0}, {100, 100});
  picture.Color = {0.5f, 1, 1, 1};
  button.Target = picture;
  button.Transition = Transition::Color;
  button.PressedColor = {0.5f, 0.5f, 0.5f, 1};
  SendEvent(EventType::TouchBegan, {0, 0});
  Step(7);
  EXPECT_EQ(picture.GetShownColor(), (Color{0.25f, 0.5f, 0.5f, 1}));
  SendEvent(EventType::TouchEnded, {0, 0});
  Step(7);
  EXPECT_EQ(picture.GetShownColor(), picture.Color);
}

}  // namespace Kas
