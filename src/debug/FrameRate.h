#pragma once

#include "engine/ui/Label.h"

namespace Kas {

/// Shows the number of frames drawn in a second.
class FrameRate : public Component {
 public:
  FIELD(Ref<Label>, Text);
  void Update() override;

 private:
  int frames_ = 0;
  double since_ = 0;
};

}  // namespace Kas
