#pragma once

#include "protocol/game/UpdateFrame.h"

namespace Kas {

/// Releases what the story no longer needs, at moments when nobody notices: when the core opens another part of its
/// script, after every tenth message, and in title 2 when a trial's debate begins. Call Update in each core frame.
class ResourceCleanup {
 public:
  void Update(const Game::UpdateFrame& frame);

 private:
  struct Place {
    int32_t Chapter = 0, Progress = 0, Map = 0;
    bool operator==(const Place&) const = default;
  };
  bool IsCleanupDue(const Game::UpdateFrame& frame);

  Place place_;
  bool isMessageShown_ = false;
  int messages_ = 0;  // how many messages have ended since the last cleanup
  enum GameKa2::Ka2HsTrial::Mode trialMode_{};
};

}  // namespace Kas
