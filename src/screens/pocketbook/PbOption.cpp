#include "screens/pocketbook/PbOption.h"

#include "screens/pocketbook/PocketbookView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(PbOption);

BackButtonHandler::Predicate PbOption::GetCanClickBackButton() {
  return [](const Game::UpdateFrame& frame) {
    return frame.Ka1Option.Mode == Game::Ka1Option::Mode::ModeOptionMain || Ka1State::IsPageSettled(frame);
  };
}

/// The tiles are the system page's, and as locked as there.
void PbOption::UpdateView(const Game::UpdateFrame& frame) {
  SaveButton->Interactable = LoadButton->Interactable = PbSystem::CanSave(frame);
  BookPage::UpdateView(frame);
}

/// Goes back to that page first.
void PbOption::OnTileClick(Object& tile) {
  GameViews::Get<PocketbookView>().System->ChooseNext(tile.Name);
  OnBackClick();
}

}  // namespace Kas
