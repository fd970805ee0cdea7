#pragma once

#include "engine/scene/Component.h"

namespace Kas {

/// A button to the previous or next page. It is disabled if the core reports that there is none.
class PageTurner : public Component {
 public:
  FIELD(int, Way);  // -1: back, 1: forward

 private:
  void Update() override;
};

}  // namespace Kas
