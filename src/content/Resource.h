#pragma once

#include "engine/Text.h"
#include "engine/assets/Bundle.h"
#include "engine/async/Promise.h"
#include "engine/scene/Component.h"

namespace Kas {

/// An entry of the resource cache: a bundle, or a template that was registered at the start. Its users hold references;
/// without any, it stays until the cache is told to release it.
class Resource : public std::enable_shared_from_this<Resource> {
 public:
  explicit Resource(std::string name) : Name(std::move(name)) {}
  virtual ~Resource() = default;

  const std::string Name;
  int RefCount = 0;
  bool IsLoaded = false;    // set for bundles only
  double LastLoadTime = 0;  // game time
  Promise<> OnLoaded;       // resolved when its assets can be taken

  void IncRef();
  void DecRef();

  /// Returns none if there is no such asset of this kind.
  virtual AnyAsset LoadAsset(std::string_view name, std::type_index kind) = 0;
  template <class T>
  Asset<T> LoadAsset(std::string_view name) {
    return LoadAsset(name, typeid(T)).template As<T>();
  }
  virtual const std::vector<AnyAsset>& LoadAllAssets() = 0;  // the main one first
  virtual void Dispose() = 0;
};

/// One reference to a resource, released when the last copy of this object is destroyed.
class ResourceReference {
 public:
  ResourceReference() = default;
  explicit ResourceReference(std::shared_ptr<Resource> resource) {
    if (!resource) return;
    resource->IncRef();
    held_ = std::shared_ptr<Resource>(resource.get(), [resource](Resource* held) { held->DecRef(); });
  }
  Resource* Get() const { return held_.get(); }

 private:
  std::shared_ptr<Resource> held_;
};

/// An asset with the reference that keeps its bundle loaded. Copies share the one reference.
template <class T>
class RcObject {
 public:
  RcObject() = default;
  RcObject(std::shared_ptr<Kas::Resource> resource, Asset<T> value)
      : resource_(std::move(resource)), value_(std::move(value)) {}
  explicit RcObject(Asset<T> value) : value_(std::move(value)) {}  // for assets that belong to no bundle

  explicit operator bool() const { return bool(value_); }
  const Asset<T>& GetValue() const { return value_; }
  Kas::Resource* GetResource() const { return resource_.Get(); }
  void Dispose() { *this = {}; }

 private:
  ResourceReference resource_;
  Asset<T> value_;
};

/// Keeps a reference for as long as its object lives.
class ResourceRefcountBehaviour : public Component {
 public:
  void SetTargetResource(std::shared_ptr<Resource> resource) { target_ = ResourceReference(std::move(resource)); }

 private:
  ResourceReference target_;
};

}  // namespace Kas
