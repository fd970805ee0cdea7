#pragma once

#include "content/Resource.h"

namespace Kas {

/// A template handed over at start, so that it is served at once.
class PreloadResource : public Resource {
 public:
  /// Templates whose name starts with "_" are dropped, and so is the second of a name.
  static void Register(const std::string& name, std::unique_ptr<Object> object);
  static std::shared_ptr<Resource> Find(const std::string& lowerCaseName);

  AnyAsset LoadAsset(std::string_view name, std::type_index kind) override;  // the template, whatever the name
  const std::vector<AnyAsset>& LoadAllAssets() override;
  void Dispose() override;  // lets go of the template, whoever refers to this

 private:
  PreloadResource(const std::string& name, std::unique_ptr<Object> object);

  AnyAsset object_;
};

}  // namespace Kas
