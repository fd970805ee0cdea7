#include "screens/novel/Ka2NovelTitleView.h"

#include "core/Requests.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(Ka2NovelTitleView);

void Ka2NovelTitleView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  bool isSelecting = mode == Mode::ENovelTitleStateSelect;
  Buttons->GetObject().SetActive(isSelecting);
  isSelecting ? ShowBackButton() : HideBackButton();
  if (!isSelecting) return Buttons->Clear();  // a second tap came too late
  Continue->Interactable = frame.Ka2Savedata.Ka2BookmarkData.NovelContinue;
  auto first = Continue->Interactable ? Continue : Buttons->GetObject().GetBelow<Button>();
  EventSystem::BeginAt(first->GetObject());
}

void Ka2NovelTitleView::BeforeProcess(const Game::UpdateFrame&) {
  gameViewState_.Active = mode_ >= Mode::ENovelTitleStateFrameInInit && mode_ <= Mode::ENovelTitleStateCharacterCheck;
}

void Ka2NovelTitleView::Process(Mode mode, const Game::UpdateFrame& frame) {
  constexpr int continues = 2;
  int select = mode == Mode::ENovelTitleStateSelect ? Buttons->Getvalue(true) : 0;
  if (select == continues && !frame.Ka2Savedata.Ka2BookmarkData.NovelContinue) select = 0;
  WriteMessage(GameKa2::Ka2UpdateNovelTitleRequest{.Select = select});
}

}  // namespace Kas
