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

[[noreturn]] static void Fail(std::string_view problem) {
  throw std::runtime_error(fmt::format("{}: {}", problem, SDL_GetError()));
}

/// Whether the display shows 60 frames a second. Then each frame can wait for the display, so that none is torn.
static bool Is60Hertz() {
  SDL_DisplayMode mode;
  return SDL_GetWindowDisplayMode(window, &mode) == 0 && mode.refresh_rate >= 59 && mode.refresh_rate <= 61;
}

/// Passes the window's size on to the Device. It changes when the player resizes the window, or moves it to a display
/// with smaller pixels.
static void UpdateSize() {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(window, &width, &height);
  if (width > 0 && height > 0) Device::Resize(width, height);
}

void Window::ReadEvents() {
  if (!window) return;
  UpdateSize();
  int width = 0, height = 0;
  SDL_GetWindowSize(window, &width, &height);
  float scale = float(Device::GetWidth()) / float(std::max(width, 1));
  for (SDL_Event event; SDL_PollEvent(&event);) HandleSystemEvent(event, scale);
}

/// Connects to the display. Returns false if none responds: SDL then falls back to a driver that shows nothing.
static bool Connect() {
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // InputQueue makes a touch of the mouse itself
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_GAMECONTROLLER_USE_BUTTON_LABELS, "0");  // the game shows a button's position, not its label
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  SDL_SetHint(SDL_HINT_APP_NAME, "Kas Player");
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // SDL would turn signals into events, unread while a driver hangs
  // SDL 2 may be a layer over SDL 3. Sizes would then be in pixels, and windows tiny on displays with small pixels.
  SDL_SetHintWithPriority("SDL_VIDEO_WAYLAND_SCALE_TO_DISPLAY", "0", SDL_HINT_OVERRIDE);
  if (!SDL_WasInit(SDL_INIT_VIDEO) && SDL_Init(SDL_INIT_VIDEO) != 0) return false;
  std::string_view driver = SDL_GetCurrentVideoDriver();
  if (driver != "offscreen" && driver != "dummy" && driver != "evdev") return true;
  SDL_SetError("SDL finds only its driver '%s', which shows nothing", driver.data());
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  return false;
}

bool Window::HasDisplay() {
  bool isNamed = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
  return isNamed && Connect();
}

static int ExitAfterLoss() {
  if (auto onLost = std::exchange(Window::OnLost, {})) onLost();
  std::fflush(nullptr);
  std::_Exit(EXIT_FAILURE);
}

/// Makes X11 call ExitAfterLoss if the display is gone, or if another program has destroyed the window. X11 would
/// otherwise call exit, which destroys objects that are still in use.
static void HandleLossOfX11() {
  auto* library = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);
  if (!library) return;  // on other displays, SDL sends an event
  auto set = [&]<class Handler>(const char* name, Handler* handler) {
    if (auto* setHandler = dlsym(library, name)) reinterpret_cast<Handler* (*)(Handler*)>(setHandler)(handler);
  };
  set(
      "XSetIOErrorHandler", +[](void* /*display*/) { return ExitAfterLoss(); });
  set(
      "XSetErrorHandler", +[](void* /*display*/, void* /*event*/) { return ExitAfterLoss(); });
}

/// Shrinks the window to fit a small screen, so that its title bar doesn't lie outside. (A window that is maximised
/// from the start ends the connection to some Wayland desktops.)
static void FitScreen(int& width, int& height) {
  constexpr int bars = 80;  // the window's title bar and the desktop's panel
  SDL_Rect screen;
  if (SDL_GetDisplayUsableBounds(0, &screen) != 0) return;
  float scale = std::min({1.0f, float(screen.w) / float(width), float(screen.h - bars) / float(height)});
  width = int(float(width) * scale), height = int(float(height) * scale);
}

void Window::Open(int width, int height, bool isFullScreen) {
  if (!Connect() || SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0) Fail("No display can be used");
  HandleLossOfX11();

  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
  auto flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  FitScreen(width, height);
  window = SDL_CreateWindow("Kas Player", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
  if (!window) Fail("No window can be opened");
  SDL_SetWindowMinimumSize(window, 640, 360);  // in a smaller window, texts can't be read
  SetTextInput(false);
  if (isFullScreen) ToggleFullScreen();
  context = SDL_GL_CreateContext(window);
  if (!context) Fail("OpenGL ES 3.0 is missing");
  SDL_GL_SetSwapInterval(Is60Hertz());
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
bool Window::IsVisible() { return !HasFlag(SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN); }
bool Window::IsFullScreen() { return HasFlag(SDL_WINDOW_FULLSCREEN); }
void Window::ToggleFullScreen() { SDL_SetWindowFullscreen(window, IsFullScreen() ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP); }
void Window::Present() { SDL_GL_SwapWindow(window); }
void Window::Resize(int width, int height) { SDL_SetWindowSize(window, width, height); }
void Window::ShowPointer(bool isShown) { SDL_ShowCursor(isShown ? SDL_ENABLE : SDL_DISABLE); }
void Window::SetTextInput(bool isEnabled) {
  if (window) isEnabled ? SDL_StartTextInput() : SDL_StopTextInput();
}
void Window::RefreshTextInput() {
  if (!window) return;
  bool isEnabled = SDL_IsTextInputActive();
  SetTextInput(true);  // input methods ignore a stop without a start before it
  SetTextInput(isEnabled);
}

}  // namespace Kas
