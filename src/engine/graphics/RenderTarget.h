#pragma once

#include "engine/graphics/Texture.h"

namespace Kas {

/// A picture that can be drawn into, and be drawn with.
class RenderTarget {
 public:
  RenderTarget(std::string name, int width, int height, bool hasDepth = false, Sampling sampling = Sampling::Smooth,
               int samples = 0);
  RenderTarget(const RenderTarget&) = delete;
  ~RenderTarget();

  const Texture& GetTexture() const { return texture_; }
  int GetWidth() const { return texture_.GetWidth(); }
  int GetHeight() const { return texture_.GetHeight(); }

  /// Drawing goes here, or with none to the screen. The viewport is given in parts of the whole; what lies outside of
  /// it can't be touched.
  static void Use(const RenderTarget* target, const Rectangle& viewport = {0, 0, 1, 1});

  /// With samples, the picture can be drawn with only after this.
  void Resolve();

  /// Takes over a picture, scaled to this one's size.
  void CopyFrom(const RenderTarget& source);
  void CopyFromScreen();

  Pixels Read() const { return Read(0, 0, GetWidth(), GetHeight()); }
  Pixels Read(int x, int y, int width, int height) const;

 private:
  void CopyFrom(unsigned buffer, int width, int height, int bar = 0);
  Texture texture_;
  unsigned buffer_ = 0, depth_ = 0, samples_ = 0, sampledBuffer_ = 0;
};

}  // namespace Kas
