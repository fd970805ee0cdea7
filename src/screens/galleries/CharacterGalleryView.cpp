#include "screens/galleries/CharacterGalleryView.h"

#include "core/AppUtil.h"
#include "core/Requests.h"

namespace Kas {

REGISTER(CharacterGalleryView);

bool CharacterGalleryView::IsOpenInCore(const Game::UpdateFrame& frame) const {
  return frame.UpdateSequence.Mode == int(Game::SequenceMenuInfo::SequenceMode::CharacterGallery);
}
bool CharacterGalleryView::HasMet(const Game::UpdateFrame& frame, int chapter) const {
  return AppUtil::IsChapterClear(frame, chapter);
}
void CharacterGalleryView::SendExit() { WriteMessage(Game::SequenceViewRequest{.Select = true}); }

}  // namespace Kas
