#pragma once

#include <filesystem>

#include "Cache.h"
#include "Product.h"

namespace Kas {

/// Draws an SVG picture, in each language where it holds words, and describes the sprites in it. README.md tells how
/// pictures and atlases are written.
std::vector<Product> DrawPicture(const std::filesystem::path& assets, const std::string& file, std::string_view text,
                                 Cache& cache);

/// The sprite that a whole picture is.
Product DescribePicture(const Product& picture);

}  // namespace Kas
