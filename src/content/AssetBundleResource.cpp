#include "content/AssetBundleResource.h"

#include <fmt/format.h>

#include "content/ResourceCache.h"
#include "engine/Text.h"

namespace Kas {

bool AssetBundleResource::Prepare() {
  auto fileName = Name + ResourceCache::Extension;
  try {
    file_ = LocalPathFromFile(fileName);
  } catch (const std::exception&) {
    OnLoaded.Reject(std::current_exception());
    return false;
  }
  auto dependencyNames = ResourceCache::GetDependencies(fileName);
  for (auto& additionalName : GetAdditionalDependencyFunc(fileName)) dependencyNames.push_back(additionalName);
  for (auto& name : dependencyNames) {
    ReplaceAll(name, ".ab", "");
    if (auto resource = ResourceCache::GetDependency(name)) dependencies_.emplace_back(resource);
  }
  IncRef();  // keeps this in the cache until it is loaded
  return true;
}

void AssetBundleResource::ReadAhead() {
  if (!loader_ && dependencies_.empty()) StartLoading();
}

void AssetBundleResource::StartLoading() {
  std::vector<std::shared_ptr<const Bundle>> dependencyBundles;
  for (auto& dependency : dependencies_)
    if (auto* resource = dynamic_cast<AssetBundleResource*>(dependency.Get()); resource && resource->bundle_)
      dependencyBundles.push_back(resource->bundle_);
  loader_.reset(new BundleLoader(file_, std::move(dependencyBundles)));
}

bool AssetBundleResource::Step() {
  if (!loader_) {
    StartLoading();
    return false;
  }
  try {
    if (!loader_->Step()) return false;
    bundle_ = loader_->GetBundle();
  } catch (const std::exception& error) {
    loader_.reset();
    DecRef();
    OnLoaded.Reject(fmt::format("{}: {}", Name, error.what()));
    return true;
  }
  loader_.reset();
  DecRef();
  IsLoaded = true;
  OnLoaded.Resolve();
  return true;
}

AnyAsset AssetBundleResource::LoadAsset(std::string_view name, std::type_index kind) {
  LastLoadTime = Time::Game;
  return bundle_ ? bundle_->Find(name, kind) : AnyAsset();
}

const std::vector<AnyAsset>& AssetBundleResource::LoadAllAssets() {
  static const std::vector<AnyAsset> none;
  return bundle_ ? bundle_->GetAssets() : none;
}

void AssetBundleResource::Dispose() {
  IsLoaded = false;
  bundle_.reset();
  dependencies_.clear();
}

}  // namespace Kas
