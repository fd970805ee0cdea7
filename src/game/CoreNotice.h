#pragma once

#include "engine/scene/Component.h"

namespace Kas {

/// Tells the player that the core has ended by itself, and starts it anew where that is possible. As long as it stands,
/// it alone has input.
class CoreNotice : public Component {
 public:
  FIELD(Ref<Object>, Stopped);  // with a button
  FIELD(Ref<Object>, Silent);   // the core can't be ended: there is no way on

  METHOD(OnRestartButtonClick);

  void Update() override;

 private:
  void Show(const Ref<Object>& notice);

  Ref<Object> shown_;
};

}  // namespace Kas
