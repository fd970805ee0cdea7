#include "screens/pocketbook/Ka2PbBacklog.h"

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "protocol/Handlers.h"
#include "protocol/game_ka2/PocketbookLists.h"
#include "screens/pocketbook/Ka2PocketbookView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(Ka2PbBacklog);

static const bool onList = Handlers::On<GameKa2::Ka2BacklogInfoList>(
    [](auto& list) { GameViews::Get<Ka2PocketbookView>().Backlog->Log->SetLines(list.BacklogList); });

BackButtonHandler::Predicate Ka2PbBacklog::GetCanClickBackButton() {
  return [](const Game::UpdateFrame& frame) {
    constexpr int page = int(GameKa2::Ka2PocketBook::Mode::EPocketBookMenuBacklog);
    constexpr int mainState = int(GameKa2::Ka2PbBacklog::Mode::EPbBacklogStateMain);
    return AppUtil::GetWord(frame.Ka2PocketBook.PbMenuState, page) == mainState;
  };
}

void Ka2PbBacklog::OnBackClick() {
  if (!pause_.TryTap()) return;
  CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuBack);
  Run(Close());
}

Task Ka2PbBacklog::Close() {
  co_await Until([this] { return !Opening->IsPlaying(); });
  GetObject().SetActive(false);
}

}  // namespace Kas
