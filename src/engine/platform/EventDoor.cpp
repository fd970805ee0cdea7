#include "engine/platform/EventDoor.h"

#include <algorithm>
#include <cmath>

#include "engine/platform/Window.h"
#include "engine/scene/Scene.h"

namespace Kas {

static const bool joined = Scene::Join(Phase::Outside, [](double) {
  Window::ReadEvents();
  EventDoor::Latch();
});

// clang-format off
static bool IsSwitch(Happening what) {
  switch (what) {
    case Happening::TouchBegan: case Happening::TouchEnded: case Happening::MouseDown: case Happening::MouseUp:
    case Happening::KeyDown: case Happening::KeyUp: case Happening::PadDown: case Happening::PadUp: return true;
    default: return false;
  }
}

static bool IsPadButton(const OutsideEvent& event) {
  return event.What == Happening::PadDown || event.What == Happening::PadUp;
}

/// What the system repeats of a held key changes nothing: the key would stay held for as many frames.
static bool IsRepeated(const OutsideEvent& event) {
  auto& held = Input::Now().KeysHeld;
  return event.What == Happening::KeyDown && size_t(event.Id) < held.size() && held[size_t(event.Id)];
}

/// Events of one control keep their order.
EventDoor::Control EventDoor::GetControl(const OutsideEvent& event) {
  switch (event.What) {
    case Happening::TouchBegan: case Happening::TouchMoved: case Happening::TouchEnded: return {0, event.Id};
    case Happening::MouseMoved: case Happening::MouseDown: case Happening::MouseUp: return {1, event.Id};
    case Happening::KeyDown: case Happening::KeyUp: return {2, event.Id};
    case Happening::PadDown: case Happening::PadUp: return {3, event.Id};
    default: return {4, 0};
  }
}
// clang-format on

template <class List, class Value>
static bool Has(const List& list, const Value& value) {
  return std::find(list.begin(), list.end(), value) != list.end();
}

void EventDoor::Latch() {
  auto& input = Input::now;
  std::erase_if(input.Touches, [](const Touch& touch) { return touch.Phase == TouchPhase::Ended; });
  for (auto& touch : input.Touches) touch.Phase = TouchPhase::Held;
  input.KeysPressed.reset();
  input.KeysTyped.reset();
  input.TypedText.clear();
  input.Scroll = {};

  changed.clear();
  late.clear();
  for (auto& event : arrived) {
    auto control = GetControl(event);
    bool isSwitch = IsSwitch(event.What) && !IsRepeated(event);
    if (Has(late, control) || (isSwitch && Has(changed, control))) {
      late.push_back(control);
      waiting.push_back(std::move(event));
      continue;
    }
    if (isSwitch) changed.push_back(control);
    if (event.What == Happening::PadGone) std::erase_if(waiting, IsPadButton);  // nobody would release them
    Apply(event);
    if (Recorder) Recorder(event);
  }
  arrived.clear();
  arrived.swap(waiting);
  input.TouchCount = int(std::count_if(input.Touches.begin(), input.Touches.end(),
                                       [](const Touch& touch) { return touch.Phase != TouchPhase::Ended; }));
}

void EventDoor::Reset() {
  Input::now = Input();
  arrived.clear();
  hasQuit = false;
}

/// One that ends or moves is listed already; only a new one is added.
void EventDoor::Place(int64_t id, Vector2 position, TouchPhase phase) {
  auto& touches = Input::now.Touches;
  auto touch = std::find_if(touches.begin(), touches.end(), [id](const Touch& touch) { return touch.Id == id; });
  Input::now.MousePosition = position;
  if (phase == TouchPhase::Began && touch == touches.end()) touches.push_back({id, position, phase});
  // The mouse may move on in the frame in which its button was let go.
  if (phase == TouchPhase::Began || touch == touches.end() || touch->Phase == TouchPhase::Ended) return;
  touch->Position = position;
  if (touch->Phase != TouchPhase::Began) touch->Phase = phase;
}

void EventDoor::Take(Hand hand) {
  Input::now.InHand = hand;
  if (hand == Hand::Keys || hand == Hand::Pad) Input::now.LastButtons = hand;
}

/// Where it stands when a window opens under it, nobody has moved it to.
void EventDoor::PointMouse(const OutsideEvent& event) {
  auto& input = Input::now;
  bool isMoved = input.HasMouse && input.MousePosition != event.Position;
  if (isMoved || event.What != Happening::MouseMoved) Take(Hand::Mouse);
  input.HasMouse = true;
  input.MousePosition = event.Position;
}

/// A mouse that lies beside the keys moves a little when they are pressed. Whoever leads it gets further.
static bool IsNudge(const OutsideEvent& event) {
  auto& input = Input::Now();
  auto way = event.Position - input.MousePosition;
  bool isAtRest = input.HasMouse && input.MouseHeld.none() && input.HasButtonsInHand();
  return isAtRest && std::hypot(way.X, way.Y) < 8;
}

/// The others, such as a phone's way back, are pressed beside whatever is in hand.
static bool IsPlayedWith(Key key) { return key <= Key::Z || (key >= Key::Up && key <= Key::Enter); }

void EventDoor::Apply(const OutsideEvent& event) {
  auto& input = Input::now;
  auto id = size_t(event.Id);
  switch (event.What) {
    case Happening::TouchBegan:
      input.HasMouse = false;
      Take(Hand::Finger);
      return Place(event.Id, event.Position, TouchPhase::Began);
    case Happening::TouchMoved:
      return Place(event.Id, event.Position, TouchPhase::Moved);
    case Happening::TouchEnded:
      return Place(event.Id, event.Position, TouchPhase::Ended);

    case Happening::MouseMoved:
      if (IsNudge(event)) return;
      PointMouse(event);
      return Place(0, event.Position, TouchPhase::Moved);
    case Happening::MouseDown:
    case Happening::MouseUp: {
      bool isDown = event.What == Happening::MouseDown;
      PointMouse(event);
      if (id < input.MouseHeld.size()) input.MouseHeld[id] = isDown;
      if (id == 0) Place(0, event.Position, isDown ? TouchPhase::Began : TouchPhase::Ended);
      return;
    }
    case Happening::Scrolled:
      input.HasMouse = true;
      Take(Hand::Mouse);
      input.Scroll.X += event.Position.X;
      input.Scroll.Y += event.Position.Y;
      return;

    case Happening::KeyDown:
      if (id >= input.KeysHeld.size()) return;
      if (!input.KeysHeld[id]) input.KeysPressed.set(id);
      input.KeysTyped[id] = input.KeysHeld[id] = true;
      if (input.KeysPressed[id] && IsPlayedWith(Key(id))) Take(Hand::Keys);
      return;
    case Happening::KeyUp:
      if (id < input.KeysHeld.size()) input.KeysHeld[id] = false;
      return;
    case Happening::Typed:
      input.TypedText += event.Text;
      return;

    case Happening::PadDown:
    case Happening::PadUp:
      input.HasPad = true;
      Take(Hand::Pad);
      if (id < input.PadButtons.size()) input.PadButtons[id] = event.What == Happening::PadDown;
      return;
    case Happening::PadMoved:
      input.HasPad = true;
      if (id - 1 < std::size(input.PadAxes)) input.PadAxes[id - 1] = event.Position.X;
      if (std::abs(event.Position.X) > 0.5f) Take(Hand::Pad);  // a stick at rest may still tremble
      return;
    case Happening::PadCame:
      input.HasPad = true;
      Take(Hand::Pad);
      return;
    case Happening::PadGone:
      input.HasPad = false;
      if (input.InHand == Hand::Pad) input.InHand = Hand::Finger;  // a phone has no keys
      input.LastButtons = Hand::Keys;
      input.PadButtons.reset();
      std::fill(std::begin(input.PadAxes), std::end(input.PadAxes), 0.f);
      return;

    case Happening::Paused:
    case Happening::Resumed:
      return Scene::Pause(event.What == Happening::Paused);
    case Happening::FocusGained:
      return Scene::Focus(true);
    case Happening::FocusLost:
      for (auto& touch : input.Touches)  // a desktop that takes a swipe for itself tells no end of it
        if (touch.Id != 0 && touch.Phase != TouchPhase::Ended)
          touch = {touch.Id, touch.Position, TouchPhase::Ended, true};
      return Scene::Focus(false);
    case Happening::Quit:
      hasQuit = true;
      return;
  }
}

}  // namespace Kas
