#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace Kas {

/// Runs an action when the back key is pressed, as long as this component is enabled.
class AndroidBackKeyHandler : public Component {
 public:
  SETTING(bool, EmulationBackKey, false);  // Escape and other back buttons count as the back key

  std::function<void()> BackButtonAction;

  void Init();  // sets the action to AppBrowser::DefaultBackAction, and disables this component
  void Update() override;
};

}  // namespace Kas
