#pragma once

#include "protocol/game/Pocketbook.h"
#include "ui/GameViewChild.h"

namespace Kas {

using PbListMode = Game::Ka1PbCommon::Mode;

/// A page of title 1's handbook whose back button closes it.
class BookPage : public GameViewChild {
 public:
  /// Reports to the core that the player leaves a page.
  static void Leave();
  /// Whether a page with a list waits for the player.
  static bool IsListWaiting(PbListMode mode);

 protected:
  void OnBackClick() override;  // leaves the page, which disappears a frame later
};

}  // namespace Kas
