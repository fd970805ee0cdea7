#include "screens/novel/Ka2NovelMenuView.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(Ka2NovelMenuView);

void Ka2NovelMenuView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  Shiori->SetActive(mode == Mode::ENovelMenuStateShiori);
  switch (mode) {
    case Mode::ENovelMenuStateLoading:
      gameViewState_.AppBrowserState.ShowCurtain = true;
      break;
    case Mode::ENovelMenuStateFrameIn:
    case Mode::ENovelMenuStateShioriToMain:
      Open(frame);
      break;
    case Mode::ENovelMenuStateMain:
      ShowBackButton();
      EventSystem::BeginAt((ShioriButton->Interactable ? ShioriButton : LoadButton)->GetObject());
      break;
    case Mode::ENovelMenuStateShiori:
      ShowBackButton();
      EventSystem::LeadTo(Shiori->GetBelow<Button>()->GetObject());
      break;
    case Mode::ENovelMenuStateMainToShiori:
    case Mode::ENovelMenuStateMainToChara:
    case Mode::ENovelMenuStateFrameOut:
      ViewContents->Hide();
      break;
    case Mode::ENovelMenuStateLoadWindow:
    case Mode::ENovelMenuStateEndWindow:
      Forget();
      break;
    default:
      break;
  }
}

void Ka2NovelMenuView::ExitMode(Mode mode, const Game::UpdateFrame& frame) {
  if (mode == Mode::ENovelMenuStateMain || mode == Mode::ENovelMenuStateShiori) HideBackButton();
  if (mode == Mode::ENovelMenuStateChara) Open(frame);
}

void Ka2NovelMenuView::Open(const Game::UpdateFrame& frame) {
  Forget();
  ShioriButton->Interactable = frame.Ka2Savedata.Ka2BookmarkData.NovelContinue;
  ViewContents->Show();
}

void Ka2NovelMenuView::Process(Mode mode, const Game::UpdateFrame&) {
  int select = mode == Mode::ENovelMenuStateMain ? Buttons->Getvalue(true) : 0;
  if (select != 0) Mark(select);
  WriteMessage(GameKa2::Ka2UpdateNovelMenuRequest{.Select = select});
}

void Ka2NovelMenuView::Forget() {
  Mark(0);
  Buttons->Clear();
}
void Ka2NovelMenuView::Mark(int number) {
  for (size_t i = 0; i < Marks.size(); ++i) Marks[i]->SetActive(int(i) + 1 == number);
}

void Ka2NovelMenuView::OnShioriOkClick() { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter); }

}  // namespace Kas
