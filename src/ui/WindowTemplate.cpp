#include "ui/WindowTemplate.h"

#include <algorithm>

#include "content/PreloadResource.h"
#include "engine/scene/Template.h"

namespace Kas {

void WindowTemplate::RegisterAll() {
  for (auto& window : All) PreloadResource::Register(window.Name, Templates::Load(window.Path));
}

bool WindowTemplate::IsForDevelopers(std::string_view name) {
  return std::any_of(std::begin(All), std::end(All), [name](auto& window) {
    return window.Name == name && std::string_view(window.Path).starts_with("debug/");
  });
}

}  // namespace Kas
