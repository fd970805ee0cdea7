#pragma once

#include "engine/ui/Label.h"

namespace Kas {

/// Tells developers on the start screen which build, content and device they have before them.
class InitializeDebugView : public Component {
 public:
  FIELD(Ref<Label>, DebugText);

  void Redraw();
  void Created() override { GetObject().SetActive(false); }
};

}  // namespace Kas
