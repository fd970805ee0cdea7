#pragma once

#include "engine/ui/Label.h"

namespace Kas {

/// Shows developers the build, the content and the device on the start screen.
class InitializeDebugView : public Component {
 public:
  FIELD(Ref<Label>, DebugText);

  void Redraw();
  void Created() override { GetObject().SetActive(false); }
};

}  // namespace Kas
