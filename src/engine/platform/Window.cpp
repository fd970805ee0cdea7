#include "engine/platform/Window.h"

#include <SDL.h>
#include <dlfcn.h>
#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "engine/graphics/Device.h"
#include "engine/platform/SystemEvents.h"

namespace Kas {

static SDL_Window* window = nullptr;
static SDL_GLContext context = nullptr;

[[noreturn]] static void Fail(std::string_view what) {
  throw std::runtime_error(fmt::format("{}: {}", what, SDL_GetError()));
}

/// Where the display keeps the pace itself, a picture that waits for it is never torn.
static bool ShowsSixtyASecond() {
  SDL_DisplayMode mode;
  return SDL_GetWindowDisplayMode(window, &mode) == 0 && mode.refresh_rate >= 59 && mode.refresh_rate <= 61;
}

/// The player may resize the window, or move it to a display with finer pixels.
static void TakeSize() {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(window, &width, &height);
  if (width > 0 && height > 0) Device::Resize(width, height);
}

void Window::ReadEvents() {
  if (!window) return;
  TakeSize();
  int width = 0, height = 0;
  SDL_GetWindowSize(window, &width, &height);
  float scale = float(Device::GetWidth()) / float(std::max(width, 1));
  for (SDL_Event event; SDL_PollEvent(&event);) TakeSystemEvent(event, scale);
}

/// Where no display answers, SDL takes a driver that shows nothing.
static bool Connect() {
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // the event door makes a touch of the mouse itself
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_GAMECONTROLLER_USE_BUTTON_LABELS, "0");  // signs show a button's place, whatever stands on it
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  SDL_SetHint(SDL_HINT_APP_NAME, "Kas Player");
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // nobody reads its events while a driver hangs at the start
  // Where SDL 3 takes the part of SDL 2, sizes would count in pixels: the finer these are, the smaller the window.
  SDL_SetHintWithPriority("SDL_VIDEO_WAYLAND_SCALE_TO_DISPLAY", "0", SDL_HINT_OVERRIDE);
  if (!SDL_WasInit(SDL_INIT_VIDEO) && SDL_Init(SDL_INIT_VIDEO) != 0) return false;
  std::string_view driver = SDL_GetCurrentVideoDriver();
  if (driver != "offscreen" && driver != "dummy" && driver != "evdev") return true;
  SDL_SetError("only '%s' is there", driver.data());
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  return false;
}

bool Window::HasDisplay() {
  bool isNamed = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
  return isNamed && Connect();
}

static int Lose() {
  if (auto onLost = std::exchange(Window::OnLost, {})) onLost();
  std::fflush(nullptr);
  std::_Exit(EXIT_FAILURE);
}

/// When its display is gone, or another program has destroyed the window, X11 ends the program by exit, which would
/// destroy things in the middle of their work.
static void ListenForLoss() {
  auto* library = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);
  if (!library) return;  // other displays tell it as an event
  auto set = [&]<class Handler>(const char* name, Handler* handler) {
    if (auto* setHandler = dlsym(library, name)) reinterpret_cast<Handler* (*)(Handler*)>(setHandler)(handler);
  };
  set(
      "XSetIOErrorHandler", +[](void* /*display*/) { return Lose(); });
  set(
      "XSetErrorHandler", +[](void* /*display*/, void* /*event*/) { return Lose(); });
}

/// On a small screen, part of the window would lie outside, and its title bar with it. (One that is maximized from the
/// start ends the connection to some Wayland desktops.)
static void FitScreen(int& width, int& height) {
  constexpr int bars = 80;  // that of the window, and the desktop's own
  SDL_Rect screen;
  if (SDL_GetDisplayUsableBounds(0, &screen) != 0) return;
  float scale = std::min({1.0f, float(screen.w) / float(width), float(screen.h - bars) / float(height)});
  width = int(float(width) * scale), height = int(float(height) * scale);
}

void Window::Open(int width, int height, bool isFullScreen) {
  if (!Connect() || SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0) Fail("No display can be used");
  ListenForLoss();

  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
  auto flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  FitScreen(width, height);
  window = SDL_CreateWindow("Kas Player", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
  if (!window) Fail("No window can be opened");
  SDL_SetWindowMinimumSize(window, 640, 360);  // smaller, nothing can be read
  TakeText(false);
  if (isFullScreen) SwitchFullScreen();
  context = SDL_GL_CreateContext(window);
  if (!context) Fail("OpenGL ES 3.0 is missing");
  SDL_GL_SetSwapInterval(ShowsSixtyASecond());
  SDL_GL_GetDrawableSize(window, &width, &height);
  Device::Open(width, height);
}

void Window::Close() {
  if (context) SDL_GL_DeleteContext(std::exchange(context, nullptr));
  if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
  SDL_Quit();
}

static bool HasFlag(Uint32 flag) { return SDL_GetWindowFlags(window) & flag; }

bool Window::IsOpen() { return window; }
void Window::Hide() { SDL_HideWindow(window); }
bool Window::IsSeen() { return !HasFlag(SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN); }
bool Window::IsFullScreen() { return HasFlag(SDL_WINDOW_FULLSCREEN); }
void Window::SwitchFullScreen() { SDL_SetWindowFullscreen(window, IsFullScreen() ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP); }
void Window::Show() { SDL_GL_SwapWindow(window); }
void Window::Resize(int width, int height) { SDL_SetWindowSize(window, width, height); }
void Window::ShowPointer(bool isShown) { SDL_ShowCursor(isShown ? SDL_ENABLE : SDL_DISABLE); }
void Window::TakeText(bool isTyped) {
  if (window) isTyped ? SDL_StartTextInput() : SDL_StopTextInput();
}
void Window::TakeTextAgain() {
  if (!window) return;
  bool isTyped = SDL_IsTextInputActive();
  TakeText(true);  // an input method hears of an end only after a beginning
  TakeText(isTyped);
}

}  // namespace Kas
