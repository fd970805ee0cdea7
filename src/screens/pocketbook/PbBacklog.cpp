#include "screens/pocketbook/PbBacklog.h"

#include "protocol/Handlers.h"
#include "protocol/game/PocketbookLists.h"
#include "screens/pocketbook/PocketbookView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(PbBacklog);

static const bool onList = Handlers::On<Game::BacklogInfoList>(
    [](auto& list) { GameViews::Get<PocketbookView>().Backlog->Log->SetLines(list.BacklogList); });

BackButtonHandler::Predicate PbBacklog::GetCanClickBackButton() {
  return [this](const Game::UpdateFrame& frame) { return Ka1State::IsPageSettled(frame) && !Opening->IsPlaying(); };
}

void PbBacklog::OnBackClick() {
  if (pause_.TryTap() && !Opening->IsPlaying()) BookPage::OnBackClick();
}

}  // namespace Kas
