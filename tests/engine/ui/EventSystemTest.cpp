#include "tests/engine/ui/UiTest.h"

namespace Kas {

/// A click locks input for a moment, so that the pointer comes anew, and that locks it again.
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

/// Whatever else is locked, in scope or above it.
TEST_F(EventSystemTest, OneObjectCanHaveAllInput) {
  auto& window = Add<Image>(root_, {0, 0}, {400, 400}).GetObject();
  auto& answer = AddButton(window, {0, 0});
  auto& other = AddButton(root_, {100, 0}, {200, 100});
  answer.GetObject().Name = "answer";
  other.GetObject().Name = "other";
  EventSystem::OpenWindow(other.GetObject());
  for (bool isLocked : {true, false}) {
    EventSystem::SetEnabled(!isLocked);
    EventSystem::Reserve(window);
    EventSystem::Highlight(answer.GetObject());
    EventSystem::SetEnabled(false);
    EventSystem::Select(other.GetObject());
    EventSystem::Select(None);
    EventSystem::SendMove({1, 0});
    EventSystem::SendSubmit();
    Tap({-30, 0});
    Tap({100, 0});
    EXPECT_EQ(TakeClicks(), "answer answer ");
    EventSystem::Reserve(None);
    Tap({-30, 0});
    EXPECT_EQ(TakeClicks(), "") << "it is locked as before";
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

/// The address sanitizer sees a pointer that is gone while its handler runs.
TEST_F(EventSystemTest, HandlersMayLockInputTwiceInAFrame) {
  auto& locker = Add<Locker>(root_, {}, {100, 100});
  for (auto what : {Happening::MouseMoved, Happening::MouseDown, Happening::MouseUp}) Happen(what, {}, 0);
  EXPECT_EQ(locker.Locks, 2);
}

TEST_F(EventSystemTest, ControlsThatAreSetQuietlyTellNobody) {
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
  first.Flip();  // a tap leaves one on
  EXPECT_TRUE(first.IsOn);
  group.SwitchAllOff();
  EXPECT_EQ(group.GetOn(), None);
  slider.SetQuietly(-3);
  EXPECT_EQ(slider.Value, 0);
  EXPECT_EQ(changes, 0);
}

TEST_F(EventSystemTest, ClickNeedsPressAndReleaseOnTheSameObject) {
  auto& button = AddButton(root_, {0, 0});
  Happen(Happening::TouchBegan, {0, 0});
  EXPECT_EQ(button.GetLook(), Look::Pressed);
  Happen(Happening::TouchMoved, {300, 0});
  EXPECT_EQ(button.GetLook(), Look::Normal);
  Happen(Happening::TouchEnded, {300, 0});
  EXPECT_EQ(TakeClicks(), "");

  Happen(Happening::TouchBegan, {300, 0});
  Happen(Happening::TouchMoved, {0, 0});
  Happen(Happening::TouchEnded, {0, 0});
  EXPECT_EQ(TakeClicks(), "");

  Happen(Happening::TouchBegan, {0, 0});
  Happen(Happening::FocusLost);  // the desktop takes a swipe for itself
  EXPECT_EQ(button.GetLook(), Look::Normal);
  EXPECT_EQ(Input::Now().TouchCount, 0);
  Happen(Happening::TouchEnded, {0, 0});
  EXPECT_EQ(TakeClicks(), "");

  AddButton(root_, {0, -100}).GetObject().Name = "Neighbour";
  Happen(Happening::TouchBegan, {0, -45});
  Happen(Happening::TouchMoved, {0, -60});  // a hand that only presses slips a little
  EXPECT_EQ(button.GetLook(), Look::Pressed);
  Happen(Happening::TouchEnded, {0, -60});
  EXPECT_EQ(TakeClicks(), "Button ");
}

TEST_F(EventSystemTest, AHeldButtonLooksPressedWhateverOtherPointersDo) {
  auto& button = AddButton(root_, {0, 0});
  Happen(Happening::TouchBegan, {0, 0}, 1);
  Happen(Happening::MouseMoved, {10, 0});
  EXPECT_EQ(button.GetLook(), Look::Pressed);
  Happen(Happening::MouseMoved, {300, 0});
  EXPECT_EQ(button.GetLook(), Look::Pressed);
  Happen(Happening::TouchBegan, {10, 10}, 2);
  Happen(Happening::TouchEnded, {10, 10}, 2);
  EXPECT_EQ(button.GetLook(), Look::Pressed);
  Happen(Happening::TouchEnded, {0, 0}, 1);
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

  Happen(Happening::TouchBegan, {0, 100});
  Happen(Happening::TouchMoved, {0, 122});
  EXPECT_EQ(scroll.GetOffset().Y, 0);  // a hand that only presses moves a little, too
  Happen(Happening::TouchEnded, {0, 122});
  EXPECT_EQ(TakeClicks(), "Button ");
  Happen(Happening::TouchBegan, {0, 100});
  Happen(Happening::TouchMoved, {0, 140});
  EXPECT_EQ(button.GetLook(), Look::Normal);
  Happen(Happening::TouchMoved, {0, 180});
  EXPECT_NEAR(scroll.GetOffset().Y, 40, 0.1f);
  Step(30);
  Happen(Happening::TouchEnded, {0, 180});
  EXPECT_EQ(TakeClicks(), "");
  EXPECT_NEAR(scroll.GetOffset().Y, 40, 1);

  scroll.SetPart({0, 0});
  EXPECT_NEAR(scroll.GetOffset().Y, 600, 0.1f);
  Happen(Happening::TouchBegan, {0, 0});
  Happen(Happening::TouchMoved, {0, 50});
  Happen(Happening::TouchMoved, {0, 250});
  EXPECT_GT(scroll.GetOffset().Y, 620);
  EXPECT_LT(scroll.GetOffset().Y, 750);  // gives less than it is pulled
  Happen(Happening::TouchEnded, {0, 250});
  Step(60);
  EXPECT_NEAR(scroll.GetOffset().Y, 600, 0.5f);
}

TEST_F(EventSystemTest, AListFollowsTheLatestOfTwoFingers) {
  auto& view = Add<Rect>(root_, {0, 0}, {400, 400}).GetObject();
  auto& scroll = view.Add<ScrollView>();
  scroll.Content = Add<Rect>(view, {0, -300}, {400, 1000});
  Happen(Happening::TouchBegan, {0, -130}, 1);
  Happen(Happening::TouchMoved, {0, -100}, 1);
  Happen(Happening::TouchMoved, {0, 0}, 1);
  EXPECT_NEAR(scroll.GetOffset().Y, 100, 0.1f);
  Happen(Happening::TouchBegan, {0, 160}, 2);
  Happen(Happening::TouchMoved, {0, 130}, 2);
  Happen(Happening::TouchMoved, {0, 50}, 1);
  EXPECT_NEAR(scroll.GetOffset().Y, 100, 0.1f);
  Happen(Happening::TouchEnded, {0, 50}, 1);
  Happen(Happening::TouchMoved, {0, 140}, 2);
  EXPECT_NEAR(scroll.GetOffset().Y, 110, 0.1f);
  Happen(Happening::TouchEnded, {0, 140}, 2);
}

/// On a laptop whose screen can be touched, nobody moves the mouse before they turn its wheel.
TEST_F(EventSystemTest, TheWheelTurnsWhatAFingerHasTouched) {
  auto& view = Add<Rect>(root_, {0, 0}, {400, 400}).GetObject();
  auto& scroll = view.Add<ScrollView>();
  scroll.Content = Add<Rect>(view, {0, -300}, {400, 1000});
  Tap({0, 0});
  for (auto notches : {Vector2(0, -1), Vector2(1, 0)}) {  // to the side, there is nothing
    EventDoor::Push({Happening::Scrolled, 0, notches, ""});
    Step(60);
    EXPECT_NEAR(scroll.GetOffset().Y, scroll.WheelStep, 1);
  }
}

TEST_F(EventSystemTest, WhatTheWheelBringsUnderTheMouseIsLit) {
  auto& view = Add<Rect>(root_, {0, 0}, {400, 400}).GetObject();
  auto& scroll = view.Add<ScrollView>();
  scroll.Content = Add<Rect>(view, {0, -300}, {400, 1000});
  auto &first = AddButton(scroll.Content->GetObject(), {0, 300}),
       &next = AddButton(scroll.Content->GetObject(), {0, 300 - scroll.WheelStep});
  next.GetObject().Name = "Next";
  LeadMouse({0, 0});
  EXPECT_EQ(first.GetLook(), Look::Highlighted);
  EventDoor::Push({Happening::Scrolled, 0, {0, -1}, ""});
  Step(60);
  EXPECT_EQ(next.GetLook(), Look::Highlighted);
  Press(Key::Enter);
  EXPECT_EQ(TakeClicks(), "Next ");
}

TEST_F(EventSystemTest, OnlyTheLeftButtonMovesASlider) {
  auto& slider = Add<Slider>(root_, {0, 0}, {200, 40});
  for (int64_t button : {1, 0}) {
    EXPECT_EQ(slider.Value, 0);
    Happen(Happening::MouseDown, {0, 0}, button);
    Happen(Happening::MouseMoved, {50, 0});
    Happen(Happening::MouseUp, {50, 0}, button);
  }
  EXPECT_NEAR(slider.Value, 0.75f, 0.01f);

  Happen(Happening::TouchBegan, {0, 0});
  Happen(Happening::TouchMoved, {10, 0});
  EXPECT_NEAR(slider.Value, 0.55f, 0.01f) << "it follows each small move";
}

TEST_F(EventSystemTest, OnlyTheLeftButtonScrollsAndTypes) {
  auto& view = Add<Rect>(root_, {0, 0}, {400, 400}).GetObject();
  auto& scroll = view.Add<ScrollView>();
  scroll.Content = Add<Rect>(view, {0, -300}, {400, 1000});
  auto& field = Add<InputField>(root_, {500, 0}, {100, 100});
  field.Label = Add<Label>(root_, {500, -200}, {100, 50});
  for (int64_t button : {1, 0}) {
    Happen(Happening::MouseDown, {0, -100}, button);
    for (float y : {-50, 0}) Happen(Happening::MouseMoved, {0, y});
    EXPECT_EQ(scroll.GetOffset().Y > 0, button == 0);
    Happen(Happening::MouseUp, {0, 0}, button);
    for (auto what : {Happening::MouseDown, Happening::MouseUp}) Happen(what, {500, 0}, button);
    EXPECT_EQ(InputField::IsAnyTyping(), button == 0);
  }
}

/// As fingers don't, whoever has opened the window.
TEST_F(EventSystemTest, KeysDontLeadToWhatLiesUnderAWindow) {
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

/// Whatever lies beside a slider can be reached by keys, too, but nobody gets there who only holds one too long.
TEST_F(EventSystemTest, ANewPushAtASlidersEndLeadsOn) {
  auto& slider = Add<Slider>(root_, {0, 0}, {200, 40});
  slider.KeyStep = 0.5f;
  auto& beside = AddButton(root_, {300, 0});
  EventSystem::Select(slider.GetObject());
  for (bool isNew : {true, false, false}) EventSystem::SendMove({1, 0}, isNew);
  EXPECT_EQ(slider.Value, 1);
  EXPECT_EQ(&*EventSystem::GetSelected(), &slider.GetObject());
  EventSystem::SendMove({1, 0});
  EXPECT_EQ(&*EventSystem::GetSelected(), &beside.GetObject());
}

TEST_F(EventSystemTest, AListThatShowedItsLastRowComesBackWhenItGetsShorter) {
  auto& view = Add<Rect>(root_, {0, 0}, {400, 400}).GetObject();
  auto& content = Add<Rect>(view, {0, 0}, {300, 1000});  // narrower than the view
  content.AnchorMin = content.AnchorMax = {0.5f, 1};
  content.Pivot = {0.5f, 1};
  auto& scroll = view.Add<ScrollView>();
  scroll.Content = content;
  scroll.Show(Add<Rect>(content.GetObject(), {0, -480}, {300, 40}));
  Step(60);
  EXPECT_NEAR(scroll.GetOffset().Y, 600, 1);
  content.Size.Y = 500;
  Step(60);
  EXPECT_NEAR(scroll.GetOffset().Y, 100, 1);
}

TEST_F(EventSystemTest, OffItForgetsPressesAndTheSelection) {
  auto& button = AddButton(root_, {0, 0});
  Happen(Happening::TouchBegan, {0, 0});
  EXPECT_TRUE(EventSystem::GetSelected());
  EventSystem::SetEnabled(false);
  EXPECT_FALSE(EventSystem::GetSelected());
  EXPECT_EQ(button.GetLook(), Look::Normal);
  EventSystem::SetEnabled(true);
  Step(2);
  EXPECT_EQ(button.GetLook(), Look::Highlighted);  // the finger lies on it, but presses nothing
  Happen(Happening::TouchEnded, {0, 0});
  EXPECT_EQ(TakeClicks(), "");

  button.Click.Add([] { EventSystem::SetEnabled(false); });  // as a screen does that opens another
  Tap({0, 0});
  Tap({0, 0});
  EXPECT_EQ(TakeClicks(), "Button ");
}

/// A mouse that lies on the table says nothing, whatever screens open and close.
TEST_F(EventSystemTest, AMouseAtRestLeavesKeysTheirHighlight) {
  auto &under = AddButton(root_, {0, 0}), &other = AddButton(root_, {300, 0});
  LeadMouse({0, 0});
  EXPECT_EQ(under.GetLook(), Look::Highlighted);
  Press(Key::Right);
  Press(Key::Right);
  EventSystem::SetEnabled(false);
  EventSystem::SetEnabled(true);
  Step(2);
  EventSystem::BeginAt(other.GetObject());
  Step();
  EXPECT_EQ(under.GetLook(), Look::Normal);
  EXPECT_EQ(other.GetLook(), Look::Highlighted);
  Happen(Happening::MouseMoved, {2, 0});
  EXPECT_EQ(under.GetLook(), Look::Normal) << "a key that is pressed beside it nudges it";
  for (float x = 4; x < 20; x += 2) Happen(Happening::MouseMoved, {x, 0});
  EXPECT_EQ(under.GetLook(), Look::Highlighted) << "a careful hand leads it";
  Happen(Happening::MouseDown, {18, 0});
  float x = Input::Now().MousePosition.X;
  EventDoor::Push({Happening::KeyDown, int64_t(Key::W), {}, {}});
  Scene::Step();
  Happen(Happening::MouseMoved, {20, 0});
  EXPECT_EQ(Input::Now().MousePosition.X, x + 2) << "what it drags follows it, whatever key is pressed beside it";
}

/// As where a menu is there again while the page over it still goes.
TEST_F(EventSystemTest, WhoAsksForKeysWhileInputIsOffHasThemAfterwards) {
  auto &page = AddButton(root_, {0, 0}), &menu = AddButton(root_, {300, 0});
  for (bool byKeys : {false, true}) {
    if (byKeys) Press(Key::Right);
    EventSystem::Select(page.GetObject());
    EventSystem::SetEnabled(false);
    EventSystem::BeginAt(menu.GetObject());
    page.GetObject().SetActive(false);
    EventSystem::SetEnabled(true);
    Step();
    EXPECT_EQ(EventSystem::GetSelected() == Ref<Object>(menu.GetObject()), byKeys);
    page.GetObject().SetActive(true);
    EventSystem::Select(None);
  }
}

/// Whatever has lain over it, and however that went.
TEST_F(EventSystemTest, KeysGoOnWhereTheyWereInWhatLiesBelow) {
  auto &first = AddButton(root_, {0, 0}), &second = AddButton(root_, {300, 0});
  auto& window = Add<Rect>(root_, {0, 300}, {400, 100}).GetObject();
  auto& answer = AddButton(window, {0, 0});
  auto isOn = [](Selectable& control) { return EventSystem::GetSelected() == Ref<Object>(control.GetObject()); };
  EventSystem::Highlight(first.GetObject());
  Press(Key::Right);
  for (bool isDestroyed : {false, true}) {
    window.SetActive(true);
    EventSystem::OpenWindow(window);
    EventSystem::Highlight(answer.GetObject());
    EventSystem::OpenPage(root_);  // lies below the window, though it comes later
    EventSystem::Highlight(second.GetObject());
    Press(Key::Down);
    EXPECT_TRUE(isOn(answer));
    isDestroyed ? window.Destroy() : window.SetActive(false);
    Step(2);
    EXPECT_TRUE(isOn(second));
  }
  EventSystem::Leave(second.GetObject());  // as a row that shows something else from now on
  Step();
  EXPECT_TRUE(isOn(first));
}

/// Row after row goes back to its pool, and with it what was known of the list.
TEST_F(EventSystemTest, AListThatIsClearedLeavesKeysTheirPlaceBelow) {
  auto &first = AddButton(root_, {0, 0}), &second = AddButton(root_, {300, 0});
  Selectable* rows[] = {&AddButton(root_, {0, 300}), &AddButton(root_, {300, 300})};
  EventSystem::Highlight(first.GetObject());
  Press(Key::Right);
  EventSystem::LeadTo(rows[0]->GetObject());
  Press(Key::Right);
  for (auto* row : rows) EventSystem::Leave(row->GetObject()), row->GetObject().SetActive(false);
  Step();
  EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(second.GetObject()));
}

/// Help is chosen from the start, and can be used only once it is there.
TEST_F(EventSystemTest, WhatOpensSlowlyLeavesKeysTheirPlaceBelow) {
  auto &first = AddButton(root_, {0, 0}), &second = AddButton(root_, {300, 0}), &help = AddButton(root_, {0, 300});
  EventSystem::Highlight(first.GetObject());
  Press(Key::Right);
  help.Interactable = false;
  EventSystem::BeginAt(help.GetObject());
  EventSystem::Select(help.GetObject());
  help.Interactable = true;
  Step();
  help.GetObject().SetActive(false);
  Step();
  EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(second.GetObject()));
}

/// However the list below it asks for them.
TEST_F(EventSystemTest, AWindowInWhichNothingCanBeChosenYetKeepsTheKeys) {
  auto &row = AddButton(root_, {0, 0}), &hidden = AddButton(root_, {300, 0});
  auto& window = Add<Rect>(root_, {0, 300}, {400, 100}).GetObject();
  auto& answer = AddButton(window, {0, 0});
  answer.Interactable = false;
  hidden.GetObject().SetActive(false);
  EventSystem::OpenWindow(window);
  Press(Key::Right);
  for (auto* ask : {EventSystem::BeginAt, EventSystem::LeadTo, EventSystem::Highlight, EventSystem::Select}) {
    ask(row.GetObject());
    EXPECT_FALSE(EventSystem::GetSelected());
  }
  answer.Interactable = true;
  window.SetActive(false);
  EventSystem::Select(None);
  EventSystem::BeginAt(hidden.GetObject());
  Press(Key::Right);
  EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(row.GetObject())) << "what isn't there has no keys";
}

/// One button leads back from every page, and stays while they change.
TEST_F(EventSystemTest, WhoLeavesAPageByItsWayBackGoesOnInTheNextOne) {
  auto &below = AddButton(root_, {0, 0}), &row = AddButton(root_, {300, 0}), &back = AddButton(root_, {0, 300});
  auto isOn = [](Selectable& control) { return EventSystem::GetSelected() == Ref<Object>(control.GetObject()); };
  EventSystem::WayBack = back.GetObject();
  EventSystem::BeginAt(below.GetObject());
  EventSystem::LeadTo(row.GetObject());
  Press(Key::Right);
  back.Select();
  EventSystem::BeginAt(row.GetObject());  // as a page does that asks again and again
  Step(2);
  EXPECT_TRUE(isOn(back));
  row.GetObject().SetActive(false);
  Step();
  EXPECT_TRUE(isOn(below));
  back.Select();
  Step(2);
  EXPECT_TRUE(isOn(back)) << "one can go there again";
  EventSystem::WayBack = None;
}

TEST_F(EventSystemTest, KeysActOnWhatTheMouseLights) {
  auto &first = AddButton(root_, {0, 0}), &second = AddButton(root_, {300, 0}), &third = AddButton(root_, {600, 0});
  second.GetObject().Name = "Second", third.GetObject().Name = "Third";
  EventSystem::Highlight(first.GetObject());
  LeadMouse({300, 0});
  Press(Key::Enter);
  EXPECT_EQ(TakeClicks(), "Second ");
  Happen(Happening::MouseMoved, {320, 0});
  Press(Key::Right);
  EXPECT_EQ(third.GetLook(), Look::Highlighted);
  Press(Key::Enter);  // the mouse lies where it was
  EXPECT_EQ(TakeClicks(), "Third ");

  first.HighlightedTrigger = first.NormalTrigger;  // as where one of several stays chosen
  Happen(Happening::MouseMoved, {0, 0});
  Press(Key::Enter);
  EXPECT_EQ(TakeClicks(), "Third ");
}

TEST_F(EventSystemTest, KeysDontActOnWhatOpensUnderAMouseThatLiesStill) {
  auto& opener = AddButton(root_, {300, 0});
  Happen(Happening::MouseMoved, {300, 0});
  opener.GetObject().SetActive(false);
  auto &first = AddButton(root_, {0, 0}), &below = AddButton(root_, {300, 0});
  EventSystem::BeginAt(first.GetObject());
  Step();
  EXPECT_EQ(below.GetLook(), Look::Normal) << "what keys don't act on isn't lit";
  Press(Key::Enter);
  EXPECT_EQ(&*EventSystem::GetSelected(), &first.GetObject());
  Happen(Happening::MouseMoved, {320, 0});
  EXPECT_EQ(below.GetLook(), Look::Highlighted);
  Press(Key::Enter);
  EXPECT_EQ(&*EventSystem::GetSelected(), &below.GetObject());
}

/// As where the program starts under one.
TEST_F(EventSystemTest, KeysDontActOnWhatTheMouseTurnsOutToLieOn) {
  auto &first = AddButton(root_, {0, 0}), &below = AddButton(root_, {300, 0});
  Tap({0, 300});  // there is no mouse as yet
  EventSystem::BeginAt(first.GetObject());
  Happen(Happening::MouseMoved, {300, 0});
  EXPECT_EQ(below.GetLook(), Look::Normal);
  Press(Key::Enter);
  EXPECT_EQ(&*EventSystem::GetSelected(), &first.GetObject());
  Happen(Happening::MouseMoved, {320, 0});
  EXPECT_EQ(below.GetLook(), Look::Highlighted);
}

TEST_F(EventSystemTest, AMouseThatLiesStillPointsAtWhatItHasClicked) {
  auto& opener = AddButton(root_, {300, 0});
  Happen(Happening::MouseMoved, {300, 0});
  opener.GetObject().SetActive(false);
  auto& below = AddButton(root_, {300, 0});
  Step();
  EXPECT_EQ(below.GetLook(), Look::Normal);
  Happen(Happening::MouseDown, {300, 0}, 0);
  Happen(Happening::MouseUp, {300, 0}, 0);
  Step();
  EXPECT_EQ(below.GetLook(), Look::Highlighted);
}

TEST_F(EventSystemTest, KeysGoOnWhereThePlayerWasBeforeAClickBesideIt) {
  auto &first = AddButton(root_, {0, 0}), &second = AddButton(root_, {300, 0}), &answer = AddButton(root_, {600, 0});
  answer.GetObject().SetActive(false);
  EventSystem::BeginAt(first.GetObject());
  auto leave = [&] {
    Tap({300, 0});
    Tap({0, 300});
    EXPECT_FALSE(EventSystem::GetSelected());
  };
  auto begin = [&] {
    Press(Key::Right);
    return &*EventSystem::GetSelected();
  };
  leave();
  EXPECT_EQ(begin(), &second.GetObject());
  leave();
  answer.GetObject().SetActive(true);
  EventSystem::BeginAt(answer.GetObject());
  EXPECT_EQ(begin(), &answer.GetObject()) << "a question has come";
  answer.GetObject().SetActive(false);
  EXPECT_EQ(begin(), &second.GetObject()) << "and gone";
  leave();
  EventSystem::BeginAt(first.GetObject());
  EXPECT_EQ(begin(), &first.GetObject()) << "the list has opened anew";
}

/// On a screen that knows both: what opens where it was mustn't look chosen.
TEST_F(EventSystemTest, AFingerThatIsGonePointsNowhereThoughThereIsAMouse) {
  auto& button = AddButton(root_, {0, 0});
  Happen(Happening::MouseMoved, {0, 0});
  Happen(Happening::TouchBegan, {300, 0});
  EXPECT_EQ(button.GetLook(), Look::Normal);
  Happen(Happening::TouchEnded, {0, 0});
  Step(2);
  EXPECT_EQ(button.GetLook(), Look::Normal);
  LeadMouse({2, 0});
  EXPECT_EQ(button.GetLook(), Look::Highlighted);
}

TEST_F(EventSystemTest, TheMouseLeavesAButtonWhosePartUnderItIsGone) {
  auto& button = AddButton(root_, {0, 0});
  auto& part = Add<Image>(button.GetObject(), {200, 0}, {100, 100}).GetObject();
  LeadMouse({200, 0});
  EXPECT_EQ(button.GetLook(), Look::Highlighted);
  part.Add<Vanishing>();
  Step(2);
  EXPECT_EQ(button.GetLook(), Look::Normal);
}

TEST_F(EventSystemTest, KeysMoveAtOnceThenAfterHalfASecondThenTenTimesASecond) {
  std::vector<Button*> row;
  for (int i = 0; i < 8; ++i) row.push_back(&AddButton(root_, {float(i) * 120 - 420, 0}));
  Press(Key::Right);  // shows where the player is
  auto getSelected = [&] {
    return std::find_if(row.begin(), row.end(),
                        [](auto* each) { return EventSystem::GetSelected() == Ref<Object>(each->GetObject()); }) -
           row.begin();
  };
  EXPECT_EQ(getSelected(), 0);
  EXPECT_EQ(row[0]->GetLook(), Look::Highlighted);

  row[2]->Interactable = false;
  EventDoor::Push({Happening::KeyDown, int64_t(Key::Right), {}, ""});
  std::vector<int> moves;
  for (int frame = 0; frame < 45; ++frame) {
    auto before = getSelected();
    Step();
    if (getSelected() != before) moves.push_back(frame);
  }
  EXPECT_EQ(moves, (std::vector<int>{0, 30, 36, 42}));
  EXPECT_EQ(getSelected(), 5);
  Happen(Happening::KeyUp, {}, int64_t(Key::Right));
  Press(Key::Enter);
  EXPECT_EQ(TakeClicks(), "Button ");
  Tap({900, 500});
  EXPECT_FALSE(EventSystem::GetSelected());
}

/// What stands below a wide control, if by its left edge, is reached downwards, not to the left.
TEST_F(EventSystemTest, KeysGoWhereTheArrowPoints) {
  auto& card = AddButton(root_, {0, 200}, {800, 400});
  auto& below = AddButton(root_, {-340, -200});
  auto& beside = AddButton(root_, {-500, -200});
  auto is = [](const Button& control) { return EventSystem::GetSelected() == Ref<Object>(control.GetObject()); };
  card.Select();
  Press(Key::Left);
  EXPECT_TRUE(is(beside));
  card.Select();
  Press(Key::Down);
  EXPECT_TRUE(is(below));
  beside.GetObject().SetActive(false);
  card.Select();
  Press(Key::Left);
  EXPECT_TRUE(is(card));
  auto& back = AddButton(root_, {-380, 500});  // the card's middle is far aside, what stands below it isn't
  back.Select();
  Press(Key::Down);
  EXPECT_TRUE(is(card));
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
  EventDoor::Push({Happening::Typed, 0, {}, "藍 now"});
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
  EXPECT_FALSE(InputField::IsAnyTyping());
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
  Happen(Happening::TouchBegan, {0, 0});
  Step(7);
  EXPECT_EQ(picture.GetShownColor(), (Color{0.25f, 0.5f, 0.5f, 1}));
  Happen(Happening::TouchEnded, {0, 0});
  Step(7);
  EXPECT_EQ(picture.GetShownColor(), picture.Color);
}

}  // namespace Kas
