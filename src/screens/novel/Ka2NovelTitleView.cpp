#include "screens/novel/Ka2NovelTitleView.h"

#include "core/Requests.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(Ka2NovelTitleView);

void Ka2NovelTitleView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  bool isSelecting = mode == Mode::ENovelTitleStateSelect;
  Buttons->GetObject().SetActive(isSelecting);
  isSelecting ? ShowBackButton() : HideBackButton();
  if (!isSelecting) return Buttons->Clear();  // ignores a second tap, which came too late
  Continue->Interactable = frame.Ka2Savedata.Ka2BookmarkData.NovelContinue;
  auto first = Continue->Interactable ? Continue : Buttons->GetObject().GetInChildren<Button>();
  EventSystem::OfferFocus(first->GetObject());
}

void Ka2NovelTitleView::BeforeProcess(const Game::UpdateFrame&) {
  gameViewState_.Active = mode_ >= Mode::ENovelTitleStateFrameInInit && mode_ <= Mode::ENovelTitleStateCharacterCheck;
}

void Ka2NovelTitleView::Process(Mode mode, const Game::UpdateFrame& frame) {
  constexpr int continueReading = 2;
  int select = mode == Mode::ENovelTitleStateSelect ? Buttons->Getvalue(true) : 0;
  if (select == continueReading && !frame.Ka2Savedata.Ka2BookmarkData.NovelContinue) select = 0;
  WriteMessage(GameKa2::Ka2UpdateNovelTitleRequest{.Select = select});
}

}  // namespace Kas
