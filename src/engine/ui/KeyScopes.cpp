#include "engine/ui/KeyScopes.h"

#include <algorithm>

#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"

namespace Kas {

/// Also what is gone by itself.
void KeyScopes::Forget(const Ref<Object>& object) {
  for (auto& scope : all_)
    if (scope.Place == object) scope.Place = None;
  all_.erase(std::remove_if(all_.begin() + 1, all_.end(),
                            [&](auto& scope) { return !scope.Object || scope.Object == object; }),
             all_.end());
}

/// A list may have begun there, and the player be further down in it.
void KeyScopes::Leave(const Ref<Object>& row) {
  for (auto& scope : all_)
    if (scope.Object == row && scope.Place != row) scope.Object = scope.Place;
  Forget(row);
}

void KeyScopes::OpenPage(const Ref<Object>& page) {
  Forget(page);
  all_.insert(all_.begin() + 1, {page, true});
}
void KeyScopes::OpenWindow(const Ref<Object>& window) {
  if (GetWindow() == window) return;
  Forget(window);
  all_.push_back({window, true});
}
void KeyScopes::OpenList(const Ref<Object>& first, const Ref<Object>& place) {
  Forget(first);
  all_.push_back({first, false, place});
}

// ---- which one can be used

static bool IsThere(const Ref<Object>& object) { return object && object->IsActiveInScene() && !object->IsDestroyed(); }

static bool CanBeChosenIn(const Ref<Object>& window, const Ref<Object>& object) {
  if (!IsThere(object) || (window && !EventSystem::IsBelow(*object, *window))) return false;
  auto control = object->Get<Selectable>();
  return !control || control->IsInteractable();
}

bool KeyScopes::CanBeChosen(const Ref<Object>& object) const { return CanBeChosenIn(GetWindow(), object); }

Ref<Object> KeyScopes::GetWindow() const {
  if (Reserved) return Reserved;
  auto found =
      std::find_if(all_.rbegin(), all_.rend(), [](auto& scope) { return scope.IsWindow && IsThere(scope.Object); });
  return found == all_.rend() ? None : found->Object;
}

KeyScope& KeyScopes::GetTop() {
  auto window = GetWindow();
  auto found = std::find_if(all_.rbegin(), all_.rend(), [&](auto& scope) {
    return scope.IsWindow ? window && scope.Object == window : CanBeChosenIn(window, scope.Object);
  });
  return found == all_.rend() ? all_.front() : *found;
}

Ref<Object> KeyScopes::GetPlace() {
  auto& top = GetTop();
  if (CanBeChosen(top.Place)) return top.Place;
  return top.IsWindow ? None : top.Object;
}

}  // namespace Kas
