#include "screens/galleries/Ka2MovieGalleryView.h"

#include "core/Requests.h"

namespace Kas {

REGISTER(Ka2MovieGalleryView);

void Ka2MovieGalleryView::SendSelection(int select) {
  WriteMessage(GameKa2::Ka2UpdateMovieGalleryRequest{.Select = select});
}

}  // namespace Kas
