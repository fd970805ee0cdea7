#include "engine/assets/TextAsset.h"

#include "engine/assets/Bundle.h"

namespace Kas {

static const AssetKind texts(".txt", [](const std::string& name, const FileRange& file) -> AssetKind::Finish {
  auto text = std::make_shared<const TextAsset>(TextAsset{file.Read()});
  return [=](Bundle& bundle) { bundle.Add({name, text}); };
});

}  // namespace Kas
