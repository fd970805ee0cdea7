#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Kas {

class Rect;

enum class PointerButton { Left, Right, Middle };

struct PointerEvent {
  int64_t PointerId = 0;  // 0: the first finger or the left mouse button
  PointerButton Button = PointerButton::Left;
  Vector2 Position, PressPosition, Delta;  // pixels of the screen, from its bottom left corner
  Vector2 Scroll;
  int ClickCount = 0;
  bool SkipsThreshold = false;  // set by a pressed object that is dragged from the first move on, such as a stick
  bool IsDragging = false;
  bool MayClick = false;     // false once the press has become a drag of another object
  bool IsCancelled = false;  // the press was interrupted, not ended by the player: it must have no effect
  Ref<Object> Hit;           // the topmost object under the pointer
  Ref<Object> Pressed;

  Vector2 GetWorldPosition() const;  // in units of the UI
  Vector2 GetLocalPosition(const Rect& rect) const;
};

enum class MoveDirection { None, Left, Up, Right, Down };

struct MoveEvent {
  Vector2 Vector;
  MoveDirection Direction = MoveDirection::None;
  bool IsNew = true;  // false for the repeats of a held direction
  bool IsUsed = false;
};

/// An event for the selected object. If OnUpdateSelected sets IsUsed, keys and pad do nothing else in the UI.
struct SelectedEvent {
  bool IsUsed = false;
};

// ---- Components implement these to get events. Most events are sent only to the innermost object that handles them,
// and there to all components that do.

struct Handler {
 protected:
  ~Handler() = default;
};

struct IPointerDown : Handler {
  virtual void OnPointerDown(PointerEvent& event) = 0;
};
struct IPointerUp : Handler {
  virtual void OnPointerUp(PointerEvent& event) = 0;
};
struct IPointerClick : Handler {
  virtual void OnPointerClick(PointerEvent& event) = 0;
};
struct IPointerEnter : Handler {
  virtual void OnPointerEnter(PointerEvent& event) = 0;
};
struct IPointerExit : Handler {
  virtual void OnPointerExit(PointerEvent& event) = 0;
};
struct IBeginDrag : Handler {
  virtual void OnPotentialDrag(PointerEvent&) {}  // a press that may become a drag
  virtual void OnBeginDrag(PointerEvent& event) = 0;
};
struct IDrag : Handler {
  virtual void OnDrag(PointerEvent& event) = 0;
};
struct IEndDrag : Handler {
  virtual void OnEndDrag(PointerEvent& event) = 0;
};
struct IScroll : Handler {
  virtual void OnScroll(PointerEvent& event) = 0;
};

struct ISelect : Handler {
  virtual void OnSelect() = 0;
};
struct IDeselect : Handler {
  virtual void OnDeselect() = 0;
};
struct IUpdateSelected : Handler {
  virtual void OnUpdateSelected(SelectedEvent& event) = 0;
};
struct IMove : Handler {
  virtual void OnMove(MoveEvent& event) = 0;
};
struct ISubmit : Handler {
  virtual void OnSubmit(SelectedEvent& event) = 0;
};
struct ICancel : Handler {
  virtual void OnCancel(SelectedEvent& event) = 0;
};

}  // namespace Kas
