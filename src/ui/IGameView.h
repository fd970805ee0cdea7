#pragma once

#include "ui/AppBrowserState.h"

namespace Kas {

namespace Game {
struct UpdateFrame;
}

struct GameViewState {
  bool Active = false;                   // whether the screen shows anything now
  Kas::AppBrowserState AppBrowserState;  // what it wants to be visible around it while it is active
};

/// A screen that the core drives: it gets every frame state, shown or not.
class IGameView {
 public:
  virtual GameViewState& GetState() = 0;
  virtual void UpdateView(const Game::UpdateFrame& frame) = 0;
  /// True while the player only watches, so that the device doesn't switch its screen off.
  virtual bool KeepsScreenOn() const { return false; }

 protected:
  ~IGameView() = default;
};

}  // namespace Kas
