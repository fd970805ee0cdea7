#include "engine/platform/SystemEvents.h"

#include <SDL.h>

#include <algorithm>
#include <map>
#include <optional>
#include <vector>

#include "engine/Log.h"
#include "engine/platform/InputQueue.h"
#include "engine/platform/Screen.h"
#include "engine/platform/Window.h"

namespace Kas {

static constexpr struct {
  SDL_Scancode Code;
  Kas::Key Key;
} otherKeys[] = {
    {SDL_SCANCODE_0, Key::D0},          {SDL_SCANCODE_UP, Key::Up},
    {SDL_SCANCODE_DOWN, Key::Down},     {SDL_SCANCODE_LEFT, Key::Left},
    {SDL_SCANCODE_RIGHT, Key::Right},   {SDL_SCANCODE_SPACE, Key::Space},
    {SDL_SCANCODE_RETURN, Key::Enter},  {SDL_SCANCODE_KP_ENTER, Key::Enter},
    {SDL_SCANCODE_ESCAPE, Key::Escape}, {SDL_SCANCODE_AC_BACK, Key::Escape},  // a phone's back key
    {SDL_SCANCODE_TAB, Key::Tab},       {SDL_SCANCODE_BACKSPACE, Key::Backspace},
    {SDL_SCANCODE_DELETE, Key::Delete}, {SDL_SCANCODE_HOME, Key::Home},
    {SDL_SCANCODE_END, Key::End},       {SDL_SCANCODE_LSHIFT, Key::Shift},
    {SDL_SCANCODE_RSHIFT, Key::Shift},  {SDL_SCANCODE_LCTRL, Key::Control},
    {SDL_SCANCODE_RCTRL, Key::Control}, {SDL_SCANCODE_LALT, Key::Alt},
    {SDL_SCANCODE_RALT, Key::Alt},
};

/// Converts a key from SDL. Letters are found by their label, because the game names them: "Press S". On layouts
/// without Latin letters, and for all other keys, the position counts.
static Key FindKey(const SDL_Keysym& key) {
  if (key.sym >= SDLK_a && key.sym <= SDLK_z) return Key(int(Key::A) + key.sym - SDLK_a);
  auto code = key.scancode;
  auto isBetween = [code](SDL_Scancode first, SDL_Scancode last) { return code >= first && code <= last; };
  if (isBetween(SDL_SCANCODE_A, SDL_SCANCODE_Z)) return Key(int(Key::A) + code - SDL_SCANCODE_A);
  if (isBetween(SDL_SCANCODE_1, SDL_SCANCODE_9)) return Key(int(Key::D1) + code - SDL_SCANCODE_1);
  if (isBetween(SDL_SCANCODE_F1, SDL_SCANCODE_F12)) return Key(int(Key::F1) + code - SDL_SCANCODE_F1);
  auto* other = std::find_if(std::begin(otherKeys), std::end(otherKeys), [=](auto& each) { return each.Code == code; });
  return other == std::end(otherKeys) ? Key::Count : other->Key;
}

/// Remembers what a held key was, so that its release matches even if the layout has changed in between.
static Key FindHeldKey(const SDL_KeyboardEvent& event) {
  static std::map<SDL_Scancode, Key> held;
  auto entry = held.try_emplace(event.keysym.scancode, FindKey(event.keysym)).first;
  auto key = entry->second;
  if (event.type == SDL_KEYUP) held.erase(entry);
  return key;
}

/// Whether these keys switch to full screen: F11, or Alt and Enter, as is usual on desktops.
static bool IsFullScreenShortcut(const SDL_Keysym& key) {
  bool isEnter = key.scancode == SDL_SCANCODE_RETURN || key.scancode == SDL_SCANCODE_KP_ENTER;
  return key.scancode == SDL_SCANCODE_F11 || (isEnter && key.mod & KMOD_ALT);
}

static int64_t GetMouseButton(Uint8 button) {
  return button == SDL_BUTTON_LEFT ? 0 : button == SDL_BUTTON_RIGHT ? 1 : button == SDL_BUTTON_MIDDLE ? 2 : 3;
}

/// Returns a finger's number, which is the lowest free one from 1 on. Some systems give each touch a new number
/// instead.
static int64_t GetFingerNumber(const SDL_TouchFingerEvent& touch) {
  static std::vector<std::optional<SDL_FingerID>> fingers;
  auto finger = std::find(fingers.begin(), fingers.end(), touch.fingerId);
  if (finger == fingers.end()) finger = std::find(fingers.begin(), fingers.end(), std::nullopt);
  if (finger == fingers.end()) finger = fingers.emplace(finger);
  *finger = touch.fingerId;
  if (touch.type == SDL_FINGERUP) finger->reset();
  return finger - fingers.begin() + 1;
}

/// Logs a warning if SDL doesn't know a pad, and says how the player can describe its buttons.
static void WarnOfUnknownPad(int device) {
  if (SDL_IsGameController(device)) return;
  char id[33];
  SDL_JoystickGetGUIDString(SDL_JoystickGetDeviceGUID(device), id, sizeof id);
  auto* name = SDL_JoystickNameForIndex(device);
  Log::Warning(
      "'{}' isn't known as a pad. If it is one, put SDL's mapping for {} into the environment variable "
      "SDL_GAMECONTROLLERCONFIG.",
      name ? name : "a device", id);
}

static std::vector<SDL_GameController*> GetPads() {
  std::vector<SDL_GameController*> pads;
  for (int i = 0; i < SDL_NumJoysticks(); ++i)
    if (auto* pad = SDL_GameControllerFromInstanceID(SDL_JoystickGetDeviceInstanceID(i))) pads.push_back(pad);
  return pads;
}

/// Returns an axis of the pad that pushes it furthest, since all pads count as one. On a pad that isn't used, it only
/// trembles around 0.
static float GetAxis(Uint8 axis) {
  int furthest = 0;
  for (auto* pad : GetPads()) {
    int value = SDL_GameControllerGetAxis(pad, SDL_GameControllerAxis(axis));
    if (std::abs(value) > std::abs(furthest)) furthest = value;
  }
  return std::max(float(furthest) / 32767, -1.f);
}

void HandleSystemEvent(const SDL_Event& event, float scale) {
  auto push = [](EventType type, int64_t id = 0, Vector2 position = {}) { InputQueue::Push({type, id, position, {}}); };
  // The black bars count as outside of the window: no press begins there, but a press that began in the picture
  // continues.
  auto pushPosition = [push](EventType type, int64_t id, Vector2 fromTop, bool isOngoing) {
    auto height = float(Screen::Height), y = height + float(Screen::Bar) - fromTop.Y;
    if (isOngoing || (y >= 0 && y <= height)) push(type, id, {fromTop.X, y});
  };
  auto pushTouch = [&](EventType type) {
    auto& touch = event.tfinger;
    pushPosition(type, GetFingerNumber(touch),
                 {touch.x * float(Screen::Width), touch.y * float(Screen::Height + 2 * Screen::Bar)},
                 type != EventType::TouchBegan);
  };
  auto pushMouse = [&](EventType type, int64_t button, int x, int y, bool isOngoing) {
    pushPosition(type, button, {float(x) * scale, float(y) * scale}, isOngoing);
  };

  switch (event.type) {
    case SDL_QUIT:
      return push(EventType::Quit);
    case SDL_APP_WILLENTERBACKGROUND:
      return push(EventType::Paused);
    case SDL_APP_DIDENTERFOREGROUND:
      return push(EventType::Resumed);
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
        Window::RefreshTextInput();
        push(EventType::FocusGained);
      }
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) push(EventType::FocusLost);
      return;

