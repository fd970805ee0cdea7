#include "screens/pocketbook/PocketbookView.h"

#include "save/SaveDataManager.h"
#include "ui/FrameState.h"

namespace Kas {

REGISTER(PocketbookView);

void PocketbookView::BeforeProcess(const Game::UpdateFrame& frame) {
  gameViewState_.Active = frame.IsGameMain || Ka1State::IsPrizeMachineOpen(frame);
}

void PocketbookView::Process(int, const Game::UpdateFrame& frame) {
  bool mayOpen = frame.ScriptCtr.MenuState == 0 && frame.PbState.CanOpenPb;
  int reasoning = int(frame.ClimaxInfer.Mode);
  bool isReasoning = reasoning == 300 || reasoning == 304;
  gameViewState_.AppBrowserState.ShowMenuButton =
      mayOpen && (isReasoning || (Ka1State::HasPocketbook(frame) && !Ka1State::IsPlayingScriptFlash(frame)));

  constexpr int topPage = 0;
  int page = frame.PbState.Current;
  if (std::exchange(dispState_, page) != page && page == topPage) SaveDataManager::Instance->CommitAutoSaveData();
}

}  // namespace Kas
