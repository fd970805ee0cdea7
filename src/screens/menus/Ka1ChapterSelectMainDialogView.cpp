#include "screens/menus/Ka1ChapterSelectMainDialogView.h"

#include "core/Util.h"
#include "engine/ui/EventSystem.h"
#include "save/SaveData.h"

namespace Kas {

REGISTER(SqDiffChapterMenu);
REGISTER(Ka1ChapterSelectMainDialogView);

void SqDiffChapterMenu::Open(int chapter, int closedParts) {
  constexpr int prologue = 0, epilogue = 7;  // these have only a beginning
  bool hasParts = chapter != prologue && chapter != epilogue;
  for (size_t i = 1; i < ListItem.size(); ++i) {
    bool isClosed = closedParts >> i & 1;
    ListItem[i]->GetObject().SetActive(!isClosed);  // hidden, as a locked row would look like something missed
    ListItem[i]->Interactable = hasParts && !isClosed;
  }
  Chapter->Text = Game::GetChapterTitle(chapter);
  SequenceDialog::Open();
  if (!ListItem.empty()) EventSystem::OfferFocus(ListItem.front()->GetObject());
}

void SqDiffChapterMenu::OnClickListButton(Object& row) {
  SequencePanel::SendEnter(Util::GetId(row));
  GetObject().SetActive(false);
}

void Ka1ChapterSelectMainDialogView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  mode == Mode::ModeChapterSelectMainMain ? ShowBackButton() : HideBackButton();
  auto& menu = frame.Ka1ChapterMenuMain;
  if (mode == Mode::ModeChapterSelectMainIn) Dialog->Open(menu.Chapter, menu.ClosedParts);
  if (mode == Mode::ModeChapterSelectMainOut) Dialog->Close();
}

}  // namespace Kas
