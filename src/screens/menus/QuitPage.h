#pragma once

#include "engine/async/Promise.h"
#include "ui/Page.h"

namespace Kas {

/// Asks whether to quit the program. A core can open this page where no screen offers to quit.
class QuitPage : public Page {
 public:
  static Promise<bool> Ask();  // quits if the answer is yes

  Task AfterActivate(Option option) override;
};

}  // namespace Kas
