#include "protocol/game_ka2/Title.h"

#include "protocol/Table.h"

namespace Kas::GameKa2 {

REGISTER_MESSAGE(Ka2HsTitle);
REGISTER_MESSAGE(Ka2UpdateTitleRequest);
REGISTER_MESSAGE(Ka2HsMainMenu);
REGISTER_MESSAGE(Ka2UpdateMainMenuRequest);
REGISTER_MESSAGE(Ka2SelectLanguage);
REGISTER_MESSAGE(Ka2UpdateSelectLanguageRequest);
REGISTER_MESSAGE(Ka2SaveDialog);
REGISTER_MESSAGE(Ka2UpdateSaveDialogRequest);

}  // namespace Kas::GameKa2
