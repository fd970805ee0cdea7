#pragma once

#include "input/TouchAreaHandler.h"
#include "screens/galleries/Ka2ListGallery.h"

namespace Kas {

/// Title 2's evenings, to be lived through again.
class Ka2EventGalleryView : public Ka2PlayedGallery {
 public:
  FIELD(Ref<Kas::TouchAreaHandler>, TouchAreaHandler);  // over the evening that is played
  SETTING(bool, LogEnabled, false);

 private:
  Ka2GalleryMode GetMode(const Game::UpdateFrame& frame) override { return Ka2GalleryMode(frame.Ka2EventGallery.Mode); }
  const Items& GetItems(const Game::UpdateFrame& frame) override { return frame.Ka2EventGallery.Items; }
  void TellSelection(int select) override;
  void SetActiveAll(bool isActive) override;
  void Process(Ka2GalleryMode mode, const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
