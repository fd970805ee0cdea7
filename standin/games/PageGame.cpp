#include "standin/games/PageGame.h"

#include <algorithm>

namespace Kas::Standin {

std::string_view PageGame::GetText(std::string_view table, std::string_view row) const {
  auto* found = session_.Script.FindRow(table, row);
  return found ? session_.Localize(found->Text) : "";
}

void PageGame::GiveFirstBeads(Key::Name mark, int beads) {
  auto& profile = session_.Profile;
  if (profile.Get(mark)) return;
  profile.Set(mark, 1);
  profile.Set(Key::Beads, std::max(profile.Get(Key::Beads), beads));
}

/// Large numbers are written smaller, to fit on the plate.
void PageGame::DrawPurse(int coins, Canvas& canvas, Pictures& pictures) const {
  constexpr Rgb cotton{0xF6, 0xEE, 0xDD};
  constexpr float maxWidth = 76, size = 40;
  constexpr int order = Stage::LayerOrder + 10;
  float top = session_.Stage.GetTop();
  auto number = ToUtf16(std::to_string(coins));
  canvas.Draw(pictures.Get("games/beads"), {96, top, 0, 0}, 1, order);
  canvas.SetBox(Canvas::Games, 1, order + 10);
  canvas.Write(number, 188, 50 + top, size * std::min(maxWidth / GetWidth(number, size, Weight::Bold), 1.f),
               Weight::Bold, cotton, 1, Canvas::Games);
}

}  // namespace Kas::Standin
