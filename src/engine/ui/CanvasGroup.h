#pragma once

#include "engine/scene/Component.h"

namespace Kas {

/// Opacity and input settings for an object and all UI objects below it.
class CanvasGroup final : public Component {
 public:
  FIELD(float, Alpha, 1);             // opacity, multiplied by that of the groups above
  FIELD(bool, Interactable, true);    // false: controls in the group don't react
  FIELD(bool, BlocksPointers, true);  // false: pointers pass through everything in the group

  /// Whether Interactable is true in all groups on this object and above it.
  static bool IsInteractable(const Object& object);
};

/// Sets the SortingOrder of an object and all below it. Objects of equal order are drawn in the order of the tree.
class Canvas final : public Component {
 public:
  FIELD(int, SortingOrder, 0);  // higher ones are drawn on top; objects outside of any canvas have 0
};

/// Clips what is below it: outside of its own rectangle, nothing is drawn or reached by pointers.
class Mask : public Component {};

}  // namespace Kas
