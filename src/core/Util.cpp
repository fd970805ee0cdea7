#include "core/Util.h"

#include <fmt/format.h>

#include "engine/Text.h"
#include "engine/scene/Palette.h"
#include "engine/scene/Scene.h"

namespace Kas::Util {

EachChildren::Iterator& EachChildren::Iterator::operator++() {
  if (current_) path_.push_back({current_, 0});
  for (current_ = nullptr; !path_.empty(); path_.pop_back()) {
    auto& [parent, next] = path_.back();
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
  Ref<Object> current = includeSelf ? const_cast<Object&>(object) : object.GetParent();
  for (; current && &*current != &Scene::GetRoot(); current = current->GetParent()) ancestors.push_back(current);
  return ancestors;
}

std::optional<std::string> GetStringId(const Object& object) {
  for (auto& current : EachAncestors(object, true)) {
    auto colon = current->Name.find(':');
    if (colon == std::string::npos) continue;
    return current->Name.substr(colon + 1, current->Name.find(':', colon + 1) - colon - 1);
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

Ref<Object> FindByName(const Object& root, std::string_view name) {
  for (auto& object : EachChildren(root))
    if (object.Name == name) return object;
  return None;
}

Ref<Object> FindAncestorByName(const Object& object, std::string_view name) {
  for (auto& ancestor : EachAncestors(object, false))
    if (ancestor->Name == name) return ancestor;
  return None;
}

void ThrowMissingComponent(const Object& object, std::string_view className) {
  throw std::runtime_error(fmt::format("Cannot find component {} from {}", className, object.Name));
}

Color ColorFromString(std::string_view text) {
  if (text.size() != 6 && text.size() != 8) throw std::invalid_argument(fmt::format("Invalid color string {}", text));
  return Palette::Read("#" + std::string(text));
}

std::string GetHierarchyPath(const Object& object) {
  std::string path = object.Name;
  for (auto& ancestor : EachAncestors(object, false)) path = ancestor->Name + "/" + path;
  return path;
}

}  // namespace Kas::Util
