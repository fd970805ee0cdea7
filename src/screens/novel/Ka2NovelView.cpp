#include "screens/novel/Ka2NovelView.h"

#include "content/ResourceCache.h"

namespace Kas {

REGISTER(Ka2NovelView);

using enum Game::KaCtrl;

void Ka2NovelView::EnterMode(int mode, const Game::UpdateFrame&) {
  HangMenuButton();
  bool hasEnded = mode == Ended || mode == Leaving;
  if (End) End->SetActive(hasEnded);
  if (mode == Reading) ViewContents->Show();
  if (!hasEnded) return HideBackButton();
  ViewContents->Hide();
  gameViewState_.AppBrowserState.ShowBackButton = [] { CoreFrame::PushKeyControl(CtrlMessNext); };
}

void Ka2NovelView::ExitMode(int mode, const Game::UpdateFrame&) {
  if (mode != Reading) return;
  HideMenuButton();
  ViewContents->Hide();
}

void Ka2NovelView::Process(int mode, const Game::UpdateFrame& frame) {
  constexpr int framesPerPage = 3;
  if (mode != Reading) return;
  ShowButtons(frame);
  bool isAutomatic = AutoSkip && ++state_ % framesPerPage == 0;
  if (Screen->IsTaped || isAutomatic) CoreFrame::PushKeyControl(CtrlMessNext);
  else if (Screen->IsLongTapping()) CoreFrame::PushKeyControl(CtrlMessSkip);
  else if (Screen->TouchArea->IsFlickedLeft()) OnRightButtonClick();
  else if (Screen->TouchArea->IsFlickedRight()) OnLeftButtonClick();
  if (!Screen->IsPushing()) Screen->TouchArea->ClearFlickInfo();
  ReleasePictures(frame.Ka2Novel.CurrentPage);
}

void Ka2NovelView::ShowButtons(const Game::UpdateFrame& frame) {
  auto& novel = frame.Ka2Novel;
  novel.CanOpenLog ? ViewContents->Show() : ViewContents->Hide();
  if (novel.CanOpenLog || novel.CanInput) ShowMenuButton();
  else if (!novel.IsFirstPage) HideMenuButton();
}

/// Releases the pictures of earlier pages, on every tenth page.
void Ka2NovelView::ReleasePictures(int page) {
  if (page < 10 || page % 10 != 0 || std::exchange(lastGcPage_, page) == page) return;
  ResourceCache::ReleaseAll();
}

void Ka2NovelView::OnLeftButtonClick() { CoreFrame::PushKeyControl(CtrlMenuLeft); }
void Ka2NovelView::OnRightButtonClick() { CoreFrame::PushKeyControl(CtrlMenuRight); }

}  // namespace Kas
