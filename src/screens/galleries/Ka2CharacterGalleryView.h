#pragma once

#include "screens/galleries/PeopleGallery.h"

namespace Kas {

/// Title 2's people.
class Ka2CharacterGalleryView : public PeopleGallery {
 public:
  SETTING(bool, ForceActive, false);  // opens it from the debug menu, until the player leaves it

 private:
  bool IsWanted(const Game::UpdateFrame& frame) const override;
  bool HasMet(const Game::UpdateFrame& frame, int chapter) const override;
  void TellExit() override;
};

}  // namespace Kas
