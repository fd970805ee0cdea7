#pragma once

#include <string>
#include <vector>

namespace Kas {

/// A file as it's stored in a pack.
struct Product {
  std::string Name, Content;
  std::string Language = {};  // the name's suffix if the file is for one language: "En" or "ZhTw"
  bool IsAdditional = false;  // a bundle that is downloaded only when the player gets so far
};

/// A file of the assets folder, and what was made of it.
struct Source {
  std::string Name;
  std::vector<Product> Products;
  /// The lines that this file adds to a pack of the core: names, perhaps with clips. If empty, the file's own name.
  std::vector<std::string> PackLines = {};
};

}  // namespace Kas
