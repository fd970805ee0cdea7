#include "screens/galleries/Ka2CharacterGalleryView.h"

#include "core/Requests.h"

namespace Kas {

REGISTER(Ka2CharacterGalleryView);

bool Ka2CharacterGalleryView::IsWanted(const Game::UpdateFrame& frame) const {
  return frame.Ka2CharacterGallery.Active || ForceActive;
}

/// The core has a bit for each part of a chapter. The last one here tells that the story has been played to its end.
bool Ka2CharacterGalleryView::HasMet(const Game::UpdateFrame& frame, int chapter) const {
  constexpr int bits[] = {3, 6, 9, 12, 15, 18, 24};
  return chapter >= 0 && size_t(chapter) < std::size(bits) &&
         frame.Ka2SystemData.Game.ChapterSelectFlag >> bits[chapter] & 1;
}

void Ka2CharacterGalleryView::TellExit() {
  ForceActive = false;
  WriteMessage(GameKa2::Ka2UpdateCharacterGalleryRequest{.Exit = true});
}

}  // namespace Kas
