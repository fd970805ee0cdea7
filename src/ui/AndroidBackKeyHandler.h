#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace Kas {

/// Does something when the back key is pressed, as long as it is enabled.
class AndroidBackKeyHandler : public Component {
 public:
  SETTING(bool, EmulationBackKey, false);  // Escape is the back key, and what stands for it

  std::function<void()> BackButtonAction;

  void Init();  // tells the core, once it is enabled
  void Update() override;
};

}  // namespace Kas
