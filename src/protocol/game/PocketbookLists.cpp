#include "protocol/game/PocketbookLists.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(KotodamaInfoList);
REGISTER_MESSAGE(KotodamaInfoList::KotodamaInfo);
REGISTER_MESSAGE(KotodamaDetail);
REGISTER_MESSAGE(KotodamaViewRequest);
REGISTER_MESSAGE(PbKotodamaList);
REGISTER_MESSAGE(PbKotodamaList::PbKotodama);
REGISTER_MESSAGE(PresentInfoList);
REGISTER_MESSAGE(PresentInfoList::PresentInfo);
REGISTER_MESSAGE(PresentDetail);
REGISTER_MESSAGE(PresentViewRequest);
REGISTER_MESSAGE(ReportInfoList);
REGISTER_MESSAGE(ReportInfoList::ReportInfo);
REGISTER_MESSAGE(ReportChangeInfo);
REGISTER_MESSAGE(ReportViewRequest);
REGISTER_MESSAGE(MapInfo);
REGISTER_MESSAGE(UpdateMapRequest);
REGISTER_MESSAGE(MapRequest);
REGISTER_MESSAGE(BacklogInfoList);
REGISTER_MESSAGE(BacklogInfoList::BacklogInfo);
REGISTER_MESSAGE(BacklogInfoList::Font);

}  // namespace Kas::Game
