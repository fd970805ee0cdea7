#include "protocol/master/Master.h"

#include "protocol/Table.h"

namespace Kas {

REGISTER_MESSAGE(Master::I18nMessage);
REGISTER_MESSAGE(Master::SceneSummary);
REGISTER_MESSAGE(Master::ChapterDesc);
REGISTER_MESSAGE(Master::SceneDesc);
REGISTER_MESSAGE(Master::DebugMenuInfo);
REGISTER_MESSAGE(Master::FastTravelDesc);
REGISTER_MESSAGE(Master::CharacterGallery);
REGISTER_MESSAGE(Master::CharacterGalleryVoiceMessage);
REGISTER_MESSAGE(Master::Character);
REGISTER_MESSAGE(Master::ShinmitsuGallery);
REGISTER_MESSAGE(Master::SuperArtGallery);
REGISTER_MESSAGE(Master::SuperArtGalleryMessage);

}  // namespace Kas
