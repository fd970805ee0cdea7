#pragma once

#include "engine/ui/Button.h"
#include "ui/ScreenLocker.h"

namespace Kas {

/// On a question that stands on a handbook's page, or over a game that waits: keys and pad begin at its safe answer,
/// and back gives it, instead of leaving what lies below.
class BookQuestion : public Component {
 public:
  FIELD(Ref<Button>, SafeAnswer);

  void Enabled() override;
  void Disabled() override;

 private:
  ScreenLocker::BackKeyHandler back_;
};

}  // namespace Kas
