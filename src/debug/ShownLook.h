#pragma once

#include "engine/ui/Selectable.h"

namespace Kas {

/// Shows a control in one of its looks, for a page that shows all looks next to each other.
class ShownLook : public Component {
 public:
  FIELD(Kas::Look, Look);
  void Start() override;
};

}  // namespace Kas
