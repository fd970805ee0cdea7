#include "screens/menus/SqOptionMenu.h"

#include "engine/ui/EventSystem.h"
#include "engine/ui/Slider.h"

namespace Kas {

REGISTER(SqOptionMenu);

void SqOptionMenu::Enabled() {
  constexpr double openingSeconds = 1;
  pause_.Begin(openingSeconds);
  EventSystem::OfferFocus(GetObject().GetInChildren<Slider>()->GetObject());
}

BackButtonHandler::Predicate SqOptionMenu::GetCanClickBackButton() {
  return [](const Game::UpdateFrame& frame) { return frame.Ka1Option.Mode == Game::Ka1Option::Mode::ModeOptionMain; };
}

void SqOptionMenu::OnBackClick() {
  if (!pause_.TryTap()) return;
  SendBack();
  Playable->Play("Close");
}

void SqOptionMenu::OnAnimationEndOfClose() { GetObject().SetActive(false); }

}  // namespace Kas
