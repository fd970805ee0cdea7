#pragma once

#include <filesystem>

#include "Cache.h"
#include "Product.h"

namespace Kas {

/// Draws an SVG picture, once for each language if it contains words, and describes the sprites in it. README.md
/// explains how pictures and atlases are written.
std::vector<Product> DrawPicture(const std::filesystem::path& assets, const std::string& file, std::string_view text,
                                 Cache& cache);

/// Describes a whole picture as one sprite.
Product DescribePicture(const Product& picture);

}  // namespace Kas
