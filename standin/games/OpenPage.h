#pragma once

#include "standin/games/MiniGame.h"

namespace Kas::Standin {

/// A screen that lives on the story's tables: "open drum". It stays until the player leaves it; nothing can go wrong.
class OpenPage : public MiniGame {
 public:
  using MiniGame::MiniGame;

 protected:
  float GetSeconds() const override { return 0; }
  void Show(Outcome) override {}
  /// Whoever comes for the first time gets enough to try it.
  void Welcome(Key::Name mark, int beads);
  void DrawPurse(int coins, Canvas& canvas, Pictures& pictures) const;  // hangs from the screen's edge
  static Answer Leaves() { return {.What = "leave", .IsRight = true}; }

  std::vector<const Line*> GetRows(std::string_view table) const { return session_.Script.GetRows(table); }
  std::string_view GetText(std::string_view table, std::string_view row) const;
};

}  // namespace Kas::Standin
