#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace Kas {

/// The question whether to skip a movie, which is paused until the player answers.
class MovieSkip {
 public:
  /// Asks the question. If the answer is yes, the core is requested to skip the movie, and `skipped` is called.
  /// Otherwise the movie continues.
  void Ask(Component& view, std::function<void()> skipped);
  bool IsAsking() const { return isAsking_; }

 private:
  bool isAsking_ = false;
};

}  // namespace Kas
