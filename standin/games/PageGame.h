#pragma once

#include "standin/games/MiniGame.h"

namespace Kas::Standin {

/// A screen that is filled from the story's tables, such as `open drum`. It stays open until the player leaves it;
/// there are no wrong answers.
class PageGame : public MiniGame {
 public:
  using MiniGame::MiniGame;

 protected:
  float GetSeconds() const override { return 0; }
  void Show(Outcome) override {}
  /// Gives the player enough beads to try it, on the first visit.
  void GiveFirstBeads(Key::Name mark, int beads);
  void DrawPurse(int coins, Canvas& canvas, Pictures& pictures) const;  // hangs from the screen's edge
  static Answer MakeLeaveAnswer() { return {.Name = "leave", .IsRight = true}; }

  std::vector<const Line*> GetRows(std::string_view table) const { return session_.Script.GetRows(table); }
  std::string_view GetText(std::string_view table, std::string_view row) const;
};

}  // namespace Kas::Standin
