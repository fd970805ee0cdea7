#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "Cache.h"

namespace Kas {

/// What a pack holds under a name.
struct Product {
  std::string Name, Content;
};

/// Draws an SVG picture, in each language where it holds words, and describes the sprites in it. README.md tells how
/// pictures and atlases are written.
std::vector<Product> DrawPicture(const std::filesystem::path& assets, const std::string& name, Cache& cache);

}  // namespace Kas
