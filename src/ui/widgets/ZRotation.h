#pragma once

#include "engine/scene/Component.h"

namespace Kas {

/// Rotates endlessly. Kept for other content; nothing here uses it.
class ZRotation : public Component {
 public:
  FIELD(float, Dulation, 1);  // seconds for each turn
  FIELD(bool, Flip, false);
  bool StartRotation();
  void Start() override { StartRotation(); }

 private:
  bool isRunning_ = false;
};

}  // namespace Kas
