#pragma once

namespace Kas {

/// When something is drawn: first what hides things behind it, then what is see-through.
enum class Queue {
  Solid,       // near to far
  CutOut,      // the same; where its alpha is below a half, there is nothing
  Under,       // see-through, like the others below: far to near. This one lies under all others,
  SeeThrough,  //
  Over,        // and this one over them
};

}  // namespace Kas
