#include "protocol/master/Master.h"

#include "protocol/Table.h"

namespace Kas::Master {

REGISTER_MESSAGE(I18nMessage);
REGISTER_MESSAGE(SceneSummary);
REGISTER_MESSAGE(ChapterDesc);
REGISTER_MESSAGE(SceneDesc);
REGISTER_MESSAGE(DebugMenuInfo);
REGISTER_MESSAGE(FastTravelDesc);
REGISTER_MESSAGE(CharacterGallery);
REGISTER_MESSAGE(CharacterGalleryVoiceMessage);
REGISTER_MESSAGE(Character);
REGISTER_MESSAGE(ShinmitsuGallery);
REGISTER_MESSAGE(SuperArtGallery);
REGISTER_MESSAGE(SuperArtGalleryMessage);

}  // namespace Kas::Master
