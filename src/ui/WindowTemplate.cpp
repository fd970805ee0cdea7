#include "ui/WindowTemplate.h"

#include "content/PreloadResource.h"
#include "engine/scene/Template.h"

namespace Kas {

void WindowTemplate::RegisterAll() {
  for (std::string name : Names)
    PreloadResource::Register(name, Templates::Load(name.starts_with("system/") ? name : "system/" + name));
}

}  // namespace Kas
