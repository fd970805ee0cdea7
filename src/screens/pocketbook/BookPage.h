#pragma once

#include "protocol/game/Pocketbook.h"
#include "ui/GameViewChild.h"

namespace Kas {

using PbListMode = Game::Ka1PbCommon::Mode;

/// A page of title 1's handbook with a way back of its own.
class BookPage : public GameViewChild {
 public:
  /// Tells the core that the player goes back from a page.
  static void Leave();
  /// Whether a page with a list waits for the player.
  static bool IsListWaiting(PbListMode mode);

 protected:
  void OnBackClick() override;  // leaves the page, which is gone a frame later
};

}  // namespace Kas
