#pragma once

#include "protocol/Message.h"

namespace Kas::GameKa2 {

/// The part of the title that runs: start, story, novel, mascot game.
struct Ka2HsSequence : Message<Ka2HsSequence> {
  enum class Mode {
    ESequence_Type_Progress,
    ESequence_Type_Boot,
    ESequence_Type_Title,
    ESequence_Type_MainScript,
    ESequence_Type_NovelScript,
    ESequence_Type_LapetteMode,
    ESequence_Type_Max,
    ESequence_Type_None
  };
  WIRE(1, enum Mode, Mode);
};

/// The core's current and previous scenes.
struct Ka2Progress : Message<Ka2Progress> {
  enum class Mode {
    EprogressSceneTitle,
    EprogressSceneMainMenu,
    EprogressScenePocketBook,
    EprogressSceneEventGallery,
    EprogressSceneMovieGallery,
    EprogressSceneArtworkGallery,
    EprogressSceneSoundGallery,
    EprogressScenePomeliFlowerChk,
    EprogressSceneSurvivalTitle,
    EprogressSceneNovelTitle,
    EprogressSceneNovelNewgame,
    EprogressSceneNovelContinue,
    EprogressSceneSurvivalUi,
    EprogressSceneSurvivalUiCollect,
    EprogressSceneLapetteMode,
    EprogressSceneAdvHelp,
    EprogressSceneAdvBriefing,
    EprogressSceneAdvResult,
    EprogressSceneAdvVending,
    EprogressSceneNovelMenu,
    EprogressSceneSampleSystemFont,
    EprogressSceneSamplePalletAnime,
    EprogressSceneSurvivalUiCreate,
    EprogressSceneEnd,
    EprogressLoadOnlySeqResident,
    EprogressLoadOnlyOptionSeq,
    EprogressLoadOnlyOptionPb,
    EprogressLoadOnlySpecialFont,
    EprogressLoadOnlyPbMap,
    EprogressLoadOnlyPbKotodama,
    EprogressLoadOnlyPbPresent,
    EprogressLoadOnlyPbReport,
    EprogressLoadOnlyPbRegulations,
    EprogressLoadOnlyPbReportSkillEx,
    EprogressLoadOnlyPbReportTexture,
    EprogressLoadOnlyPbPetEgg,
    EprogressLoadOnlyPbPetSprigling,
    EprogressLoadOnlyPbPetSanagi,
    EprogressLoadOnlyPbPetBulkling,
    EprogressLoadOnlyPbPetRoundling,
    EprogressLoadOnlyPbPetCoilling,
    EprogressLoadOnlyPbPetGrimling,
    EprogressLoadOnlyPbPetPomeli,
    EprogressLoadOnlyPbPetGrumbo,
    EprogressLoadOnlyPbSystem,
    EprogressLoadOnlySvUiResident,
    EprogressLoadOnlySvUiActionSetting,
    EprogressLoadOnlySvUiItemCreate,
    EprogressLoadOnlySvUiItemUse,
    EprogressLoadOnlySvUiItemList,
    EprogressLoadOnlySvFont,
    EprogressLoadOnlySvUiCollect,
    EprogressLoadOnlyAdvHelp,
    EprogressLoadOnlyAdvHelpLapette,
    EprogressLoadOnlyAdvHelpFont,
    EprogressLoadOnlyAdvBriefing1,
    EprogressLoadOnlyAdvBriefing2,
    EprogressLoadOnlyAdvBriefing3,
    EprogressLoadOnlyAdvBriefing4,
    EprogressLoadOnlyAdvBriefing5,
    EprogressLoadOnlyAdvBriefing6,
    EprogressLoadOnlyAdvResult,
    EprogressLoadOnlyAdvVendingMachine,
    EprogressLoadOnlyNovelMenu,
    EprogressLoadOnlyNovelChara,
    EprogressSceneNewgame,
    EprogressSceneContinue,
    EprogressLoadSeqDiff,
    EprogressSceneCharacterGallery,
    EprogressSceneFriendshipGallery,
    EprogressSceneUltimateGallery,
    EprogressSceneMax,
    EprogressSceneNone = 255
  };
  enum class State {
    EProgressStateLoading,
    EProgressStateLoadingWait,
    EProgressStateAction,
    EProgressStateEnd,
    EProgressStateMax
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, enum Mode, OldMode);
  WIRE(3, int32_t, SelectCursor);
};

struct Ka2AdventureData : Message<Ka2AdventureData> {
  WIRE(1, std::vector<int32_t>, ProfLevel);
  WIRE(2, bool, PetGlowFlg);
};

struct Ka2GalleryData : Message<Ka2GalleryData> {
  WIRE(1, std::vector<bool>, FriendshipGalleryFlag);
  WIRE(2, std::vector<bool>, SuperArtGalleryFlag);
};

/// Whether the novel has a bookmark.
struct Ka2NovelData : Message<Ka2NovelData> {
  WIRE(1, bool, NovelContinue);
};

/// The medals that the player owns.
struct Ka2PomelifData : Message<Ka2PomelifData> {
  WIRE(1, int32_t, GrumboMedal);
};

struct Ka2ScriptData : Message<Ka2ScriptData> {
  WIRE(1, int32_t, Status);
};

struct Ka2Savedata : Message<Ka2Savedata> {
  WIRE(1, std::vector<Ka2ScriptData>, ScrData);
  WIRE(2, Ka2PomelifData, PomelifData);
  WIRE(3, struct Ka2GalleryData, Ka2GalleryData);
  WIRE(4, struct Ka2AdventureData, Ka2AdventureData);
  WIRE(5, Ka2NovelData, Ka2BookmarkData);
};

struct Ka2SystemDataGame : Message<Ka2SystemDataGame> {
  WIRE(1, int32_t, ChapterSelectFlag);
  WIRE(2, int32_t, ModeOpenflg);
};

struct Ka2SystemdataOption : Message<Ka2SystemdataOption> {
  WIRE(1, int32_t, ActionDifficulty);
  WIRE(2, int32_t, InferenceDifficulty);
};

struct Ka2SystemData : Message<Ka2SystemData> {
  WIRE(1, Ka2SystemDataGame, Game);
  WIRE(2, Ka2SystemdataOption, Option);
};

}  // namespace Kas::GameKa2
