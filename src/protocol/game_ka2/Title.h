#pragma once

#include "protocol/Message.h"

namespace Kas::GameKa2 {

struct Ka2HsTitle : Message<Ka2HsTitle> {
  enum class Mode {
    ETitleStateInit,
    ETitleStateFrameInInit,
    ETitleStateFramein,
    ETitleStateWait,
    ETitleStateWaitAnimationOutWait,
    ETitleStateSelectAnimationInWait,
    ETitleStateSelect,
    ETitleStateSelectAnimationOutWait,
    ETitleStateWipeOutWait,
    ETitleStateWipeOutWait2,
    ETitleStateSelectCancelWait,
    ETitleStateSelectPressStartIn,
    ETitleStateSelectPressStartInWait,
    ETitleStateFrameOutInit,
    ETitleStateFrameOut,
    ETitleStateOptionWait,
    ETitleStateLoadWaitToMainMenu,
    ETitleStateLoadWaitToVerdak1,
    ETitleStateInstallWait,
    ETitleStateResetWait,
    ETitleStateMax
  };
  WIRE(1, enum Mode, Mode);
};

struct Ka2UpdateTitleRequest : Message<Ka2UpdateTitleRequest> {
  WIRE(1, int32_t, Select);
};

struct Ka2HsMainMenu : Message<Ka2HsMainMenu> {
  enum class Mode {
    EMainMenuStateInit,
    EMainMenuStateFrameInInit,
    EMainMenuStateFrameIn,
    EMainMenuStateFrameBarInWait,
    EMainMenuStateMainSelect,
    EMainMenuStateChapterSelect,
    EMainMenuStateLanguageSelect,
    EMainMenuStateSpecial,
    EMainMenuStateOptionInWait,
    EMainMenuStateOption,
    EMainMenuStateWindowChapterSelect,
    EMainMenuStateMainSelectToChapterSelect,
    EMainMenuStateChapterSelectToMainSelect,
    EMainMenuStateMainSelectToSpecial,
    EMainMenuStateSpecialToMainSelect,
    EMainMenuStateMainSelectInWait,
    EMainMenuStateChapterSelectInWait,
    EMainMenuStateSpecialSelectInWait,
    EMainMenuStateFrameOut,
    EMainMenuStateConitnueWindowMsg,
    EMainMenuStateNewGameWindowDifficultSelect,
    EMainMenuStateChapterPlateSelect,
    EMainMenuStateChapterWindowDifficultSelect,
    EMainMenuStateResultCheckWait,
    EMainMenuStateResultCheck,
    EMainMenuStateReturnTitleCheck,
    EMainMenuStateLotterbox,
    EMainMenuStateVendingMachineWait,
    EMainMenuStateVendingMachine,
    EMainMenuStateSaveWindowToSpecial,
    EMainMenuStateMax
  };
  enum class MainMenuMode {
    EMainMenuMenuContinue,
    EMainMenuMenuChapterSelect,
    EMainMenuMenuLapette,
    EMainMenuMenuIsland,
    EMainMenuMenuNovel,
    EMainMenuMenuSpecial,
    EMainMenuMenuOption,
    EMainMenuMenuMax
  };
  enum class MenuType {
    EMainMenuTypeMainMenu,
    EMainMenuTypeChapterSelect,
    EMainMenuTypeSpecial,
    EMainMenuTypeHalfway,
    EMainMenuTypeMax
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, int32_t, ChapterSelectCursor);
  WIRE(3, int32_t, SpecialSelectCursor);
  WIRE(4, MainMenuMode, MainMenuState);
  WIRE(5, std::vector<int32_t>, FlLabelMenu);
  WIRE(6, std::vector<int32_t>, FlLabelImage);
  WIRE(7, enum MenuType, MenuType);
};

struct Ka2UpdateMainMenuRequest : Message<Ka2UpdateMainMenuRequest> {
  WIRE(1, int32_t, SelectMainMenu);
  WIRE(2, int32_t, SelectSpecialMenu);
  WIRE(3, int32_t, SelectChapter);
  WIRE(4, int32_t, SelectChapterPlate);
  WIRE(5, bool, NoSelectSe);
};

struct Ka2SelectLanguage : Message<Ka2SelectLanguage> {
  enum class Mode { StsNon, StsIn, StsWaitAnm, StsWait, StsMain, StsWaitOk, StsOutBl, StsMax };
  enum class Result { RtsNop, RtsAbort, RtsSelectLang, RtsSetWait, RtsSet, RtsMax };
  WIRE(1, enum Mode, Mode);
  WIRE(2, enum Result, Result);
  WIRE(3, int32_t, CurrentSelect);
};

struct Ka2UpdateSelectLanguageRequest : Message<Ka2UpdateSelectLanguageRequest> {
  WIRE(1, int32_t, Select);
  WIRE(2, int32_t, SelectRegion);
};

struct Ka2SaveDialog : Message<Ka2SaveDialog> {
  WIRE(1, int32_t, Mode);
  WIRE(2, std::vector<int32_t>, Text);
  WIRE(3, bool, DownloadRequired);
};

struct Ka2UpdateSaveDialogRequest : Message<Ka2UpdateSaveDialogRequest> {
  WIRE(1, int32_t, Select);
  WIRE(2, bool, DownloadComplated);
};

}  // namespace Kas::GameKa2
