#include "engine/platform/InputQueue.h"

#include <algorithm>
#include <cmath>

#include "engine/platform/Window.h"
#include "engine/scene/Scene.h"

namespace Kas {

static const bool isAdded = Scene::AddCallback(Phase::Input, [](double) {
  Window::ReadEvents();
  InputQueue::Latch();
});

// clang-format off
static bool IsPressOrRelease(EventType type) {
  switch (type) {
    case EventType::TouchBegan: case EventType::TouchEnded: case EventType::MouseDown: case EventType::MouseUp:
    case EventType::KeyDown: case EventType::KeyUp: case EventType::PadDown: case EventType::PadUp: return true;
    default: return false;
  }
}

static bool IsPadButton(const OutsideEvent& event) {
  return event.Type == EventType::PadDown || event.Type == EventType::PadUp;
}

/// Whether the event is only the system's repeat for a held key. If repeats counted as presses, each would wait for a
/// frame of its own, and delay the release.
static bool IsRepeated(const OutsideEvent& event) {
  auto& held = Input::Now().KeysHeld;
  return event.Type == EventType::KeyDown && size_t(event.Id) < held.size() && held[size_t(event.Id)];
}

/// Returns the control that an event belongs to. Events of the same control must stay in order.
InputQueue::Control InputQueue::GetControl(const OutsideEvent& event) {
  switch (event.Type) {
    case EventType::TouchBegan: case EventType::TouchMoved: case EventType::TouchEnded: return {0, event.Id};
    case EventType::MouseMoved: case EventType::MouseDown: case EventType::MouseUp: return {1, event.Id};
    case EventType::KeyDown: case EventType::KeyUp: return {2, event.Id};
    case EventType::PadDown: case EventType::PadUp: return {3, event.Id};
    default: return {4, 0};
  }
}
// clang-format on

template <class List, class Value>
static bool Contains(const List& list, const Value& value) {
  return std::find(list.begin(), list.end(), value) != list.end();
}

void InputQueue::Latch() {
  auto& input = Input::now;
  std::erase_if(input.Touches, [](const Touch& touch) { return touch.Phase == TouchPhase::Ended; });
  for (auto& touch : input.Touches) touch.Phase = TouchPhase::Held;
  input.KeysPressed.reset();
  input.KeysTyped.reset();
  input.TypedText.clear();
  input.Scroll = {};

  changed.clear();
  postponed.clear();
  for (auto& event : arrived) {
    auto control = GetControl(event);
    bool isPressOrRelease = IsPressOrRelease(event.Type) && !IsRepeated(event);
    if (Contains(postponed, control) || (isPressOrRelease && Contains(changed, control))) {
      postponed.push_back(control);
      waiting.push_back(std::move(event));
      continue;
    }
    if (isPressOrRelease) changed.push_back(control);
    if (event.Type == EventType::PadGone) std::erase_if(waiting, IsPadButton);  // a press would never be released
    Apply(event);
    if (Recorder) Recorder(event);
  }
  arrived.clear();
  arrived.swap(waiting);
  input.TouchCount = int(std::count_if(input.Touches.begin(), input.Touches.end(),
                                       [](const Touch& touch) { return touch.Phase != TouchPhase::Ended; }));
}

void InputQueue::Reset() {
  Input::now = Input();
  arrived.clear();
  isQuitRequested = false;
}

/// Updates a touch. It is added to the list only if it begins now.
void InputQueue::UpdateTouch(int64_t id, Vector2 position, TouchPhase phase) {
  auto& touches = Input::now.Touches;
  auto touch = std::find_if(touches.begin(), touches.end(), [id](const Touch& each) { return each.Id == id; });
  Input::now.MousePosition = position;
  if (phase == TouchPhase::Began && touch == touches.end()) touches.push_back({id, position, phase});
  // A touch that has ended stays as it is, although the mouse may move on in the frame in which its button is released.
  if (phase == TouchPhase::Began || touch == touches.end() || touch->Phase == TouchPhase::Ended) return;
  touch->Position = position;
  if (touch->Phase != TouchPhase::Began) touch->Phase = phase;
}

void InputQueue::SetLastDevice(InputDevice device) {
  Input::now.LastDevice = device;
  if (device == InputDevice::Keys || device == InputDevice::Pad) Input::now.LastButtonDevice = device;
}

/// Records the mouse's position. The mouse counts as the device in use once it is moved or pressed. Its first position
/// isn't a move: the system also reports it when a window opens under the mouse.
void InputQueue::UpdateMouse(const OutsideEvent& event) {
  auto& input = Input::now;
  bool isMoved = input.HasMouse && input.MousePosition != event.Position;
  if (isMoved || event.Type != EventType::MouseMoved) SetLastDevice(InputDevice::Mouse);
  input.HasMouse = true;
  input.MousePosition = event.Position;
}

/// Whether the mouse was probably only shaken, as by pressing keys next to it. While keys or a pad are in use, only
/// longer moves count.
static bool IsNudge(const OutsideEvent& event) {
  auto& input = Input::Now();
  auto delta = event.Position - input.MousePosition;
  bool isAtRest = input.HasMouse && input.MouseHeld.none() && input.IsUsingButtons();
  return isAtRest && std::hypot(delta.X, delta.Y) < 8;
}

/// Whether the key shows that the player uses the keyboard. A phone's back key, for example, goes with any device.
static bool IsGameKey(Key key) { return key <= Key::Z || (key >= Key::Up && key <= Key::Enter); }

void InputQueue::Apply(const OutsideEvent& event) {
  auto& input = Input::now;
  auto id = size_t(event.Id);
  switch (event.Type) {
    case EventType::TouchBegan:
      input.HasMouse = false;
      SetLastDevice(InputDevice::Finger);
      return UpdateTouch(event.Id, event.Position, TouchPhase::Began);
    case EventType::TouchMoved:
      return UpdateTouch(event.Id, event.Position, TouchPhase::Moved);
    case EventType::TouchEnded:
      return UpdateTouch(event.Id, event.Position, TouchPhase::Ended);

    case EventType::MouseMoved:
      if (IsNudge(event)) return;
      UpdateMouse(event);
      return UpdateTouch(0, event.Position, TouchPhase::Moved);
    case EventType::MouseDown:
    case EventType::MouseUp: {
      bool isDown = event.Type == EventType::MouseDown;
      UpdateMouse(event);
      if (id < input.MouseHeld.size()) input.MouseHeld[id] = isDown;
      if (id == 0) UpdateTouch(0, event.Position, isDown ? TouchPhase::Began : TouchPhase::Ended);
      return;
    }
    case EventType::Scrolled:
      input.HasMouse = true;
      SetLastDevice(InputDevice::Mouse);
      input.Scroll.X += event.Position.X;
      input.Scroll.Y += event.Position.Y;
      return;

    case EventType::KeyDown:
      if (id >= input.KeysHeld.size()) return;
      if (!input.KeysHeld[id]) input.KeysPressed.set(id);
      input.KeysTyped[id] = input.KeysHeld[id] = true;
      if (input.KeysPressed[id] && IsGameKey(Key(id))) SetLastDevice(InputDevice::Keys);
      return;
    case EventType::KeyUp:
      if (id < input.KeysHeld.size()) input.KeysHeld[id] = false;
      return;
    case EventType::Typed:
      input.TypedText += event.Text;
      return;

    case EventType::PadDown:
    case EventType::PadUp:
      input.HasPad = true;
      SetLastDevice(InputDevice::Pad);
      if (id < input.PadButtons.size()) input.PadButtons[id] = event.Type == EventType::PadDown;
      return;
    case EventType::PadMoved:
      input.HasPad = true;
      if (id - 1 < std::size(input.PadAxes)) input.PadAxes[id - 1] = event.Position.X;
      if (std::abs(event.Position.X) > 0.5f) SetLastDevice(InputDevice::Pad);  // a stick at rest may still tremble
      return;
    case EventType::PadCame:
      input.HasPad = true;
      SetLastDevice(InputDevice::Pad);
      return;
    case EventType::PadGone:
      input.HasPad = false;
      if (input.LastDevice == InputDevice::Pad) input.LastDevice = InputDevice::Finger;  // a phone has no keys
      input.LastButtonDevice = InputDevice::Keys;
      input.PadButtons.reset();
      std::fill(std::begin(input.PadAxes), std::end(input.PadAxes), 0.f);
      return;

    case EventType::Paused:
    case EventType::Resumed:
      return Scene::Pause(event.Type == EventType::Paused);
    case EventType::FocusGained:
      return Scene::Focus(true);
    case EventType::FocusLost:
      for (auto& touch : input.Touches)  // a desktop that takes over a swipe doesn't report its end
        if (touch.Id != 0 && touch.Phase != TouchPhase::Ended)
          touch = {touch.Id, touch.Position, TouchPhase::Ended, true};
      return Scene::Focus(false);
    case EventType::Quit:
      isQuitRequested = true;
      return;
  }
}

}  // namespace Kas
