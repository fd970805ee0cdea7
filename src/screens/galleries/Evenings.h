#pragma once

#include "protocol/game/UpdateFrame.h"
#include "ui/TapPause.h"

namespace Kas {

/// Says why an evening with somebody can't be seen yet.
void TellOfFriendship(int characterId);

/// While an evening is played again, the core has the back button, and skips while it's held. Only the program knows
/// the way out: a short press leads there, unless it has closed the handbook over that evening.
class WayOutOfEvening {
 public:
  bool IsWanted(const Game::UpdateFrame& frame);  // in each core frame

 private:
  TapPause pause_;
};

}  // namespace Kas
