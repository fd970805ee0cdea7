#pragma once

#include "protocol/Message.h"

namespace Kas::Game {

/// The rows of the main menu, or of the menu of chapters.
struct SequenceMenuInfo : Message<SequenceMenuInfo> {
  enum class SequenceMode {
    OpeningMovie,
    TitleWaitIn,
    TitleWait,
    TitleMenuIn,
    TitleMenu,
    NewGame,
    LoadGame,
    Option,
    DataInstall,
    MainMenu,
    Continue,
    ChapterSelect,
    Extra,
    EventGallery,
    MovieGallery,
    ArtWorksGallery,
    BgmGallery,
    CharacterGallery,
    FriendshipGallery,
    UltimateGallery,
    SchoolStore,
    DiffChapterSelect,
    ChapterMenu,
    ChapterStartAdv,
    ChapterStartTrial,
    ChapterResult,
    GameTrialMain,
    GameTrialOther,
    LangSelectNewGame,
    LangSelectTrialMode,
    ResetGame,
    ResetGameEnd,
    Island,
    ChapterStartUndaily,
    LanguageSelectTitle
  };
  struct Item : Message<Item> {
    WIRE(1, int32_t, Id);
    WIRE(2, std::string, Name);
    WIRE(3, int32_t, Flag);
  };
  WIRE(1, SequenceMode, Target);
  WIRE(2, std::vector<Item>, Items);
};

/// The player's choices in the menus and galleries.
struct SequenceViewRequest : Message<SequenceViewRequest> {
  WIRE(1, bool, Select);
  WIRE(2, bool, Enter);
  WIRE(3, int32_t, SelectId);
};

struct Ka1MainMenu : Message<Ka1MainMenu> {
  enum class Mode { ModeMainMenuNone, ModeMainMenuInit, ModeMainMenuFrameIn, ModeMainMenuMain, ModeMainMenuFrameOut };
  WIRE(1, enum Mode, Mode);
};

struct Ka1ChapterSelect : Message<Ka1ChapterSelect> {
  enum class Mode {
    ModeChapterSelectNone,
    ModeChapterSelectInit,
    ModeChapterSelectFrameIn,
    ModeChapterSelectMain,
    ModeChapterSelectChapterMain,
    ModeChapterSelectFrameOut
  };
  WIRE(1, enum Mode, Mode);
};

struct Ka1ChapterMenuMain : Message<Ka1ChapterMenuMain> {
  enum class Mode {
    ModeChapterSelectMainInit,
    ModeChapterSelectMainIn,
    ModeChapterSelectMainMain,
    ModeChapterSelectMainOut
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, int32_t, Chapter);
  WIRE(1000, int32_t, ClosedParts);  // a bit for each row that the chapter lacks; only our own core sends it
};

struct Ka1ExtraMain : Message<Ka1ExtraMain> {
  enum class Mode { ModeExtraMainInit, ModeExtraMainFrameIn, ModeExtraMainMain, ModeExtraMainFrameOut };
  WIRE(1, enum Mode, Mode);
};

struct Ka1LanguageSelect : Message<Ka1LanguageSelect> {
  enum class Mode { ModeLanguageSelectInit, ModeLanguageSelectMain, ModeLanguageSelectFrameOut };
  WIRE(1, enum Mode, Mode);
};

struct Ka1Option : Message<Ka1Option> {
  enum class Mode { ModeOptionInit, ModeOptionFrameIn, ModeOptionMain, ModeOptionFrameOut };
  WIRE(1, enum Mode, Mode);
};

struct Ka1SystemDialog : Message<Ka1SystemDialog> {
  enum class Mode { ModeSystemDialogInit, ModeSystemDialogFrameIn, ModeSystemDialogMain, ModeSystemDialogFrameOut };
  WIRE(1, enum Mode, Mode);
};

struct DiffChapterMenuDialogInfo : Message<DiffChapterMenuDialogInfo> {
  WIRE(1, bool, Open);
};

struct ChapterMenuDialogInfo : Message<ChapterMenuDialogInfo> {
  WIRE(1, bool, Open);
  WIRE(2, int32_t, ChapterNo);
};

struct LanguageMenuDialogInfo : Message<LanguageMenuDialogInfo> {
  WIRE(1, bool, Open);
};

struct SystemDialogInfo : Message<SystemDialogInfo> {
  WIRE(1, std::string, Message);
  WIRE(2, std::string, YesText);
  WIRE(3, std::string, NoText);
};

}  // namespace Kas::Game
