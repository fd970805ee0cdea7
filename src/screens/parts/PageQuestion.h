#pragma once

#include "engine/ui/Button.h"
#include "ui/ScreenLocker.h"

namespace Kas {

/// On a question that belongs to a page or a game, and is no window: keys and pad begin at its safe answer, and back
/// gives it, instead of leaving what lies below.
class PageQuestion : public Component {
 public:
  FIELD(Ref<Button>, SafeAnswer);

  void Enabled() override;
  void Disabled() override;

 private:
  ScreenLocker::BackKeyHandler back_;
};

}  // namespace Kas
