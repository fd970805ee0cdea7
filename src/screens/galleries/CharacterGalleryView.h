#pragma once

#include "core/GameSetting.h"
#include "screens/galleries/PeopleGallery.h"

namespace Kas {

/// Title 1's gallery of people.
class CharacterGalleryView : public PeopleGallery {
 private:
  bool IsOpenInCore(const Game::UpdateFrame& frame) const override;
  bool HasMet(const Game::UpdateFrame& frame, int chapter) const override;
  void SendExit() override;
  int GetLastPageStart(int total, int size) const override { return size * ((total - 1) / size); }
  bool SelectsLastPerson() const override { return false; }
  bool HasFullWidthText() const override { return GameSetting::Lang == Master::LangType::Ja; }
};

}  // namespace Kas
