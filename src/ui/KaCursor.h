#pragma once

#include "engine/scene/Component.h"

namespace Kas {

/// Glides to what is chosen, and takes its size.
class KaCursor : public Component {
 public:
  void Move(Object& target, double seconds);
};

}  // namespace Kas
