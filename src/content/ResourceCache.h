#pragma once

#include <map>

#include "content/Resource.h"
#include "core/Singleton.h"

namespace Kas {

/// Owns all loaded bundles and the templates handed over at start, and serves their assets by name. A name is a path
/// without ending, "ka1/all/bgm/ka1_bgm_hca_00001", in any letter case; the asset in it has the name's last part.
/// Promises of what is already there are resolved on return. Bundles are there one after the other, in the order asked
/// for, after those that they need.
class ResourceCache : public MonoSingleton<ResourceCache> {
 public:
  SETTING(float, ReleaseDelay, 10);  // seconds that a bundle stays after its last use
  SETTING(std::string, Extension, ".ab");
  SETTING(std::string, OverridePlatformDir);
  SETTING(bool, RefCountLogEnabled, false);
  SETTING(bool, EnableLoadDirect, true);   // for the debug tools
  SETTING(bool, LoadsWithinFrame, false);  // each frame waits for what loads, so that runs are alike

  using Entry = std::shared_ptr<Resource>;

  /// Brings the cache to life; bundles asked for earlier load from now on.
  static void Init();
  static std::string PlatformDir();  // the folder of the bundles in the content
  /// Lines like "a.ab=b.ab,c.ab": the bundles that one needs.
  static void SetDependencies(std::string_view text);

  /// With a reference on the bundle for as long as the handle is kept.
  template <class T>
  static Promise<RcObject<T>> Load(std::string_view name) {
    return Take<T>(name, [](const Entry& entry, const Asset<T>& asset) { return RcObject<T>(entry, asset); });
  }
  /// None when it isn't loaded yet.
  template <class T>
  static RcObject<T> LoadSync(std::string_view name) {
    auto loaded = Load<T>(name);
    loaded.Done();
    return loaded.IsResolved() ? loaded.GetValue() : RcObject<T>();
  }
  /// With a reference for as long as the owner lives, if there is one.
  template <class T>
  static Promise<Asset<T>> LoadAndRefCount(std::string_view name, Ref<Object> owner = None) {
    return Take<T>(name, [owner](const Entry& entry, const Asset<T>& asset) {
      if (owner) owner->Add<ResourceRefcountBehaviour>().SetTargetResource(entry);
      return asset;
    });
  }
  /// None when the bundle has no such asset.
  template <class T>
  static Promise<Asset<T>> LoadOrNull(std::string_view name) {
    return LoadBundle(name).Then([last = GetLastPart(name)](const Entry& entry) { return entry->LoadAsset<T>(last); });
  }
  /// A copy of a template, under the scene's root. Copies of templates handed over at start are still switched off.
  static Promise<Ref<Object>> Create(std::string_view name);
  template <class T>
  static Promise<Ref<T>> CreateAsComponent(std::string_view name) {
    return Create(name).Then([](const Ref<Object>& object) { return object->Get<T>(); });
  }

  static Entry GetBundle(std::string_view name);  // at once, loaded or not
  static Promise<Entry> LoadBundle(std::string_view name);
  static bool IsExistBundle(std::string_view name);  // loaded
  static bool IsLoading();                           // any of them

  /// Lets go of what nobody refers to and nobody has used for ReleaseDelay, or for the seconds given. For quiet
  /// moments.
  static void ReleaseAll(double forceDelay = -1);
  static void Release(std::string_view name);       // at once, unless somebody refers to it
  static void ReleaseForce(std::string_view name);  // at once, whoever refers to it
  static void ReleaseAllForce();
  static std::vector<std::string> GetUsedList();  // for the debug tools: names, and how many refer to each
  /// What couldn't be had is looked for again: there is new content.
  static void ForgetMissing();

  void Update() override;

 private:
  friend class AssetBundleResource;

  template <class T, class Call>
  static auto Take(std::string_view name, Call call) {
    return LoadBundle(name).Then([=, last = GetLastPart(name)](const Entry& entry) {
      auto asset = entry->LoadAsset<T>(last);
      if (!asset) FailToFind(last, entry->Name);
      return call(entry, asset);
    });
  }
  static std::string GetLastPart(std::string_view name) { return std::string(name.substr(name.rfind('/') + 1)); }
  [[noreturn]] static void FailToFind(const std::string& asset, const std::string& bundle);
  static std::vector<std::string> GetDependencies(const std::string& bundleFile);
  static Entry GetDependency(const std::string& name);  // none for one that is just being made: the two need each other

  static inline std::map<std::string, Entry> loaded;
};

}  // namespace Kas
