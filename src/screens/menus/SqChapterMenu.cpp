#include "screens/menus/SqChapterMenu.h"

#include "save/SaveData.h"

namespace Kas {

REGISTER(SqChapterMenu);

void SqChapterMenu::Enabled() {
  for (auto& row : ListItem) row->Text->Text = Game::GetChapterTitle(row->Id);
  SequenceMenu::Enabled();
}

void SqChapterMenu::SelectFirstListButton() {
  if (ListItem.empty()) return;
  Choose(ListItem.front());
  SendSelectQuietly(selectId_);
}

bool SqChapterMenu::IsWaiting(const Game::UpdateFrame& frame) const {
  return frame.Ka1ChapterSelect.Mode == Game::Ka1ChapterSelect::Mode::ModeChapterSelectMain;
}

bool SqChapterMenu::IsLeaving(const Game::UpdateFrame& frame) const { return frame.KaFade.Sync == 1; }

}  // namespace Kas
