#pragma once

#include "engine/scene/Component.h"

namespace Kas {

/// Tells the player that the core has ended by itself, and offers to restart it where that is possible. While it is
/// shown, nothing else gets input.
class CoreNotice : public Component {
 public:
  FIELD(Ref<Object>, Stopped);  // with a button
  FIELD(Ref<Object>, Silent);   // the core hangs: it can't be restarted

  METHOD(OnRestartButtonClick);

  void Update() override;

 private:
  void Show(const Ref<Object>& notice);

  Ref<Object> shown_;
};

}  // namespace Kas
