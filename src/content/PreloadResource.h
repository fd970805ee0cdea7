#pragma once

#include "content/Resource.h"

namespace Kas {

/// A template that is registered at the start, so that the cache can serve it at once.
class PreloadResource : public Resource {
 public:
  /// Ignores templates whose name starts with "_", and a second one of the same name.
  static void Register(const std::string& name, std::unique_ptr<Object> object);
  static std::shared_ptr<Resource> Find(const std::string& lowerCaseName);

  AnyAsset LoadAsset(std::string_view name, std::type_index kind) override;  // the template, whatever the name
  const std::vector<AnyAsset>& LoadAllAssets() override;
  void Dispose() override;  // frees the template, even while there are references to this resource

 private:
  PreloadResource(const std::string& name, std::unique_ptr<Object> object);

  AnyAsset object_;
};

}  // namespace Kas
