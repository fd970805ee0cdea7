#pragma once

#include <string>
#include <vector>

namespace Kas {

/// What a pack holds under a name.
struct Product {
  std::string Name, Content;
  std::string Language = {};  // what a name ends with when it is meant for one language: "En" or "ZhTw"
  bool IsAdditional = false;  // a bundle that is fetched only when the player gets so far
};

/// A file of the assets folder, and what became of it.
struct Source {
  std::string Name;
  std::vector<Product> Products;
  std::vector<std::string> Elements = {};  // of a pack of the core, each perhaps with its clip; none: the file itself
};

}  // namespace Kas
