#include "content/PreloadResource.h"

#include <map>

#include "engine/Log.h"

namespace Kas {
namespace {

std::map<std::string, std::shared_ptr<Resource>> cache;  // by lower-case name

}  // namespace

PreloadResource::PreloadResource(const std::string& name, std::unique_ptr<Object> object)
    : Resource(name), object_(name, std::shared_ptr<const Object>(std::move(object))) {
  RefCount = 1;  // keeps it until it is released by force
  OnLoaded.Resolve();
}

void PreloadResource::Register(const std::string& name, std::unique_ptr<Object> object) {
  if (object->Name.starts_with('_')) return;
  auto& entry = cache[ToLower(name)];
  if (entry) return Log::Error("Already register {}", object->Name);
  object->SetActive(false);  // so that copies aren't active at first, either
  entry = std::shared_ptr<Resource>(new PreloadResource(name, std::move(object)));
}

std::shared_ptr<Resource> PreloadResource::Find(const std::string& lowerCaseName) {
  auto found = cache.find(lowerCaseName);
  return found == cache.end() ? nullptr : found->second;
}

AnyAsset PreloadResource::LoadAsset(std::string_view, std::type_index) { return object_; }

const std::vector<AnyAsset>& PreloadResource::LoadAllAssets() {
  throw std::logic_error("A template handed over at start is no bundle");
}

void PreloadResource::Dispose() {
  object_ = {};  // its copies may still refer to this
  cache.erase(ToLower(Name));
}

}  // namespace Kas
