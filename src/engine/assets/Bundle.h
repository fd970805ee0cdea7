#pragma once

#include <functional>
#include <typeindex>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/assets/Files.h"

namespace Kas {

/// An asset of any kind, from a bundle.
class AnyAsset {
 public:
  AnyAsset() = default;
  template <class T>
  AnyAsset(std::string name, std::shared_ptr<const T> value)
      : name_(std::move(name)), kind_(typeid(T)), value_(std::move(value)) {}

  explicit operator bool() const { return bool(value_); }
  const std::string& GetName() const { return name_; }
  std::type_index GetKind() const { return kind_; }
  const std::shared_ptr<const void>& GetShared() const { return value_; }
  /// Returns the asset, or none if it is of another kind.
  template <class T>
  Asset<T> As() const {
    return kind_ == typeid(T) ? Asset<T>(std::static_pointer_cast<const T>(value_)) : Asset<T>();
  }

 private:
  std::string name_;
  std::type_index kind_ = typeid(void);
  std::shared_ptr<const void> value_;
};

/// Assets that are loaded together, the main one first. Assets of different kinds may share a name.
class Bundle {
 public:
  const std::vector<AnyAsset>& GetAssets() const { return assets_; }
  /// Finds an asset by its name, in any letter case. Returns none if the bundle has no such asset of this kind.
  AnyAsset Find(std::string_view name, std::type_index kind) const;
  template <class T>
  Asset<T> Find(std::string_view name) const {
    return Find(name, typeid(T)).template As<T>();
  }

  void Add(AnyAsset asset) { assets_.push_back(std::move(asset)); }

 private:
  std::vector<AnyAsset> assets_;
};

/// A file in a bundle that isn't decoded, such as a movie, which is read in place.
struct BundledFile {
  FileRange Range;
};

/// Says how files with a given extension are loaded from bundles. Define one in the source of the class that it makes:
///
///   static const AssetKind pictures(".png", [](const std::string& name, const FileRange& file) -> AssetKind::Finish {
///     auto pixels = std::make_shared<Pixels>(Pixels::Decode(file.Read()));            // on any thread
///     return [=](Bundle& bundle) { bundle.Add({name, MakeTexture(name, *pixels)}); };  // on the main thread
///   });
class AssetKind {
 public:
  using Finish = std::function<void(Bundle&)>;
  using Decode = Finish (*)(const std::string& name, const FileRange& file);
  /// The order in which assets are finished, so that each comes after the assets of which it is made. OfPictures, for
  /// example, is for assets that are made of pictures.
  enum Order { Plain, OfPictures, OfClips, OfAll, OfTemplates };

  AssetKind(std::string_view extension, Decode decode, Order order = Plain)
      : extension_(extension), decode_(decode), order_(order), next_(std::exchange(first, this)) {}

 private:
  friend class BundleLoader;
  std::string_view extension_;
  Decode decode_;
  Order order_;
  const AssetKind* next_;
  static inline constinit const AssetKind* first = nullptr;
};

/// LoadBundled is a Decode function for small files that T::Load reads. For example:
///
///   AssetKind clips(".clip", LoadBundled<Clip, "clips/", ".xml">, …)
template <size_t Size>
struct PathPart {
  constexpr PathPart(const char (&text)[Size]) { std::copy_n(text, Size, Text); }
  char Text[Size];
};
template <class T, PathPart Folder, PathPart Extension>
AssetKind::Finish LoadBundled(const std::string& name, const FileRange& file) {
  return [=](Bundle& bundle) {
    Files::ScopedFile mounted(Folder.Text + name + Extension.Text, file);
    bundle.Add({name, std::make_shared<const T>(T::Load(name))});
  };
}

}  // namespace Kas
