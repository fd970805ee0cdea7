#pragma once

#include <algorithm>

#include "core/GameSetting.h"
#include "screens/galleries/PeopleGallery.h"

namespace Kas {

/// Title 2's people. The last page is filled with those before.
class Ka2CharacterGalleryView : public PeopleGallery {
 public:
  SETTING(bool, ForceActive, false);  // opens it from the debug menu, until the player leaves it

 private:
  bool IsWanted(const Game::UpdateFrame& frame) const override;
  bool HasMet(const Game::UpdateFrame& frame, int chapter) const override;
  void TellExit() override;
  int GetLastPage(int total, int size) const override { return std::max(total - size, 0); }
  bool BeginsAtLast() const override { return true; }
  bool HasBroadLetters() const override { return GameSetting::Lang != Master::LangType::En; }
};

}  // namespace Kas
