#include "ui/GameViews.h"

#include <algorithm>

namespace Kas {

void GameViews::Add(std::string name, Object& object) {
  auto view = object.Get<IGameView>();
  if (!view) throw std::runtime_error("its template has no IGameView");
  entries.push_back({std::move(name), object, view});
}

const GameViews::Entry* GameViews::FindEntry(std::string_view name) {
  auto entry = std::find_if(entries.begin(), entries.end(), [&](auto& each) { return each.Name == name; });
  return entry == entries.end() ? nullptr : &*entry;
}

const GameViews::Entry& GameViews::GetEntry(std::string_view name) {
  if (auto* entry = FindEntry(name)) return *entry;
  throw std::out_of_range("no GameView is called " + std::string(name));
}

}  // namespace Kas
