#pragma once

#include <vector>

#include "engine/scene/Object.h"

namespace Kas {

/// A page, window or list that can have the focus of keys and pad. It remembers which of its objects had it last.
struct FocusScope {
  Ref<Kas::Object> Object;  // a page or window, or the object where the focus of a list begins; none: the whole screen
  bool TrapsFocus = false;  // a page or window, which the focus can't leave
  Ref<Kas::Object> LastFocused{};
};

/// All pages, windows and lists that can have the focus. The topmost usable one has it.
class FocusScopes {
 public:
  Ref<Object> InputOwner;  // a window that gets all input, whatever else opens

  void OpenPage(const Ref<Object>& page);  // puts the page behind all windows
  void OpenWindow(const Ref<Object>& window);
  void OpenList(const Ref<Object>& first, const Ref<Object>& lastFocused);
  void ReleaseFocus(const Ref<Object>& row);

  FocusScope& GetTop();
  Ref<Object> GetFocus();  // the object that last had the focus in the top scope, or else the object at which it begins
  /// Returns the topmost window, or else the page, that the focus can't leave now.
  Ref<Object> GetWindow() const;
  bool CanHaveFocus(const Ref<Object>& object) const;

 private:
  void Forget(const Ref<Object>& object);
  std::vector<FocusScope> scopes_{{}};  // from the bottom up; the first is the whole screen
};

}  // namespace Kas
