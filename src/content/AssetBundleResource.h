#pragma once

#include "content/Resource.h"
#include "core/FrameHooks.h"
#include "engine/assets/BundleLoader.h"

namespace Kas {

/// An asset bundle in the cache, with the bundles that it needs.
class AssetBundleResource : public Resource {
 public:
  using Resource::Resource;

  /// Where a bundle file lies. Throws FileNotFound.
  static inline std::function<FileRange(const std::string& bundleFile)> LocalPathFromFile;
  /// More bundles that one needs.
  static inline constinit Hook<std::vector<std::string>(const std::string& bundleFile)> GetAdditionalDependencyFunc;

  /// Finds the file and asks for what this bundle needs first. False when there is nothing to load.
  bool Prepare();
  /// Has it read beside the main thread while others load, unless it needs some of them.
  void ReadAhead();
  /// Loads, a step each frame; true at the end, when OnLoaded has settled.
  bool Step();

  AnyAsset LoadAsset(std::string_view name, std::type_index kind) override;
  const std::vector<AnyAsset>& LoadAllAssets() override;
  void Dispose() override;

 private:
  void Begin();

  FileRange file_;
  BundleLoader::Owner loader_;
  std::shared_ptr<const Bundle> bundle_;
  std::vector<ResourceReference> dependencies_;
};

}  // namespace Kas
