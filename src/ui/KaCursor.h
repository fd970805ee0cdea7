#pragma once

#include "engine/scene/Component.h"

namespace Kas {

/// Glides to what is chosen, and takes its size if it has one. For other content: nothing here uses it.
class KaCursor : public Component {
 public:
  void Move(Object& target, double seconds);
};

}  // namespace Kas
