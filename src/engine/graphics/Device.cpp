#include "engine/graphics/Device.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl3.h>

#include <algorithm>
#include <stdexcept>

namespace Kas {

namespace {

void Check(bool isGood, const char* problem) {
  if (!isGood) throw std::runtime_error(std::string("Can't draw without a window: ") + problem);
}

}  // namespace

void Device::Open(int width, int height) {
  GLint framebuffer = 0;
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &framebuffer);
  screen = unsigned(framebuffer);
  isOpen = true;
  Resize(width, height);
}

void Device::OpenOffscreen(int width, int height) {
  if (isOpen) return Resize(width, height);
  auto getDisplay = reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
  Check(getDisplay, "EGL lacks eglGetPlatformDisplayEXT");
  auto display = getDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
  Check(eglInitialize(display, nullptr, nullptr), "EGL finds no driver, such as Mesa's");
  Check(eglBindAPI(EGL_OPENGL_ES_API), "the driver lacks OpenGL ES");
  const EGLint configAttributes[] = {EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_SURFACE_TYPE, EGL_PBUFFER_BIT,
                                     EGL_NONE};
  EGLConfig config;
  EGLint count = 0;
  Check(eglChooseConfig(display, configAttributes, &config, 1, &count) && count, "the driver lacks OpenGL ES 3.0");
  const EGLint contextAttributes[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
  auto context = eglCreateContext(display, config, EGL_NO_CONTEXT, contextAttributes);
  Check(context && eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context),
        "the driver can't create an OpenGL ES 3.0 context");
  isOpen = true;
  Resize(width, height);
  MakeScreen();
}

/// Makes the frame buffer that is used as the screen when there is no window.
void Device::MakeScreen() {
  static unsigned buffers[2];  // colour, depth
  if (!buffers[0]) glGenRenderbuffers(2, buffers);
  glBindRenderbuffer(GL_RENDERBUFFER, buffers[0]);
  glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, Screen::Width, Screen::Height + 2 * Screen::Bar);
  glBindRenderbuffer(GL_RENDERBUFFER, buffers[1]);
  glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, Screen::Width, Screen::Height + 2 * Screen::Bar);
  if (!screen) glGenFramebuffers(1, &screen);
  glBindFramebuffer(GL_FRAMEBUFFER, screen);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, buffers[0]);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, buffers[1]);
  Clear();
}

void Device::Clear() {
  glBindFramebuffer(GL_FRAMEBUFFER, screen);
  glViewport(0, Screen::Bar, Screen::Width, Screen::Height);
  glDisable(GL_SCISSOR_TEST);
  glDepthMask(GL_TRUE);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

void Device::Resize(int width, int height) {
  int bar = std::max(height - width * 3 / 4, 0) / 2;
  bool hasChanged = width != Screen::Width || height - 2 * bar != Screen::Height || bar != Screen::Bar;
  Screen::Width = width;
  Screen::Height = height - 2 * bar;
  Screen::Bar = bar;
  if (screen && hasChanged) MakeScreen();
}

Pixels Device::ReadScreen() {
  Pixels pixels(Screen::Width, Screen::Height);
  glBindFramebuffer(GL_FRAMEBUFFER, screen);
  glReadPixels(0, Screen::Bar, pixels.Width, pixels.Height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.Bytes.data());
  for (size_t i = 3; i < pixels.Bytes.size(); i += 4) pixels.Bytes[i] = 255;
  return pixels;
}

}  // namespace Kas
