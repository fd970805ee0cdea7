#pragma once

#include "standin/HeldButton.h"
#include "standin/games/OpenPage.h"

namespace Kas::Standin {

/// The Four-Second Passenger: a small game of its own, which opens from the title. It's won or lost, and played again
/// as long as the player likes.
class SideGame : public OpenPage {
 public:
  using OpenPage::OpenPage;

 protected:
  enum class End { None, Won, Lost, Again, Left };
  virtual End PlayRound() = 0;  // until it has one

  Answer Ask() override;
  End AskInPause();  // for games that the front end has no menu for
  /// As in the story, a short press opens the menu; held, the button may mean something else. Asked in each frame.
  bool IsLowerPressed();
  /// Where the player steers, by touch, keys or pad: at most 1 long, and y leads down.
  Place GetWay() const;
  /// What keys and buttons do, or how the last round ended while the player is asked.
  void DrawTop(Canvas& canvas, Pictures& pictures) const;

 private:
  std::string end_;  // "pomeli-won"
  HeldButton lowerButton_{Game::KaCtrl::CtrlMenuBack};
};

}  // namespace Kas::Standin
