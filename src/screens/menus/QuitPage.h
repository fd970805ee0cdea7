#pragma once

#include "engine/async/Promise.h"
#include "ui/Page.h"

namespace Kas {

/// Asks whether the program is to end, for a core that offers to leave where no screen does.
class QuitPage : public Page {
 public:
  static Promise<bool> Ask();  // and ends it, unless the player stays

  Task AfterActivate(Option option) override;
};

}  // namespace Kas
