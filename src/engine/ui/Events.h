#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Kas {

class Rect;

enum class PointerButton { Left, Right, Middle };

struct PointerEvent {
  int64_t PointerId = 0;  // 0: the first finger or the left mouse button
  PointerButton Button = PointerButton::Left;
  Vector2 Position, PressPosition, Delta;  // pixels of the screen, from its lower left corner
  Vector2 Scroll;
  int ClickCount = 0;
  bool FollowsAtOnce = false;  // set by what is pressed: each of the hand's moves counts, as on a stick
  bool IsDragging = false;
  bool MayClick = false;     // a drag that another object takes makes the click void
  bool IsCancelled = false;  // the press ends while it is still held: nothing may come of it
  Ref<Object> Hit;           // what lies under the pointer
  Ref<Object> Pressed;

  Vector2 GetWorldPosition() const;  // in units of the UI
  Vector2 GetLocalPosition(const Rect& rect) const;
};

enum class MoveWay { None, Left, Up, Right, Down };

struct MoveEvent {
  Vector2 Vector;
  MoveWay Way = MoveWay::None;
  bool IsNew = true;  // not one of those that a held direction sends
  bool IsUsed = false;
};

/// What a handler of the selected object gets. Once it is marked as used, nothing else comes of the same input.
struct SelectedEvent {
  bool IsUsed = false;
};

// ---- A component takes part in what it implements. All handlers of the nearest object that has any are called.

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
  virtual void OnPotentialDrag(PointerEvent&) {}  // a press that may become one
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
