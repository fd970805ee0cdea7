#pragma once

#include "core/GameSetting.h"
#include "screens/galleries/PeopleGallery.h"

namespace Kas {

/// Title 1's people.
class CharacterGalleryView : public PeopleGallery {
 private:
  bool IsWanted(const Game::UpdateFrame& frame) const override;
  bool HasMet(const Game::UpdateFrame& frame, int chapter) const override;
  void TellExit() override;
  int GetLastPage(int total, int size) const override { return size * ((total - 1) / size); }
  bool BeginsAtLast() const override { return false; }
  bool HasBroadLetters() const override { return GameSetting::Lang == Master::LangType::Ja; }
};

}  // namespace Kas
