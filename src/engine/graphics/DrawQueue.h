#pragma once

namespace Kas {

/// The order of drawing: first what is opaque, then what is transparent.
enum class DrawQueue {
  Solid,   // near to far
  CutOut,  // the same, but pixels with an alpha below a half are left out
  // Transparent, each far to near:
  Under,
  SeeThrough,
  Over,
};

}  // namespace Kas
