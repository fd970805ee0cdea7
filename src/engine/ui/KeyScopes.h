#pragma once

#include <vector>

#include "engine/scene/Object.h"

namespace Kas {

/// A page, a window or a list that keys and pad act on. It remembers where they were in it.
struct KeyScope {
  Ref<Kas::Object> Object;  // the page or window, or where a list begins; none: the whole screen
  bool IsWindow = false;    // they reach nothing beside it
  Ref<Kas::Object> Place{};
};

/// All of them. The newest one that can be used has keys and pad.
class KeyScopes {
 public:
  Ref<Object> Reserved;  // a window that lies above whatever else opens

  void OpenPage(const Ref<Object>& page);  // below all windows
  void OpenWindow(const Ref<Object>& window);
  void OpenList(const Ref<Object>& first, const Ref<Object>& place);
  void Leave(const Ref<Object>& row);

  KeyScope& GetTop();
  Ref<Object> GetPlace();  // where keys and pad were in that, or where they begin
  /// The window, or else the page, that they can't leave.
  Ref<Object> GetWindow() const;
  bool CanBeChosen(const Ref<Object>& object) const;

 private:
  void Forget(const Ref<Object>& object);
  std::vector<KeyScope> all_{{}};  // the newest last
};

}  // namespace Kas
