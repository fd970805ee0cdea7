#include "screens/ka1/PocketbookView.h"

#include "screens/ka1/MessageView.h"

namespace Kas {

REGISTER(PocketbookView);

bool PocketbookView::HavePocketBook(const Game::UpdateFrame& frame) {
  constexpr int openable = 0x10;
  auto& flags = frame.ScriptData.FlgData;
  return !flags.empty() && (flags[0] & openable);
}

void PocketbookView::UpdateView(const Game::UpdateFrame& frame) {
  gameViewState_.Active = frame.IsGameMain || frame.Lotterbox.Mode != 0;
  if (!gameViewState_.Active) return;
  bool mayOpen = frame.ScriptCtr.MenuState == 0 && frame.PbState.CanOpenPb;
  int reasoning = int(frame.ClimaxInfer.Mode);
  bool isReasoning = reasoning == 300 || reasoning == 304;
  gameViewState_.AppBrowserState.ShowMenuButton =
      mayOpen && (isReasoning || (HavePocketBook(frame) && !MessageView::IsPlayScriptFlash(frame)));
}

}  // namespace Kas
