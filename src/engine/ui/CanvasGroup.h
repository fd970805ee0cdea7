#pragma once

#include "engine/scene/Component.h"

namespace Kas {

/// What all UI objects below it share.
class CanvasGroup final : public Component {
 public:
  FIELD(float, Alpha, 1);             // multiplied with that of the groups above
  FIELD(bool, Interactable, true);    // off: controls below count as disabled
  FIELD(bool, BlocksPointers, true);  // off: pointers pass through everything below

  /// Whether no group above this object, or on it, makes it disabled.
  static bool IsInteractable(const Object& object);
};

/// Draws what is below it in an order of its own; otherwise the order is that of the tree.
class Canvas final : public Component {
 public:
  FIELD(int, SortingOrder, 0);  // higher ones lie on top
};

/// Shows and lets pointers reach what is below only within its rectangle.
class Mask : public Component {};

}  // namespace Kas
