#pragma once

namespace Kas {

/// When something is drawn: first what hides things behind it, then what is see-through.
enum class Queue {
  Solid,   // near to far
  CutOut,  // the same; where its alpha is below a half, there is nothing
  // See-through, each far to near:
  Under,
  SeeThrough,
  Over,
};

}  // namespace Kas
