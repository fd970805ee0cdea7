#pragma once

#include "protocol/game/UpdateFrame.h"
#include "ui/TapPause.h"

namespace Kas {

/// Opens a popup that says how to unlock an evening with this person.
void ExplainLockedEvening(int characterId);

/// Lets the player leave a replayed evening by a short press of the back key. The key also goes to the core, which
/// skips text while it is held, but doesn't know how to leave the evening. A press that has just closed the handbook
/// doesn't count.
class ReplayExit {
 public:
  bool IsRequested(const Game::UpdateFrame& frame);  // whether the player wants to leave; call this in each core frame

 private:
  TapPause pause_;
};

}  // namespace Kas
