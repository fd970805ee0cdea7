#pragma once

#include "engine/scene/Component.h"

namespace Kas {

/// A button that leads to the page before or behind. It can't be pressed where the core tells that there is none.
class PageTurner : public Component {
 public:
  FIELD(int, Way);  // -1 back, 1 on

 private:
  void Update() override;
};

}  // namespace Kas
