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

}  // namespace Kas::Standin
