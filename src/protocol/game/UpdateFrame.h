#pragma once

#include "protocol/Message.h"
#include "protocol/game/Adventure.h"
#include "protocol/game/Camera.h"
#include "protocol/game/Exploration.h"
#include "protocol/game/Galleries.h"
#include "protocol/game/Menus.h"
#include "protocol/game/Pocketbook.h"
#include "protocol/game/Script.h"
#include "protocol/game/Survival.h"
#include "protocol/game/Trial.h"
#include "protocol/game/TrialGames.h"
#include "protocol/game_ka2/Adventure.h"
#include "protocol/game_ka2/Exploration.h"
#include "protocol/game_ka2/Galleries.h"
#include "protocol/game_ka2/Novel.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "protocol/game_ka2/Progress.h"
#include "protocol/game_ka2/Survival.h"
#include "protocol/game_ka2/Title.h"
#include "protocol/game_ka2/Trial.h"

namespace Kas::Game {

struct UpdateGallery : Message<UpdateGallery> {
  WIRE(1, int32_t, Mode);
};

struct UpdateResult : Message<UpdateResult> {
  WIRE(1, int32_t, Mode);
  WIRE(2, int32_t, Phase);
};

struct UpdateSequence : Message<UpdateSequence> {
  WIRE(1, int32_t, Mode);
  WIRE(2, bool, LotterboxFlag);
};

/// The whole state of the core's frame. Each screen reads its own part.
struct UpdateFrame : Message<UpdateFrame> {
  enum class LoopEndMode { None, Title, ScriptCtr, ScriptTest, PocketBook };
  WIRE(6, LoopEndMode, LoopendMode);
  WIRE(7, std::string, FuncName);
  WIRE(1, HsScriptData, ScriptData);
  WIRE(2, HsTrial, TrialData);
  WIRE(3, HsScriptCtr, ScriptCtr);
  WIRE(4, struct PbState, PbState);
  WIRE(5, HsTitle, Title);
  WIRE(8, struct ClimaxInfer, ClimaxInfer);
  WIRE(9, MtbState, MtbStage);
  WIRE(10, std::vector<Skill>, SkillInfo);
  WIRE(11, struct UpdateResult, UpdateResult);
  WIRE(12, struct UpdateGallery, UpdateGallery);
  WIRE(13, int32_t, SystemDialogMode);
  WIRE(14, struct Tansaku, Tansaku);
  WIRE(15, struct UpdateSequence, UpdateSequence);
  WIRE(16, ShinmitsuEventGallery, UpdateShinmitsuEventGallery);
  WIRE(17, struct Lotterbox, Lotterbox);
  WIRE(18, HsTrialCriminal, Criminal);
  WIRE(19, struct SurvivalTitle, SurvivalTitle);
  WIRE(21, bool, ShowMessageWindow);
  WIRE(22, struct UpdateSurvival, UpdateSurvival);
  WIRE(23, bool, IsGameMain);
  WIRE(24, bool, IsDisplayNowLoading);
  WIRE(25, HsSaveDataGame, SavedataGame);
  WIRE(26, HsBgModel, Bgmodel);
  WIRE(27, Ka2HsScriptData, Ka2ScriptData);
  WIRE(28, GameKa2::Ka2HsTrial, Ka2HsTrial);
  WIRE(29, GameKa2::Ka2HsTrialBullet, Ka2HsTrialBullet);
  WIRE(30, bool, IsMenuOpend);
  WIRE(31, bool, IsDisplayMessageWindow);
  WIRE(32, GameKa2::Ka2HsSequence, Ka2HsSequence);
  WIRE(33, GameKa2::Ka2HsTitle, Ka2HsTitle);
  WIRE(34, GameKa2::Ka2HsMainMenu, Ka2HsMainMenu);
  WIRE(35, GameKa2::Ka2CheckWindow, Ka2CheckWindow);
  WIRE(36, GameKa2::Ka2HsHanron, Ka2HsHanron);
  WIRE(37, GameKa2::Ka2AdvBriefing, Ka2AdvBriefing);
  WIRE(38, GameKa2::Ka2Quenfold, Ka2Quenfold);
  WIRE(39, GameKa2::Ka2Tansaku, Ka2Tansaku);
  WIRE(40, GameKa2::Ka2SelectLanguage, Ka2SelectLanguage);
  WIRE(41, GameKa2::Ka2DiffWindow, Ka2Diff_Window);
  WIRE(42, GameKa2::Ka2Progress, Ka2Progress);
  WIRE(43, GameKa2::Ka2EventGallery, Ka2EventGallery);
  WIRE(44, GameKa2::Ka2MovieGallery, Ka2MovieGallery);
  WIRE(45, GameKa2::Ka2ArtworkGallery, Ka2ArtworkGallery);
  WIRE(46, GameKa2::Ka2SoundGallery, Ka2SoundGallery);
  WIRE(47, GameKa2::Ka2SystemData, Ka2SystemData);
  WIRE(48, GameKa2::Ka2SaveDialog, Ka2SaveDialog);
  WIRE(49, GameKa2::Ka2Savedata, Ka2Savedata);
  WIRE(50, GameKa2::Ka2SurvivalTitle, Ka2SurvivalTitle);
  WIRE(51, GameKa2::Ka2SurvivalActionSelect, Ka2SurvivalActionSelect);
  WIRE(52, GameKa2::Ka2ClimaxInfer, Ka2ClimaxInfer);
  WIRE(53, GameKa2::Ka2SurvivalActionSetting, Ka2SurvivalActionSetting);
  WIRE(54, GameKa2::Ka2Escape, Ka2Escape);
  WIRE(55, GameKa2::Ka2SurvivalItemCreate, Ka2SurvivalItemCreate);
  WIRE(56, GameKa2::Ka2PomeliGame, Ka2PomeliGame);
  WIRE(57, GameKa2::Ka2CharacterGallery, Ka2CharacterGallery);
  WIRE(58, GameKa2::Ka2FriendshipGallery, Ka2FriendshipGallery);
  WIRE(59, GameKa2::Ka2UltimateGallery, Ka2UltimateGallery);
  WIRE(60, GameKa2::Ka2PbOption, Ka2PbOption);
  WIRE(61, GameKa2::Ka2SurvivalCollect, Ka2SurvivalCollect);
  WIRE(62, GameKa2::Ka2SurvivalItemList, Ka2SurvivalItemList);
  WIRE(63, GameKa2::Ka2AdvResult, Ka2AdvResult);
  WIRE(64, GameKa2::Ka2Help, Ka2Help);
  WIRE(65, GameKa2::Ka2Lotterbox, Ka2Lotterbox);
  WIRE(66, GameKa2::Ka2AdvVending, Ka2AdvVending);
  WIRE(67, GameKa2::Ka2PbPet, Ka2PbPet);
  WIRE(68, GameKa2::Ka2NovelTitle, Ka2NovelTitle);
  WIRE(69, GameKa2::Ka2Novel, Ka2Novel);
  WIRE(70, GameKa2::Ka2NovelMenu, Ka2NovelMenu);
  WIRE(71, GameKa2::Ka2NovelChara, Ka2NovelChara);
  WIRE(72, GameKa2::Ka2HsBgmodel, Ka2HsBgmodel);
  WIRE(73, struct Ka1HsTrialBullet, Ka1HsTrialBullet);
  WIRE(74, GameKa2::Ka2HsTrialWindow, Ka2HsTrialWindow);
  WIRE(75, struct Ka1HsTrialWindow, Ka1HsTrialWindow);
  WIRE(76, struct KaFade, KaFade);
  WIRE(77, bool, IsFontDrawing);
  WIRE(78, GameKa2::Ka2PocketBook, Ka2PocketBook);
  WIRE(79, bool, CanSave);
  WIRE(80, GameKa2::Ka2HsTrialComplete, Ka2HsTrialComplete);
  WIRE(81, GameKa2::Ka2PbTop, Ka2PbTop);
  WIRE(82, struct Ka1LanguageSelect, Ka1LanguageSelect);
  WIRE(83, struct Ka1PbCommon, Ka1PbCommon);
  WIRE(84, struct Ka1PbTop, Ka1PbTop);
  WIRE(85, struct Ka1PbMap, Ka1PbMap);
  WIRE(86, struct Ka1PbKotodama, Ka1PbKotodama);
  WIRE(87, struct Ka1PbPresent, Ka1PbPresent);
  WIRE(88, struct Ka1PbReport, Ka1PbReport);
  WIRE(89, struct Ka1PbSystem, Ka1PbSystem);
  WIRE(90, struct Ka1MainMenu, Ka1MainMenu);
  WIRE(91, struct Ka1ChapterSelect, Ka1ChapterSelect);
  WIRE(92, struct Ka1ChapterMenuMain, Ka1ChapterMenuMain);
  WIRE(93, struct Ka1ExtraMain, Ka1ExtraMain);
  WIRE(94, struct Ka1SystemDialog, Ka1SystemDialog);
  WIRE(95, struct Ka1Option, Ka1Option);
  WIRE(96, struct Ka1HsSystemGuideFra, Ka1HsSystemGuideFra);
  WIRE(97, GameKa2::Ka2PbReport, Ka2PbReport);
  WIRE(1000, int32_t, PageEnds);  // whether the open page is the first or the last one; only our own core sends it
  enum { FirstPage = 1, LastPage = 2 };
};

}  // namespace Kas::Game
