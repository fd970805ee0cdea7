#pragma once

#include <filesystem>

#include "Cache.h"
#include "Product.h"

namespace Kas {

/// Throws if a path doesn't begin with one of the titles' folders.
std::string GetTitle(std::string_view path);

/// The content of both titles, spread over the packs that the game looks for.
class Packs {
 public:
  Packs();

  /// Adds a bundle under its name, or any other file under its path.
  void AddBundle(const Product& bundle);
  void AddFile(const std::string& title, const Product& file);
  bool HasContent(const std::string& title) const;

  /// Adds packs/ka1/*.tp and packs/ka2/*.tp, to be mounted as they are. A title without content is left out.
  void AddTo(const std::filesystem::path& folder, Output& output) const;
  /// Adds the same content in the form in which a server publishes it: tag/, data/.
  void AddServer(const std::filesystem::path& folder, Output& output) const;

 private:
  struct Pack {
    std::string Title, Name;
    bool IsInitial = false;  // downloaded before anything is played
    std::vector<Product> Files = {};
  };
  void Add(const std::string& pack, Product file);
  std::string GetBytes(const Pack& pack) const;

  std::vector<Pack> packs_;
};

}  // namespace Kas
