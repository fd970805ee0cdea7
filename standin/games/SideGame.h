#pragma once

#include "standin/HeldButton.h"
#include "standin/games/PageGame.h"

namespace Kas::Standin {

/// Title 2: a small game of its own, which opens from the title. It's won or lost, and played again as long as the
/// player likes.
class SideGame : public PageGame {
 public:
  using PageGame::PageGame;

 protected:
  enum class End { None, Won, Lost, Again, Left };
  virtual End PlayRound() = 0;  // returns how the round ended

  Answer Ask() override;
  End AskInPause();  // shows a pause menu, for games that have none in the front end
  /// Whether the player opens the menu, by a short press of the pad's lower button or its key. Holding it may mean
  /// something else. Call this in each frame.
  bool IsMenuPressed();
  /// The direction in which the player steers, by touch, keys or pad: at most 1 long, with y pointing down.
  Point GetDirection() const;
  /// Draws what keys and buttons do. After a round, while the player is asked whether to play again, draws its result.
  void DrawTop(Canvas& canvas, Pictures& pictures) const;

 private:
  std::string end_;  // how the last round has ended: `pomeli-won`
  HeldButton lowerButton_{Game::KaCtrl::CtrlMenuBack};
};

}  // namespace Kas::Standin
