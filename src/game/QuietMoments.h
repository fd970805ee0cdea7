#pragma once

#include "protocol/game/UpdateFrame.h"

namespace Kas {

/// Lets go of what the story no longer needs at moments when nobody notices: when the core opens another part of its
/// script, after every tenth message, and in the second title when a trial's debate begins. Asked once a core frame.
class QuietMoments {
 public:
  void Update(const Game::UpdateFrame& frame);

 private:
  struct Place {
    int32_t Chapter = 0, Progress = 0, Map = 0;
    bool operator==(const Place&) const = default;
  };
  bool IsQuiet(const Game::UpdateFrame& frame);

  Place place_;
  bool isMessage_ = false;
  int messages_ = 0;  // that have ended since
  enum GameKa2::Ka2HsTrial::Mode trialMode_{};
};

}  // namespace Kas
