#pragma once

#include <string>

namespace Kas {

/// A text file from a bundle.
struct TextAsset {
  std::string Text;
};

}  // namespace Kas
