#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "ui/IGameView.h"

namespace Kas {

/// The screens of the current title, in the order in which they were loaded.
class GameViews {
 public:
  struct Entry {
    std::string Name;  // of the template, and of the screen's class
    Ref<Kas::Object> Object;
    Ref<IGameView> View;
  };
  static const std::vector<Entry>& GetAll() { return entries; }
  static void Add(std::string name, Object& object);
  static void Clear() { entries.clear(); }

  /// Returns a screen, or none if it isn't loaded, such as those of the other title.
  template <class T>
  static Ref<T> Find() {
    auto* entry = FindEntry(NameOf<T>());
    return entry ? entry->Object->template Get<T>() : None;
  }
  /// Returns a screen. Throws if it isn't loaded.
  template <class T>
  static T& Get() {
    return *GetEntry(NameOf<T>()).Object->template Get<T>();
  }

 private:
  static const Entry* FindEntry(std::string_view name);
  static const Entry& GetEntry(std::string_view name);
  static inline std::vector<Entry> entries;
};

}  // namespace Kas
