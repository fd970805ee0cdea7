#include "standin/games/OpenPage.h"

#include <algorithm>

namespace Kas::Standin {

std::string_view OpenPage::GetText(std::string_view table, std::string_view row) const {
  auto* found = session_.Script.FindRow(table, row);
  return found ? session_.In(found->Text) : "";
}

void OpenPage::Welcome(Key::Name mark, int beads) {
  auto& kept = session_.Kept;
  if (kept.Get(mark)) return;
  kept.Set(mark, 1);
  kept.Set(Key::Beads, std::max(kept.Get(Key::Beads), beads));
}

/// Many evenings pay more than the plate holds in full size.
void OpenPage::DrawPurse(int coins, Canvas& canvas, Pictures& pictures) const {
  constexpr Rgb cotton{0xF6, 0xEE, 0xDD};
  constexpr float widest = 76, size = 40;
  constexpr int order = Stage::LayerOrder + 10;
  float top = session_.Stage.GetTop();
  auto number = ToUtf16(std::to_string(coins));
  canvas.Draw(pictures.Get("games/beads"), {96, top, 0, 0}, 1, order);
  canvas.SetBox(Canvas::Games, 1, order + 10);
  canvas.Write(number, 188, 50 + top, size * std::min(widest / GetWidth(number, size, Weight::Bold), 1.f), Weight::Bold,
               cotton, 1, Canvas::Games);
}

}  // namespace Kas::Standin
