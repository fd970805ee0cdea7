#include "screens/galleries/Ka2ArtworkGalleryView.h"

#include <fmt/format.h>

#include "core/Requests.h"

namespace Kas {

REGISTER(Ka2ArtworkGalleryView);

void Ka2ArtworkGalleryView::SendSelection(int select) {
  WriteMessage(GameKa2::Ka2UpdateArtworkGalleryRequest{.Select = select});
}

void Ka2ArtworkGalleryView::BeginViewing() {
  Picture->Open(gameViewState_);
  Picture->ShowBundle(fmt::format("ka2/data/jp/cg/artwork/art_chip_002_{:03}", Menu->SelectId));
}

}  // namespace Kas
