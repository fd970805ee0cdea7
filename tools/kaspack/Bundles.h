#pragma once

#include "Mistakes.h"
#include "Product.h"

namespace Kas {

/// Takes what assets/bundles.txt names out of the sources, and makes of it the bundles, by their names without the
/// platform's folder. Lines of dependencies go to the text that the game reads at start.
std::vector<Product> MakeBundles(std::string_view list, std::vector<Source>& sources, std::string& dependencies,
                                 Mistakes& mistakes);

}  // namespace Kas
