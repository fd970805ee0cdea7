#include "protocol/game/Adventure.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(Ka1HsSystemGuideFra);
REGISTER_MESSAGE(HelpInfo);
REGISTER_MESSAGE(HelpRequest);
REGISTER_MESSAGE(HideWindowRequest);
REGISTER_MESSAGE(MessageAutoRequest);
REGISTER_MESSAGE(UpdateMessageRequest);
REGISTER_MESSAGE(SuperObservationInfoList);
REGISTER_MESSAGE(SuperObservationInfoList::SuperObservationInfo);
REGISTER_MESSAGE(SuperObservationRequest);
REGISTER_MESSAGE(SelectedModelRequest);
REGISTER_MESSAGE(Skill);
REGISTER_MESSAGE(UpdateBriefingRequest);
REGISTER_MESSAGE(ResultInfo);
REGISTER_MESSAGE(Lotterbox);
REGISTER_MESSAGE(PlayScriptRequest);
REGISTER_MESSAGE(SelectMenuRequest);
REGISTER_MESSAGE(TitleViewRequest);

}  // namespace Kas::Game
