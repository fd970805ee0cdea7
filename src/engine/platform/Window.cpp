#include "engine/platform/Window.h"

#include <SDL.h>
#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "engine/platform/Screen.h"
#include "engine/platform/SystemEvents.h"

namespace Kas {

static SDL_Window* window = nullptr;
static SDL_GLContext context = nullptr;

[[noreturn]] static void Fail(std::string_view what) {
  throw std::runtime_error(fmt::format("{}: {}", what, SDL_GetError()));
}

static bool IsOffScreen() { return std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen"; }

/// Where the display keeps the pace itself, a picture that waits for it is never torn.
static bool ShowsSixtyASecond() {
  SDL_DisplayMode mode;
  return SDL_GetWindowDisplayMode(window, &mode) == 0 && mode.refresh_rate >= 59 && mode.refresh_rate <= 61;
}

static SDL_Window* MakeWindow(int width, int height) {
  auto flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  auto* made = SDL_CreateWindow("Kas Player", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
  return made ? made : (Fail("No window can be opened"), nullptr);
}

static void TakeSize() { SDL_GL_GetDrawableSize(window, &Screen::Width, &Screen::Height); }

void Window::Open(int width, int height, bool isOffScreen) {
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // the event door makes a touch of the mouse itself
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  SDL_SetHint(SDL_HINT_APP_NAME, "Kas Player");
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, isOffScreen ? "1" : "0");
  if (isOffScreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  if (SDL_Init(SDL_INIT_VIDEO | (isOffScreen ? 0 : SDL_INIT_GAMECONTROLLER)) != 0) Fail("No display can be used");

  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 8);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
  window = MakeWindow(width, height);
  context = SDL_GL_CreateContext(window);
  if (!context) Fail("OpenGL ES 3.0 is missing");
  SDL_GL_SetSwapInterval(!isOffScreen && ShowsSixtyASecond());
  TakeSize();
}

void Window::Close() {
  if (context) SDL_GL_DeleteContext(std::exchange(context, nullptr));
  if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
  SDL_Quit();
}

bool Window::IsOpen() { return window; }

bool Window::HasDisplay() {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  bool hasDisplay = !IsOffScreen() && std::string_view(SDL_GetCurrentVideoDriver()) != "dummy";
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  return hasDisplay;
}

void Window::Show() { SDL_GL_SwapWindow(window); }

void Window::Resize(int width, int height) {
  if (IsOffScreen()) {  // its surface keeps the size that it was made with
    auto* old = std::exchange(window, MakeWindow(width, height));
    if (SDL_GL_MakeCurrent(window, context) != 0) Fail("The picture can't be resized");
    SDL_DestroyWindow(old);
  } else {
    SDL_SetWindowSize(window, width, height);
  }
  TakeSize();
}

void Window::ShowPointer(bool isShown) { SDL_ShowCursor(isShown ? SDL_ENABLE : SDL_DISABLE); }

void Window::ReadEvents() {
  TakeSize();
  int width = 0, height = 0;
  SDL_GetWindowSize(window, &width, &height);
  float scale = float(Screen::Width) / float(std::max(width, 1));
  for (SDL_Event event; SDL_PollEvent(&event);) TakeSystemEvent(event, scale);
}

}  // namespace Kas
