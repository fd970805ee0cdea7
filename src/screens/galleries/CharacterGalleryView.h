#pragma once

#include "screens/galleries/PeopleGallery.h"

namespace Kas {

/// Title 1's people.
class CharacterGalleryView : public PeopleGallery {
 private:
  bool IsWanted(const Game::UpdateFrame& frame) const override;
  bool HasMet(const Game::UpdateFrame& frame, int chapter) const override;
  void TellExit() override;
};

}  // namespace Kas
