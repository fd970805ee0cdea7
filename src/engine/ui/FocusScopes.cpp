#include "engine/ui/FocusScopes.h"

#include <algorithm>

#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"

namespace Kas {

/// Removes the object's own scope and all whose object has been deleted. Other scopes forget that it had the focus.
void FocusScopes::Forget(const Ref<Object>& object) {
  for (auto& scope : scopes_)
    if (scope.LastFocused == object) scope.LastFocused = None;
  scopes_.erase(std::remove_if(scopes_.begin() + 1, scopes_.end(),
                               [&](auto& scope) { return !scope.Object || scope.Object == object; }),
                scopes_.end());
}

/// If the focus of a list began at this row, but was last on another, it begins at the other row from now on.
void FocusScopes::ReleaseFocus(const Ref<Object>& row) {
  for (auto& scope : scopes_)
    if (scope.Object == row && scope.LastFocused != row) scope.Object = scope.LastFocused;
  Forget(row);
}

void FocusScopes::OpenPage(const Ref<Object>& page) {
  Forget(page);
  scopes_.insert(scopes_.begin() + 1, {page, true});
}
void FocusScopes::OpenWindow(const Ref<Object>& window) {
  if (GetWindow() == window) return;
  Forget(window);
  scopes_.push_back({window, true});
}
void FocusScopes::OpenList(const Ref<Object>& first, const Ref<Object>& lastFocused) {
  Forget(first);
  scopes_.push_back({first, false, lastFocused});
}

// ---- which scope has the focus

static bool IsActive(const Ref<Object>& object) {
  return object && object->IsActiveInScene() && !object->IsDestroyed();
}

static bool CanHaveFocusIn(const Ref<Object>& window, const Ref<Object>& object) {
  if (!IsActive(object) || (window && !EventSystem::IsWithin(*object, *window))) return false;
  auto control = object->Get<Selectable>();
  return !control || control->IsInteractable();
}

bool FocusScopes::CanHaveFocus(const Ref<Object>& object) const { return CanHaveFocusIn(GetWindow(), object); }

Ref<Object> FocusScopes::GetWindow() const {
  if (InputOwner) return InputOwner;
  auto found = std::find_if(scopes_.rbegin(), scopes_.rend(),
                            [](auto& scope) { return scope.TrapsFocus && IsActive(scope.Object); });
  return found == scopes_.rend() ? None : found->Object;
}

FocusScope& FocusScopes::GetTop() {
  auto window = GetWindow();
  auto found = std::find_if(scopes_.rbegin(), scopes_.rend(), [&](auto& scope) {
    return scope.TrapsFocus ? window && scope.Object == window : CanHaveFocusIn(window, scope.Object);
  });
  return found == scopes_.rend() ? scopes_.front() : *found;
}

Ref<Object> FocusScopes::GetFocus() {
  auto& top = GetTop();
  if (CanHaveFocus(top.LastFocused)) return top.LastFocused;
  return top.TrapsFocus ? None : top.Object;
}

}  // namespace Kas
