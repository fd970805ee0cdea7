#include "core/Util.h"

#include <fmt/format.h>

#include "engine/Text.h"
#include "engine/scene/Palette.h"
#include "engine/scene/Scene.h"

namespace Kas::Util {

EachChildren::Iterator& EachChildren::Iterator::operator++() {
  if (current_) open_.push_back({current_, 0});
  for (current_ = nullptr; !open_.empty(); open_.pop_back()) {
    auto& [parent, next] = open_.back();
    while (next < parent->GetChildren().size()) {
      auto& child = *parent->GetChildren()[next++];
      if (child.IsDestroyed()) continue;
      current_ = &child;
      return *this;
    }
  }
  return *this;
}

std::vector<Ref<Object>> EachAncestors(const Object& object, bool includeSelf) {
  std::vector<Ref<Object>> ancestors;
  Ref<Object> at = includeSelf ? const_cast<Object&>(object) : object.GetParent();
  for (; at && &*at != &Scene::GetRoot(); at = at->GetParent()) ancestors.push_back(at);
  return ancestors;
}

std::optional<std::string> GetStringId(const Object& object) {
  for (auto& at : EachAncestors(object, true)) {
    auto colon = at->Name.find(':');
    if (colon == std::string::npos) continue;
    return at->Name.substr(colon + 1, at->Name.find(':', colon + 1) - colon - 1);
  }
  return std::nullopt;
}

int GetId(const Object& object) {
  auto id = GetStringId(object);
  if (!id) throw std::invalid_argument("no id in " + GetHierarchyPath(object));
  auto text = Trim(*id);
  if (text.starts_with('+')) text.remove_prefix(1);
  if (auto number = ToNumber<int>(text)) return *number;
  throw std::invalid_argument(fmt::format("the id '{}' of {} is not a number", *id, GetHierarchyPath(object)));
}

Ref<Object> FindByName(const Object& above, std::string_view name) {
  for (auto& object : EachChildren(above))
    if (object.Name == name) return object;
  return None;
}

Ref<Object> FindAncestorByName(const Object& below, std::string_view name) {
  for (auto& object : EachAncestors(below, false))
    if (object->Name == name) return object;
  return None;
}

void RefuseComponent(const Object& object, std::string_view className) {
  throw std::runtime_error(fmt::format("Cannot find component {} from {}", className, object.Name));
}

Color ColorFromString(std::string_view text) {
  if (text.size() != 6 && text.size() != 8) throw std::invalid_argument(fmt::format("Invalid color string {}", text));
  return Palette::Read("#" + std::string(text));
}

std::string GetHierarchyPath(const Object& object) {
  std::string path = object.Name;
  for (auto& above : EachAncestors(object, false)) path = above->Name + "/" + path;
  return path;
}

}  // namespace Kas::Util
