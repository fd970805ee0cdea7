#pragma once

#include "ui/BaseGameView.h"

namespace Kas {

/// Title 1's handbook. So far it only says when the button that opens it is there; its pages are still to come.
class PocketbookView : public BaseGameView<int> {
 private:
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;

  int dispState_ = 0;  // the page that is open
};

}  // namespace Kas
