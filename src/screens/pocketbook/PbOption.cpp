#include "screens/pocketbook/PbOption.h"

namespace Kas {

REGISTER(PbOption);

BackButtonHandler::Predicate PbOption::GetCanClickBackButton() {
  return [](const Game::UpdateFrame& frame) {
    return frame.Ka1Option.Mode == Game::Ka1Option::Mode::ModeOptionMain || Ka1State::IsPageSettled(frame);
  };
}

}  // namespace Kas
