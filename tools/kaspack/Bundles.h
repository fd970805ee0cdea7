#pragma once

#include "Mistakes.h"
#include "Product.h"

namespace Kas {

/// Makes the bundles that assets/bundles.txt lists, and removes their files from the sources. The bundles' names don't
/// include the platform's folder. Appends to `dependencies` which other bundles each of them needs; the game reads this
/// list when it starts.
std::vector<Product> MakeBundles(std::string_view list, std::vector<Source>& sources, std::string& dependencies,
                                 Mistakes& mistakes);

}  // namespace Kas
