#include "ui/WindowTemplate.h"

#include "content/PreloadResource.h"
#include "engine/scene/Template.h"

namespace Kas {

void WindowTemplate::RegisterAll() {
  for (auto& window : All) PreloadResource::Register(window.Name, Templates::Load(window.Path));
}

}  // namespace Kas
