#include "screens/ka1/PocketbookView.h"

#include "core/AppUtil.h"
#include "save/SaveDataManager.h"
#include "screens/ka1/MessageView.h"

namespace Kas {

REGISTER(PocketbookView);

bool PocketbookView::HavePocketBook(const Game::UpdateFrame& frame) {
  return AppUtil::GetWord(frame.ScriptData.FlgData, Game::SCDATA_FLG_POCKET_BOOK) & Game::SCDATA_FLG_PB_OPEN;
}

void PocketbookView::UpdateView(const Game::UpdateFrame& frame) {
  gameViewState_.Active = frame.IsGameMain || frame.Lotterbox.Mode != 0;
  if (!gameViewState_.Active) return;
  bool mayOpen = frame.ScriptCtr.MenuState == 0 && frame.PbState.CanOpenPb;
  int reasoning = int(frame.ClimaxInfer.Mode);
  bool isReasoning = reasoning == 300 || reasoning == 304;
  gameViewState_.AppBrowserState.ShowMenuButton =
      mayOpen && (isReasoning || (HavePocketBook(frame) && !MessageView::IsPlayScriptFlash(frame)));

  constexpr int topPage = 0;
  int page = frame.PbState.Current;
  if (std::exchange(dispState_, page) != page && page == topPage) SaveDataManager::Instance->CommitAutoSaveData();
}

}  // namespace Kas
