#include "protocol/game/Galleries.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(ExtraModeInitialState);
REGISTER_MESSAGE(ExtraModeInitialState::Item);
REGISTER_MESSAGE(UpdateExtraModeItem);
REGISTER_MESSAGE(ShinmitsuEventGallery);
REGISTER_MESSAGE(FriendshipGalleryRequest);
REGISTER_MESSAGE(SuperArtGalleryRequest);
REGISTER_MESSAGE(PayMedalRequest);
REGISTER_MESSAGE(MedalRequest);
REGISTER_MESSAGE(Ka1EventGalleryRequest);
REGISTER_MESSAGE(Ka1MovieGalleryRequest);

}  // namespace Kas::Game