    case SDL_FINGERDOWN:
      return pushTouch(EventType::TouchBegan);
    case SDL_FINGERMOTION:
      return pushTouch(EventType::TouchMoved);
    case SDL_FINGERUP:
      return pushTouch(EventType::TouchEnded);

    case SDL_MOUSEMOTION:
      return pushMouse(EventType::MouseMoved, 0, event.motion.x, event.motion.y, event.motion.state);
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      return pushMouse(event.type == SDL_MOUSEBUTTONDOWN ? EventType::MouseDown : EventType::MouseUp,
                       GetMouseButton(event.button.button), event.button.x, event.button.y,
                       event.type == SDL_MOUSEBUTTONUP);
    case SDL_MOUSEWHEEL:
      return push(EventType::Scrolled, 0, {event.wheel.preciseX, event.wheel.preciseY});

    case SDL_KEYDOWN:
      if (IsFullScreenShortcut(event.key.keysym)) {
        if (!event.key.repeat) Window::ToggleFullScreen();
        return;
      }
      [[fallthrough]];
    case SDL_KEYUP:
      return push(event.type == SDL_KEYDOWN ? EventType::KeyDown : EventType::KeyUp, int64_t(FindHeldKey(event.key)));
    case SDL_TEXTINPUT:
      return InputQueue::Push({EventType::Typed, 0, {}, event.text.text});

    case SDL_JOYDEVICEADDED:
      return WarnOfUnknownPad(event.jdevice.which);
    case SDL_CONTROLLERDEVICEADDED:
      SDL_GameControllerOpen(event.cdevice.which);
      return push(EventType::PadCame);
    case SDL_CONTROLLERDEVICEREMOVED:
      SDL_GameControllerClose(SDL_GameControllerFromInstanceID(event.cdevice.which));
      if (GetPads().empty()) push(EventType::PadGone);  // SDL has already released its buttons
      return;
    case SDL_CONTROLLERBUTTONDOWN:
      return push(EventType::PadDown, event.cbutton.button);
    case SDL_CONTROLLERBUTTONUP:
      return push(EventType::PadUp, event.cbutton.button);
    case SDL_CONTROLLERAXISMOTION:
      return push(EventType::PadMoved, event.caxis.axis + 1, {GetAxis(event.caxis.axis), 0});
  }
}

}  // namespace Kas
