#pragma once

#include "engine/graphics/Texture.h"

namespace Kas {

/// A texture that can be drawn into.
class RenderTarget {
 public:
  RenderTarget(std::string name, int width, int height, bool hasDepth = false, Sampling sampling = Sampling::Smooth,
               int samples = 0);
  RenderTarget(const RenderTarget&) = delete;
  ~RenderTarget();

  const Texture& GetTexture() const { return texture_; }
  int GetWidth() const { return texture_.GetWidth(); }
  int GetHeight() const { return texture_.GetHeight(); }

  /// Makes drawing go to a target or, with none, to the screen. The viewport is in fractions of the whole; nothing
  /// outside of it changes.
  static void Use(const RenderTarget* target, const Rectangle& viewport = {0, 0, 1, 1});

  /// Call it after drawing into a target with several samples a pixel: only this completes its texture.
  void Resolve();

  /// Copies a picture into this one, scaled to its size.
  void CopyFrom(const RenderTarget& source);
  void CopyFromScreen();

  Pixels Read() const { return Read(0, 0, GetWidth(), GetHeight()); }
  Pixels Read(int x, int y, int width, int height) const;

 private:
  void CopyFrom(unsigned buffer, int width, int height, int bar = 0);
  Texture texture_;
  unsigned buffer_ = 0, depth_ = 0, sampledColor_ = 0, sampledBuffer_ = 0;
};

}  // namespace Kas
