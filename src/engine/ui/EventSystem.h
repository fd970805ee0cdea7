#pragma once

#include <map>
#include <optional>
#include <vector>

#include "engine/ui/Events.h"
#include "engine/ui/KeyScopes.h"

namespace Kas {

/// Says what keys and pad want of the UI: a component that sets itself as EventSystem::Module.
class InputModule {
 public:
  virtual void Process() = 0;          // once a frame, after the pointers
  virtual bool UsesMouse() const = 0;  // whether the mouse does more than its left button's touches

 protected:
  ~InputModule() = default;
};

/// Takes fingers, mouse, keys and pad to the UI objects that they are meant for. One object at most is selected: it
/// gets what keys and pad say.
class EventSystem {
 public:
  /// Off, nobody is told of anything: presses under way are cancelled, the selection is cleared, and a finger that is
  /// still down when it is switched on again makes no new press.
  static void SetEnabled(bool isEnabled);
  static bool IsEnabled() { return isEnabled || IsReserved(); }
  /// From now on all input is for what is below this object, whatever is off or opens. None ends it.
  static void Reserve(Ref<Object> object);
  static bool IsReserved() { return bool(scopes.Reserved); }

  static Ref<Object> GetSelected() { return selected; }
  static void Select(Ref<Object> object);  // none clears the selection

  // ---- What opens has keys and pad. Once it can't be used any more, they go on where they were in what lies below.

  /// They reach nothing beside a page or window, as long as it is there.
  static void OpenPage(Ref<Object> page) { scopes.OpenPage(page); }
  static void OpenWindow(Ref<Object> window) { scopes.OpenWindow(window); }
  /// A list or menu asks for directions, confirm and back: they are the UI's as long as this object can be chosen.
  /// Keys and pad begin there, unless they are somewhere already.
  static void BeginAt(Ref<Object> object);
  /// The same, wherever they are: what has opened takes the place of that.
  static void LeadTo(Ref<Object> object);
  /// The same, but selects and shows it whatever the player last used: for the safe answer of a question.
  static void Highlight(Ref<Object> object);
  /// Selects where they were in what lies on top now.
  static void GoOn();
  /// This object is going to be another row: keys and pad neither are nor were there.
  static void Leave(Ref<Object> object);

  static bool HasWindow() { return bool(scopes.GetWindow()); }  // or a page
  /// Whether the UI wants directions, confirm and back now.
  static bool IsAskedFor() { return HasWindow() || scopes.GetTop().Object; }
  static bool IsInScope(const Object& object);                     // of keys and pad
  static bool IsBelow(const Object& object, const Object& above);  // or the same
  /// The button that leads back from every page, and stays while they change.
  static inline Ref<Object> WayBack;
  static inline bool SendsNavigation = true;
  static inline float DragThreshold = 24;  // units: a hand that only presses moves less
  static inline Ref<InputModule> Module;

  /// Whether the player last used keys or a pad: then what is selected is highlighted.
  static bool IsNavigating() { return isNavigating; }
  static void BeginNavigating();

  /// Whether a pointer is on this object or on what it holds.
  static bool IsPointedAt(const Object& object);
  /// Whether one is there because the player has led it there: where something has opened under a mouse that lies
  /// still, nobody points at it. What is lit by this is what keys and pad go on from.
  static bool IsMeant(const Object& object);
  /// Whether such a pointer has pressed it and is still down.
  static bool IsHeld(const Object& object);
  /// What a pointer meets there: the topmost target.
  static Ref<Object> FindHit(Vector2 screenPosition);

  // ---- for input modules: each returns whether the selected object used it
  static bool SendUpdateSelected();
  static bool SendMove(Vector2 way, bool isNew = true);
  static bool SendSubmit();
  static bool SendCancel();

 private:
  struct Pointer {
    PointerEvent Event;
    Ref<Object> ClickTarget, DragTarget;
    std::vector<Ref<Object>> Inside;  // from the innermost outwards
    bool IsOn(const Object& object) const;
    Ref<Object> LastClicked;
    double ClickedAt = -1;
    bool IsDown = false;
  };
  static void Step(double seconds);
  static Ref<Object> FindMeant();
  static void Forget();
  static void FollowMouse();
  static void Move(Pointer& pointer, Vector2 position);
  static void Press(Pointer& pointer);
  static void Drag(Pointer& pointer);
  static void Release(Pointer& pointer);
  static void Leave(Pointer& pointer, Ref<Object> next);
  static void FollowScopes();
  static void Show(Ref<Object> object);
  static void ShowPlace();
  static int64_t GetFreeNumber();

  static inline bool isEnabled = true, isNavigating = false;
  static inline std::optional<Vector2> mousePosition;       // none as long as there is no mouse
  static inline Ref<Object> pointedAt;                      // by the mouse, when its player moved or used it last
  static inline Ref<Object> turned;                         // by its wheel, since then
  static inline std::map<int64_t, Pointer> pointers;        // by touch; buttons of the mouse are below 0
  static inline std::multimap<int64_t, Pointer> forgotten;  // until no handler can be using them
  static inline Ref<Object> selected;
  static inline KeyScopes scopes;
  static const bool joined;
};

}  // namespace Kas
