#include "engine/graphics/RenderTarget.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>

#include "engine/graphics/Device.h"

namespace Kas {

RenderTarget::RenderTarget(std::string name, int width, int height, bool hasDepth, Sampling sampling, int samples) {
  int maxSamples;  // some drivers support only one, and show nothing when asked for more
  glGetIntegerv(GL_MAX_SAMPLES, &maxSamples);
  samples = std::min(samples, maxSamples);
  unsigned color;
  glGenTextures(1, &color);
  glBindTexture(GL_TEXTURE_2D, color);
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
  texture_ = Texture(std::move(name), width, height, color, sampling);
  glGenFramebuffers(1, &buffer_);
  glBindFramebuffer(GL_FRAMEBUFFER, buffer_);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, color, 0);
  auto attach = [&](unsigned& renderbuffer, GLenum format, GLenum attachment) {
    glGenRenderbuffers(1, &renderbuffer);
    glBindRenderbuffer(GL_RENDERBUFFER, renderbuffer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, renderbuffer);
  };
  if (samples) {
    glGenFramebuffers(1, &sampledBuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER, sampledBuffer_);
    attach(sampledColor_, GL_RGBA8, GL_COLOR_ATTACHMENT0);
  }
  if (hasDepth) attach(depth_, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  Use(nullptr);
}

RenderTarget::~RenderTarget() {
  for (auto* buffer : {&buffer_, &sampledBuffer_})
    if (*buffer) glDeleteFramebuffers(1, buffer);
  for (auto* buffer : {&depth_, &sampledColor_})
    if (*buffer) glDeleteRenderbuffers(1, buffer);
}

void RenderTarget::Resolve() {
  if (!sampledBuffer_) return;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, sampledBuffer_);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, buffer_);
  glDisable(GL_SCISSOR_TEST);
  glBlitFramebuffer(0, 0, GetWidth(), GetHeight(), 0, 0, GetWidth(), GetHeight(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void RenderTarget::Use(const RenderTarget* target, const Rectangle& viewport) {
  auto width = float(target ? target->GetWidth() : Device::GetWidth());
  auto height = float(target ? target->GetHeight() : Device::GetHeight());
  glBindFramebuffer(GL_FRAMEBUFFER, !target                  ? Device::screen
                                    : target->sampledBuffer_ ? target->sampledBuffer_
                                                             : target->buffer_);
  auto round = [](float value) { return int(std::lround(value)); };
  int x = round(viewport.X * width), y = round(viewport.Y * height), bar = target ? 0 : Screen::Bar;
  int right = round((viewport.X + viewport.Width) * width), top = round((viewport.Y + viewport.Height) * height);
  glViewport(x, y + bar, std::max(right - x, 0), std::max(top - y, 0));
  glScissor(x, y + bar, std::max(right - x, 0), std::max(top - y, 0));
  glEnable(GL_SCISSOR_TEST);
}

void RenderTarget::CopyFrom(unsigned buffer, int width, int height, int bar) {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, buffer);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, buffer_);
  glDisable(GL_SCISSOR_TEST);
  glBlitFramebuffer(0, bar, width, bar + height, 0, 0, GetWidth(), GetHeight(), GL_COLOR_BUFFER_BIT, GL_LINEAR);
  Use(nullptr);
}

void RenderTarget::CopyFrom(const RenderTarget& source) {
  CopyFrom(source.buffer_, source.GetWidth(), source.GetHeight());
}

void RenderTarget::CopyFromScreen() { CopyFrom(Device::screen, Device::GetWidth(), Device::GetHeight(), Screen::Bar); }

Pixels RenderTarget::Read(int x, int y, int width, int height) const {
  Pixels pixels(width, height);
  // It is bound for drawing as well as for reading: the driver would otherwise ask the window, which may be gone.
  glBindFramebuffer(GL_FRAMEBUFFER, buffer_);
  glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.Bytes.data());
  Use(nullptr);
  return pixels;
}

}  // namespace Kas
