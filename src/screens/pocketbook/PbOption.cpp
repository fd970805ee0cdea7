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

/// The tiles do the same as the system page's buttons, and are locked whenever those are.
void PbOption::UpdateView(const Game::UpdateFrame& frame) {
  SaveButton->Interactable = LoadButton->Interactable = PbSystem::CanSave(frame);
  BookPage::UpdateView(frame);
}

/// Goes back to the system page, which then opens what the tile stands for.
void PbOption::OnTileClick(Object& tile) {
  GameViews::Get<PocketbookView>().System->PressAfterReturn(tile.Name);
  OnBackClick();
}

}  // namespace Kas
