#pragma once

#include "input/TouchAreaHandler.h"
#include "screens/galleries/Ka2ListGallery.h"

namespace Kas {

/// Title 2's gallery of evenings, which can be played again.
class Ka2EventGalleryView : public Ka2PlayedGallery {
 public:
  FIELD(Ref<Kas::TouchAreaHandler>, TouchAreaHandler);  // takes touches while an evening is played
  SETTING(bool, LogEnabled, false);

 private:
  Ka2GalleryMode GetMode(const Game::UpdateFrame& frame) override { return Ka2GalleryMode(frame.Ka2EventGallery.Mode); }
  const Items& GetItems(const Game::UpdateFrame& frame) override { return frame.Ka2EventGallery.Items; }
  void SendSelection(int select) override;
  void SetActiveAll(bool isActive) override;
  void Process(Ka2GalleryMode mode, const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
