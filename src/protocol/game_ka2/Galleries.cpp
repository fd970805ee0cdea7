#include "protocol/game_ka2/Galleries.h"

#include "protocol/Table.h"

namespace Kas::GameKa2 {

REGISTER_MESSAGE(Ka2GalleryItem);
REGISTER_MESSAGE(Ka2ArtworkGallery);
REGISTER_MESSAGE(Ka2EventGallery);
REGISTER_MESSAGE(Ka2MovieGallery);
REGISTER_MESSAGE(Ka2SoundGallery);
REGISTER_MESSAGE(Ka2CharacterGallery);
REGISTER_MESSAGE(Ka2FriendshipGallery);
REGISTER_MESSAGE(Ka2UltimateGallery);
REGISTER_MESSAGE(Ka2UpdateArtworkGalleryRequest);
REGISTER_MESSAGE(Ka2UpdateEventGalleryRequest);
REGISTER_MESSAGE(Ka2UpdateMovieGalleryRequest);
REGISTER_MESSAGE(Ka2UpdateSoundGalleryRequest);
REGISTER_MESSAGE(Ka2UpdateCharacterGalleryRequest);
REGISTER_MESSAGE(Ka2UpdateFriendshipGalleryRequest);
REGISTER_MESSAGE(Ka2FriendshipGalleryRequest);
REGISTER_MESSAGE(Ka2UpdateUltimateGalleryRequest);
REGISTER_MESSAGE(Ka2SuperArtGalleryRequest);

}  // namespace Kas::GameKa2
