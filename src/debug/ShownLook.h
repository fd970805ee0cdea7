#pragma once

#include "engine/ui/Selectable.h"

namespace Kas {

/// Starts a control in one look, for a sheet that shows them side by side.
class ShownLook : public Component {
 public:
  FIELD(Kas::Look, Look);
  void Start() override;
};

}  // namespace Kas
