#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace Kas {

/// A view's question whether to skip the movie, which stands still meanwhile.
class MovieSkip {
 public:
  /// `skipped` runs once the core was told to skip; else the movie goes on.
  void Ask(Component& view, std::function<void()> skipped);
  bool IsAsking() const { return isAsking_; }

 private:
  bool isAsking_ = false;
};

}  // namespace Kas
