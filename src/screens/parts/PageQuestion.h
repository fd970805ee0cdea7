#pragma once

#include "engine/ui/Button.h"
#include "ui/ScreenLocker.h"

namespace Kas {

/// Put this on a question that is shown inside a page or game instead of a window of its own. The focus starts at its
/// safe answer, and the back key gives that answer instead of leaving the page behind it.
class PageQuestion : public Component {
 public:
  FIELD(Ref<Button>, SafeAnswer);

  void Enabled() override;
  void Disabled() override;

 private:
  ScreenLocker::BackKeyHandler backKey_;
};

}  // namespace Kas
