#pragma once

#include "screens/galleries/Ka2ListGallery.h"

namespace Kas {

/// Title 2's gallery of movies.
class Ka2MovieGalleryView : public Ka2PlayedGallery {
 public:
  SETTING(bool, LogEnabled, false);

 private:
  Ka2GalleryMode GetMode(const Game::UpdateFrame& frame) override { return Ka2GalleryMode(frame.Ka2MovieGallery.Mode); }
  const Items& GetItems(const Game::UpdateFrame& frame) override { return frame.Ka2MovieGallery.Items; }
  void SendSelection(int select) override;
};

}  // namespace Kas
