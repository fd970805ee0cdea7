#include "screens/novel/Ka2NovelMenuView.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(Ka2NovelMenuView);

void Ka2NovelMenuView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  using enum Mode;
  gameViewState_.AppBrowserState.ShowCurtain = true;
  HideMenuButton();  // the book behind it may have one
  bool hasRows = (mode >= ENovelMenuStateFrameIn && mode <= ENovelMenuStateMain) ||
                 (mode >= ENovelMenuStateShioriToMain && mode <= ENovelMenuStateEndWindow);
  bool hasWindow = mode == ENovelMenuStateLoadWindow || mode == ENovelMenuStateEndWindow;
  if (hasWindow || (hasRows && !ViewContents->IsShow)) ClearSelection();
  hasRows ? ViewContents->Show() : ViewContents->Hide();
  ShioriButton->Interactable = frame.Ka2Savedata.Ka2BookmarkData.NovelContinue;

  bool isChoosing = mode == ENovelMenuStateMain, isBookmark = mode == ENovelMenuStateShiori;
  Shiori->SetActive(isBookmark);
  isChoosing || isBookmark ? ShowBackButton() : HideBackButton();
  if (isChoosing) EventSystem::OfferFocus((ShioriButton->Interactable ? ShioriButton : LoadButton)->GetObject());
  if (isBookmark) EventSystem::MoveFocus(Shiori->GetInChildren<Button>()->GetObject());
}

void Ka2NovelMenuView::Process(Mode mode, const Game::UpdateFrame&) {
  int select = mode == Mode::ENovelMenuStateMain ? Buttons->Getvalue(true) : 0;
  if (select != 0) Mark(select);
  WriteMessage(GameKa2::Ka2UpdateNovelMenuRequest{.Select = select});
}

void Ka2NovelMenuView::ClearSelection() {
  Mark(0);
  Buttons->Clear();
}
void Ka2NovelMenuView::Mark(int number) {
  for (size_t i = 0; i < Marks.size(); ++i) Marks[i]->SetActive(int(i) + 1 == number);
}

void Ka2NovelMenuView::OnShioriOkClick() { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter); }

}  // namespace Kas
