#pragma once

#include <filesystem>

#include "Product.h"

namespace Kas {

/// The content of both titles, spread over the packs that the game looks for.
class Packs {
 public:
  Packs();

  /// A bundle by its name, or any other file by its path.
  void AddBundle(const Product& bundle);
  void AddFile(const Product& file);

  /// packs/ka1/*.tp and packs/ka2/*.tp, to be mounted as they are.
  void Write(const std::filesystem::path& folder) const;
  /// The same as a content server publishes it: tag/, data/.
  void WriteServer(const std::filesystem::path& folder) const;

 private:
  struct Pack {
    std::string Title, Name;
    std::vector<Product> Files;
  };
  void Add(const std::string& pack, Product file);
  std::string GetBytes(const Pack& pack) const;

  std::vector<Pack> packs_;
};

}  // namespace Kas
