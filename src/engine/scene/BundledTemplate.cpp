#include <fmt/format.h>

#include "engine/assets/Bundle.h"
#include "engine/scene/Template.h"

namespace Kas {

/// Loads a template under a name of its own, as another bundle may have one with the same name.
static AssetKind::Finish DecodeTemplate(const std::string& name, const FileRange& file) {
  return [=](Bundle& bundle) {
    static int count = 0;
    auto path = fmt::format("{}@{}", name, ++count);
    Files::ScopedFile mounted("templates/" + path + ".xml", file);
    bundle.Add({name, std::shared_ptr<const Object>(Templates::Load(path))});
  };
}
static const AssetKind templates(".template", DecodeTemplate, AssetKind::OfAll);

}  // namespace Kas
