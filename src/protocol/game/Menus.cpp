#include "protocol/game/Menus.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(SequenceMenuInfo);
REGISTER_MESSAGE(SequenceMenuInfo::Item);
REGISTER_MESSAGE(SequenceViewRequest);
REGISTER_MESSAGE(Ka1MainMenu);
REGISTER_MESSAGE(Ka1ChapterSelect);
REGISTER_MESSAGE(Ka1ChapterMenuMain);
REGISTER_MESSAGE(Ka1ExtraMain);
REGISTER_MESSAGE(Ka1LanguageSelect);
REGISTER_MESSAGE(Ka1Option);
REGISTER_MESSAGE(Ka1SystemDialog);
REGISTER_MESSAGE(DiffChapterMenuDialogInfo);
REGISTER_MESSAGE(ChapterMenuDialogInfo);
REGISTER_MESSAGE(LanguageMenuDialogInfo);
REGISTER_MESSAGE(SystemDialogInfo);

}  // namespace Kas::Game
