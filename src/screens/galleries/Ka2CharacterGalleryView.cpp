#include "screens/galleries/Ka2CharacterGalleryView.h"

#include "core/Requests.h"

namespace Kas {

REGISTER(Ka2CharacterGalleryView);

bool Ka2CharacterGalleryView::IsOpenInCore(const Game::UpdateFrame& frame) const {
  return frame.Ka2CharacterGallery.Active || ForceActive;
}

/// A person counts as met once the chapter after theirs is open. The core has three bits for each chapter, of which the
/// first one opens it. The last bit in this list is set when the story has been played to its end.
bool Ka2CharacterGalleryView::HasMet(const Game::UpdateFrame& frame, int chapter) const {
  constexpr int bits[] = {3, 6, 9, 12, 15, 18, 24};
  return chapter >= 0 && size_t(chapter) < std::size(bits) &&
         frame.Ka2SystemData.Game.ChapterSelectFlag >> bits[chapter] & 1;
}

void Ka2CharacterGalleryView::SendExit() {
  ForceActive = false;
  WriteMessage(GameKa2::Ka2UpdateCharacterGalleryRequest{.Exit = true});
}

}  // namespace Kas
