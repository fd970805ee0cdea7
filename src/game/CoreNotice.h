#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

namespace Kas {

/// Tells the player that the core has ended by itself, and starts it anew where that is possible.
class CoreNotice : public Component {
 public:
  FIELD(Ref<Object>, Contents);
  FIELD(Ref<Label>, Message);
  FIELD(Ref<Label>, Reason);
  FIELD(Ref<Object>, RestartButton);
  FIELD(Ref<Label>, RestartText);

  METHOD(OnRestartButtonClick);

  void Update() override;
};

}  // namespace Kas
