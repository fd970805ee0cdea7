#pragma once

#include "standin/games/Aim.h"
#include "standin/games/MiniGame.h"

namespace Kas::Standin {

/// The player picks a place in a picture. The story's line is `pick PICTURE`, with an area `x,y,w,h` for each piece.
class Spot : public MiniGame {
 public:
  Spot(Menus& menus, const Line& line) : MiniGame(menus, line), aim_(session_) {}

 private:
  float GetSeconds() const override { return 0; }
  void Enter() override;
  Answer Ask() override;
  void Show(Outcome outcome) override;
  void Leave() override;
  void Draw(Canvas& canvas, Pictures& pictures) override;

  Answer FindAt(Point point) const;
  bool IsOnSheet() const;
  void KeepOnSheet();
  enum Phase { In, Running, Chosen = 3, Closing };
  void SetPhase(Phase phase);

  class Aim aim_;
  Point size_{960, 780};  // of the sheet
  float scale_ = 4;       // how large one of the picture's units is on the screen
};

}  // namespace Kas::Standin
