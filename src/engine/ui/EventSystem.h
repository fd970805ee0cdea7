#pragma once

#include <map>
#include <optional>
#include <vector>

#include "engine/ui/Events.h"
#include "engine/ui/FocusScopes.h"

namespace Kas {

/// Turns keys and pad into moves and presses in the UI. A component implements it and sets EventSystem::Module.
class InputModule {
 public:
  virtual void Process() = 0;          // called once a frame, after the pointer events
  virtual bool UsesMouse() const = 0;  // false: the mouse acts as a finger, without hovering, wheel and other buttons

 protected:
  ~InputModule() = default;
};

/// Sends the input of fingers, mouse, keys and pad to UI objects. At most one object is selected: it has the focus,
/// which means that keys and pad act on it.
class EventSystem {
 public:
  /// Enables or disables all events, except those for an object that has captured the input. Disabling cancels all
  /// presses and clears the selection. A finger that is held down until events are enabled again doesn't count as a new
  /// press.
  static void SetEnabled(bool isEnabled);
  static bool IsEnabled() { return isEnabled || IsInputCaptured(); }
  /// Sends all input to this object and those below it, even while events are disabled or other windows open. Pass none
  /// to end this.
  static void CaptureInput(Ref<Object> object);
  static bool IsInputCaptured() { return bool(scopes.InputOwner); }

  static Ref<Object> GetSelected() { return selected; }
  static void Select(Ref<Object> object);  // none clears the selection

  // ---- The focus. When a page, window or list closes, the focus returns to its last position in the scope behind.

  /// Keep the focus in a page or window as long as it is active.
  static void OpenPage(Ref<Object> page) { scopes.OpenPage(page); }
  static void OpenWindow(Ref<Object> window) { scopes.OpenWindow(window); }
  /// Lets the focus of a list or menu begin at this object, unless another object has it already. As long as this
  /// object can be selected, directions, confirm and back go to the UI.
  static void OfferFocus(Ref<Object> object);
  /// Like OfferFocus, but takes the focus from any other object.
  static void MoveFocus(Ref<Object> object);
  /// Like MoveFocus, but highlights the object even after a mouse or finger was used: for a question's safe answer.
  static void Highlight(Ref<Object> object);
  /// Gives the focus back to the object that last had it in the topmost page, window or list.
  static void RestoreFocus();
  /// Takes the focus from an object, and forgets that it ever had it. Call this before a list's row is reused.
  static void ReleaseFocus(Ref<Object> object);

  static bool HasWindow() { return bool(scopes.GetWindow()); }  // whether a page or window is open
  /// Whether the UI wants directions, confirm and back now.
  static bool WantsNavigation() { return HasWindow() || scopes.GetTop().Object; }
  static bool IsInScope(const Object& object);                         // whether the focus can go there
  static bool IsWithin(const Object& object, const Object& ancestor);  // also true for the same object
  /// The button that leads back from every page. It stays on the screen when the page changes.
  static inline Ref<Object> BackButton;
  static inline bool SendsNavigation = true;  // false: keys and pad send no moves, confirm or back
  static inline float DragThreshold = 24;     // in units; shorter moves are part of a press
  static inline Ref<InputModule> Module;

  /// Whether the player last used keys or a pad. Only then is the selected object highlighted.
  static bool IsNavigating() { return isNavigating; }
  static void BeginNavigating();

  /// Whether a pointer is on this object or on one below it.
  static bool IsPointedAt(const Object& object);
  /// Like IsPointedAt, but false if the object has merely appeared under a mouse at rest. Hovered controls are
  /// highlighted, and keys and pad start from them.
  static bool IsHovered(const Object& object);
  /// Whether a pointer has pressed this object and is still down on it.
  static bool IsHeld(const Object& object);
  /// Returns the topmost object that pointers can hit at this point, or none.
  static Ref<Object> FindHit(Vector2 screenPosition);

  // ---- For input modules. Each sends an event to the selected object (SendCancel also to those above it), and returns
  // whether it was used.
  static bool SendUpdateSelected();
  static bool SendMove(Vector2 vector, bool isNew = true);
  static bool SendSubmit();
  static bool SendCancel();

 private:
  struct Pointer {
    PointerEvent Event;
    Ref<Object> ClickTarget, DragTarget;
    std::vector<Ref<Object>> Inside;  // the objects under the pointer, the innermost first
    bool IsOn(const Object& object) const;
    Ref<Object> LastClicked;
    double ClickedAt = -1;
    bool IsDown = false;
  };
  static void Step(double seconds);
  static Ref<Object> FindHovered();
  static void CancelAll();
  static void UpdateMouse();
  static void Move(Pointer& pointer, Vector2 position);
  static void Press(Pointer& pointer);
  static void Drag(Pointer& pointer);
  static void Release(Pointer& pointer);
  static void Hover(Pointer& pointer, Ref<Object> next);
  static void UpdateFocus();
  static void SetSelected(Ref<Object> object);  // like Select, but its page, window or list doesn't remember it
  static void ShowFocus();
  static int64_t GetFreePointerId();

  static inline bool isEnabled = true, isNavigating = false;
  static inline std::optional<Vector2> mousePosition;       // none as long as there is no mouse
  static inline Ref<Object> pointedControl;                 // the control under the mouse at its last move or press
  static inline Ref<Object> scrolledView;                   // the object that the wheel has scrolled since then
  static inline std::map<int64_t, Pointer> pointers;        // by touch ID; negative for the mouse's other buttons
  static inline std::multimap<int64_t, Pointer> cancelled;  // kept until the next frame, as handlers may still use them
  static inline Ref<Object> selected;
  static inline FocusScopes scopes;
  static const bool isAdded;
};

}  // namespace Kas
