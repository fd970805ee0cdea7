#pragma once

#include <algorithm>

#include "core/GameSetting.h"
#include "screens/galleries/PeopleGallery.h"

namespace Kas {

/// Title 2's gallery of people. If the player turns back from the first page to the last one, that page is filled up
/// with people from the page before it.
class Ka2CharacterGalleryView : public PeopleGallery {
 public:
  SETTING(bool, ForceActive, false);  // set by the debug menu to open the gallery; reset when the player leaves it

 private:
  bool IsOpenInCore(const Game::UpdateFrame& frame) const override;
  bool HasMet(const Game::UpdateFrame& frame, int chapter) const override;
  void SendExit() override;
  int GetLastPageStart(int total, int size) const override { return std::max(total - size, 0); }
  bool SelectsLastPerson() const override { return true; }
  bool HasFullWidthText() const override { return GameSetting::Lang != Master::LangType::En; }
};

}  // namespace Kas
