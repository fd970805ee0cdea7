#pragma once

#include <map>

#include "content/Resource.h"
#include "core/Singleton.h"

namespace Kas {

/// Owns all loaded bundles and the templates registered at the start, and finds their assets by name. A name is a path
/// without an extension, "ka1/all/bgm/ka1_bgm_hca_00001", in upper or lower case; its last part is the name of the
/// asset in the bundle. Promises for what is already loaded are resolved on return. Bundles finish loading in the order
/// in which they were requested, but each after those that it needs.
class ResourceCache : public MonoSingleton<ResourceCache> {
 public:
  SETTING(float, ReleaseDelay, 10);  // seconds that a bundle stays after its last use
  SETTING(std::string, Extension, ".ab");
  SETTING(std::string, OverridePlatformDir);
  SETTING(bool, RefCountLogEnabled, false);
  SETTING(bool, EnableLoadDirect, true);   // for the debug tools
  SETTING(bool, LoadsWithinFrame, false);  // each frame waits for what is loading, so that all runs are alike

  using Entry = std::shared_ptr<Resource>;

  /// Creates the cache. Bundles that were requested earlier begin to load now.
  static void Init();
  static std::string PlatformDir();  // the folder of the bundles in the content
  /// Takes lines like "a.ab=b.ab,c.ab": the first bundle needs the others.
  static void SetDependencies(std::string_view text);

  /// Loads an asset. The handle keeps its bundle loaded.
  template <class T>
  static Promise<RcObject<T>> Load(std::string_view name) {
    return LoadThen<T>(name, [](const Entry& entry, const Asset<T>& asset) { return RcObject<T>(entry, asset); });
  }
  /// Loads an asset without waiting. Returns none if its bundle isn't loaded yet.
  template <class T>
  static RcObject<T> LoadSync(std::string_view name) {
    auto promise = Load<T>(name);
    promise.Done();
    return promise.IsResolved() ? promise.GetValue() : RcObject<T>();
  }
  /// Loads an asset and keeps its bundle loaded as long as the owner lives, if there is one.
  template <class T>
  static Promise<Asset<T>> LoadAndRefCount(std::string_view name, Ref<Object> owner = None) {
    return LoadThen<T>(name, [owner](const Entry& entry, const Asset<T>& asset) {
      if (owner) owner->Add<ResourceRefcountBehaviour>().SetTargetResource(entry);
      return asset;
    });
  }
  /// Loads an asset, or none if the bundle has no such asset.
  template <class T>
  static Promise<Asset<T>> LoadOrNull(std::string_view name) {
    return LoadBundle(name).Then(
        [assetName = GetAssetName(name)](const Entry& entry) { return entry->LoadAsset<T>(assetName); });
  }
  /// Copies a template to the scene's root. Copies of templates that were registered at the start aren't active yet.
  static Promise<Ref<Object>> Create(std::string_view name);
  template <class T>
  static Promise<Ref<T>> CreateAsComponent(std::string_view name) {
    return Create(name).Then([](const Ref<Object>& object) { return object->Get<T>(); });
  }

  static Entry GetBundle(std::string_view name);  // returns at once, even if it isn't loaded yet
  static Promise<Entry> LoadBundle(std::string_view name);
  static bool IsExistBundle(std::string_view name);  // whether it is loaded
  static bool IsLoading();                           // whether any bundle is loading

  /// Releases what has no references and hasn't been used for ReleaseDelay, or for the seconds given. Call this at
  /// moments when a short pause won't be noticed (ResourceCleanup).
  static void ReleaseAll(double forceDelay = -1);
  static void Release(std::string_view name);       // at once, unless it has references
  static void ReleaseForce(std::string_view name);  // at once, even if it has references
  static void ReleaseAllForce();
  static std::vector<std::string> GetUsedList();  // for the debug tools: names, and how many refer to each
  /// Forgets which bundles couldn't be loaded, so that they are looked for again in new content.
  static void ForgetMissing();

  void Update() override;

 private:
  friend class AssetBundleResource;

  template <class T, class Call>
  static auto LoadThen(std::string_view name, Call call) {
    return LoadBundle(name).Then([=, assetName = GetAssetName(name)](const Entry& entry) {
      auto asset = entry->LoadAsset<T>(assetName);
      if (!asset) ThrowMissingAsset(assetName, entry->Name);
      return call(entry, asset);
    });
  }
  static std::string GetAssetName(std::string_view name) { return std::string(name.substr(name.rfind('/') + 1)); }
  [[noreturn]] static void ThrowMissingAsset(const std::string& asset, const std::string& bundle);
  static std::vector<std::string> GetDependencies(const std::string& bundleFile);
  static Entry GetDependency(const std::string& name);  // none if still being prepared, as bundles may need each other

  static inline std::map<std::string, Entry> loaded;
};

}  // namespace Kas
