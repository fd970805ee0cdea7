#pragma once

#include <string>

namespace Kas {

/// A text that lies in a bundle.
struct TextAsset {
  std::string Text;
};

}  // namespace Kas
