#pragma once

#include "screens/galleries/FullPicture.h"
#include "screens/galleries/Ka2ListGallery.h"

namespace Kas {

/// Title 2's gallery of sketches, which are shown full-screen.
class Ka2ArtworkGalleryView : public Ka2ListGallery {
 public:
  FIELD(Ref<FullPicture>, Picture);
  SETTING(bool, LogEnabled, false);

 private:
  Ka2GalleryMode GetMode(const Game::UpdateFrame& frame) override {
    return Ka2GalleryMode(frame.Ka2ArtworkGallery.Mode);
  }
  const Items& GetItems(const Game::UpdateFrame& frame) override { return frame.Ka2ArtworkGallery.Items; }
  void SendSelection(int select) override;
  void BeginViewing() override;
  void EndViewing() override { Picture->Close(); }
};

}  // namespace Kas
