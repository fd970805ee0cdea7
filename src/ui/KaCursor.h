#pragma once

#include "engine/scene/Component.h"

namespace Kas {

/// A cursor that glides to the chosen object and takes on its size. Kept for other content; nothing here uses it.
class KaCursor : public Component {
 public:
  void Move(Object& target, double seconds);
};

}  // namespace Kas
