#pragma once

#include "content/Resource.h"
#include "core/FrameHooks.h"
#include "engine/assets/BundleLoader.h"

namespace Kas {

/// An asset bundle in the cache, with references to the bundles that it needs.
class AssetBundleResource : public Resource {
 public:
  using Resource::Resource;

  /// Finds a bundle file on the disk. Throws FileNotFound.
  static inline std::function<FileRange(const std::string& bundleFile)> LocalPathFromFile;
  /// Returns further bundles that a bundle needs, which ResourceCache::SetDependencies hasn't named.
  static inline constinit Hook<std::vector<std::string>(const std::string& bundleFile)> GetAdditionalDependencyFunc;

  /// Finds the file and requests the bundles that this one needs. False when there is no such file.
  bool Prepare();
  /// Starts reading the file on another thread while other bundles load. Does nothing if this one depends on others.
  void ReadAhead();
  /// Does one step of loading. Call it in each frame until it returns true: then OnLoaded has settled.
  bool Step();

  AnyAsset LoadAsset(std::string_view name, std::type_index kind) override;
  const std::vector<AnyAsset>& LoadAllAssets() override;
  void Dispose() override;

 private:
  void StartLoading();

  FileRange file_;
  BundleLoader::Owner loader_;
  std::shared_ptr<const Bundle> bundle_;
  std::vector<ResourceReference> dependencies_;
};

}  // namespace Kas
