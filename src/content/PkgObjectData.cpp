#include "content/PkgObjectData.h"

#include <sstream>

namespace Kas {
namespace {

AnyAsset FindByName(const Bundle& bundle, const std::string& name) {
  auto& assets = bundle.GetAssets();  // a model comes after its mesh of the same name
  for (auto asset = assets.rbegin(); asset != assets.rend(); ++asset)
    if (asset->GetName() == name) return *asset;
  throw std::runtime_error("the pack has no " + name);
}

/// A line for each element, with its name and that of its clip.
AssetKind::Finish DecodePack(const std::string& name, const FileRange& file) {
  return [=, text = file.Read()](Bundle& bundle) {
    auto pack = std::make_shared<PkgObjectData>();
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
      std::istringstream words(line);
      std::string tag, clip;
      words >> tag >> clip;
      pack->Objects.push_back({tag, FindByName(bundle, tag), clip.empty() ? AnyAsset() : FindByName(bundle, clip)});
    }
    bundle.Add({name, std::shared_ptr<const PkgObjectData>(pack)});
  };
}
const AssetKind packs(".pak", DecodePack, AssetKind::OfTemplates);

}  // namespace
}  // namespace Kas
