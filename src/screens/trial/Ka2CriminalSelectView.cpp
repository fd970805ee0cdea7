#include "screens/trial/Ka2CriminalSelectView.h"

namespace Kas {

REGISTER(Ka2CriminalSelectView);

void Ka2CriminalSelectView::BeforeProcess(const Game::UpdateFrame&) {
  auto trial = Trial(mode_);
  gameViewState_.Active = trial >= Trial::ModeCriminalSelectIn && trial <= Trial::ModeCriminalSelectOk;
  bool isChoosing = trial == Trial::ModeCriminalSelectGame;
  isChoosing ? ViewContents->Show() : ViewContents->Hide();
  if (isChoosing) HandleInput();
}

}  // namespace Kas
