#include "protocol/Table.h"
#include "protocol/game/Adventure.h"
#include "protocol/game/Camera.h"
#include "protocol/game/DrawFrame.h"
#include "protocol/game/Exploration.h"
#include "protocol/game/Files.h"
#include "protocol/game/FrameRequest.h"
#include "protocol/game/Galleries.h"
#include "protocol/game/Geometry.h"
#include "protocol/game/Link.h"
#include "protocol/game/Media.h"
#include "protocol/game/Menus.h"
#include "protocol/game/Models.h"
#include "protocol/game/Pocketbook.h"
#include "protocol/game/PocketbookLists.h"
#include "protocol/game/Script.h"
#include "protocol/game/SpriteList.h"
#include "protocol/game/Survival.h"
#include "protocol/game/System.h"
#include "protocol/game/Textures.h"
#include "protocol/game/Trial.h"
#include "protocol/game/TrialGames.h"
#include "protocol/game/UpdateFrame.h"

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
REGISTER_MESSAGE(CameraInfo);
REGISTER_MESSAGE(CameraModeInfo);
REGISTER_MESSAGE(FadeInfo);
REGISTER_MESSAGE(OverlayInfo);
REGISTER_MESSAGE(KaFade);
REGISTER_MESSAGE(DrawFrame);
REGISTER_MESSAGE(DrawFrame::GmoInfo);
REGISTER_MESSAGE(DrawFrame::FontInfo);
REGISTER_MESSAGE(DrawFrame::FontControlInfo);
REGISTER_MESSAGE(DrawFrame::BillboardInfo);
REGISTER_MESSAGE(DrawFrame::PolyInfo);
REGISTER_MESSAGE(DrawFrame::VtxDat);
REGISTER_MESSAGE(HsTitle);
REGISTER_MESSAGE(Tansaku);
REGISTER_MESSAGE(HsTansaku);
REGISTER_MESSAGE(HsBgModel);
REGISTER_MESSAGE(HsSaveDataGame);
REGISTER_MESSAGE(FileLoadAsync);
REGISTER_MESSAGE(FileLoadAsyncResult);
REGISTER_MESSAGE(FileLoadCheck);
REGISTER_MESSAGE(FileLoadCheckResult);
REGISTER_MESSAGE(FileLoadEnd);
REGISTER_MESSAGE(FileLoadEndResult);
REGISTER_MESSAGE(MemPacAddrGet);
REGISTER_MESSAGE(MemPacAddrGetResult);
REGISTER_MESSAGE(FileLoadAddress);
REGISTER_MESSAGE(FileLoadAddressResult);
REGISTER_MESSAGE(UpdateFrameRequest);
REGISTER_MESSAGE(InputPadData);
REGISTER_MESSAGE(CameraRequest);
REGISTER_MESSAGE(InputData);
REGISTER_MESSAGE(InputMouseData);
REGISTER_MESSAGE(ExtraModeInitialState);
REGISTER_MESSAGE(ExtraModeInitialState::Item);
REGISTER_MESSAGE(UpdateExtraModeItem);
REGISTER_MESSAGE(ShinmitsuEventGallery);
REGISTER_MESSAGE(FriendshipGalleryRequest);
REGISTER_MESSAGE(SuperArtGalleryRequest);
REGISTER_MESSAGE(PayMedalRequest);
REGISTER_MESSAGE(MedalRequest);
REGISTER_MESSAGE(Ka1EventGalleryRequest);
REGISTER_MESSAGE(Ka1MovieGalleryRequest);
REGISTER_MESSAGE(KasVector2);
REGISTER_MESSAGE(KasVector3);
REGISTER_MESSAGE(KasMatrix4);
REGISTER_MESSAGE(KasColor);
REGISTER_MESSAGE(LoadConfig);
REGISTER_MESSAGE(LoadConfigResponse);
REGISTER_MESSAGE(LoadConfigResponse::FileMapping);
REGISTER_MESSAGE(LoadConfigResponse::FontGlyphInfo);
REGISTER_MESSAGE(LoadConfigResponse::GlyphInfo);
REGISTER_MESSAGE(FreeMessage);
REGISTER_MESSAGE(WaitForAck);
REGISTER_MESSAGE(WaitForAckRequest);
REGISTER_MESSAGE(DeviceInfo);
REGISTER_MESSAGE(BrowserGoto);
REGISTER_MESSAGE(Wait);
REGISTER_MESSAGE(WaitFinishRequest);
REGISTER_MESSAGE(SendCommand);
REGISTER_MESSAGE(Command);
REGISTER_MESSAGE(FrameInfo);
REGISTER_MESSAGE(RuntimeError);
REGISTER_MESSAGE(TerminateRequest);
REGISTER_MESSAGE(AudioInfo);
REGISTER_MESSAGE(AudioMixerInfo);
REGISTER_MESSAGE(AudioSeBankInfo);
REGISTER_MESSAGE(UpdatePlayEndAudio);
REGISTER_MESSAGE(UpdateAudioBgmPlayInfo);
REGISTER_MESSAGE(UpdateAudioBgmVisualizerInfo);
REGISTER_MESSAGE(VideoInfo);
REGISTER_MESSAGE(MovieRequest);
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
REGISTER_MESSAGE(LoadModel);
REGISTER_MESSAGE(LoadModelResult);
REGISTER_MESSAGE(UnloadModel);
REGISTER_MESSAGE(GmoLoad);
REGISTER_MESSAGE(GmoLoadResult);
REGISTER_MESSAGE(GmoUnload);
REGISTER_MESSAGE(GmoUnloadResult);
REGISTER_MESSAGE(GmoAnimeEndGet);
REGISTER_MESSAGE(GmoAnimeEndGetResult);
REGISTER_MESSAGE(GmoAnimeStartDelay);
REGISTER_MESSAGE(ReplaceModelTexture);
REGISTER_MESSAGE(PbState);
REGISTER_MESSAGE(PbRequest);
REGISTER_MESSAGE(Ka1PbCommon);
REGISTER_MESSAGE(PbData);
REGISTER_MESSAGE(Ka1PbKotodama);
REGISTER_MESSAGE(Ka1PbPresent);
REGISTER_MESSAGE(Ka1PbReport);
REGISTER_MESSAGE(Ka1PbMap);
REGISTER_MESSAGE(Ka1PbSystem);
REGISTER_MESSAGE(Ka1PbTop);
REGISTER_MESSAGE(RegurationRequest);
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
REGISTER_MESSAGE(HsScriptCtr);
REGISTER_MESSAGE(Choice);
REGISTER_MESSAGE(Choice::Value);
REGISTER_MESSAGE(HsScriptData);
REGISTER_MESSAGE(ReactionTalkValues);
REGISTER_MESSAGE(Ka2HsScriptData);
REGISTER_MESSAGE(ScriptInfo);
REGISTER_MESSAGE(ScriptInfo::SelectText);
REGISTER_MESSAGE(SpriteList);
REGISTER_MESSAGE(SpriteList::SpriteInfo);
REGISTER_MESSAGE(Survival);
REGISTER_MESSAGE(Survival::Character);
REGISTER_MESSAGE(Survival::Item);
REGISTER_MESSAGE(Survival::CollectItem);
REGISTER_MESSAGE(UpdateSurvival);
REGISTER_MESSAGE(SurvivalTitle);
REGISTER_MESSAGE(SurvivalTitleRequest);
REGISTER_MESSAGE(SurVivalActionSelectRequest);
REGISTER_MESSAGE(SurvivalActionSettingRequest);
REGISTER_MESSAGE(SurvivalItemCreateRequest);
REGISTER_MESSAGE(SurvivalItemListRequest);
REGISTER_MESSAGE(SurvivalShortcutRequest);
REGISTER_MESSAGE(SurvivalSpotSelectRequest);
REGISTER_MESSAGE(Ka1SurvivalDebugRequest);
REGISTER_MESSAGE(SaveData);
REGISTER_MESSAGE(WriteSaveData);
REGISTER_MESSAGE(WriteAutoSaveData);
REGISTER_MESSAGE(SaveDataSelectRequest);
REGISTER_MESSAGE(OptionInfo);
REGISTER_MESSAGE(OptionRequest);
REGISTER_MESSAGE(SystemRequest);
REGISTER_MESSAGE(DebugAllSkillRequest);
REGISTER_MESSAGE(DebugPresentMaxRequest);
REGISTER_MESSAGE(DebugProfLevelMaxRequest);
REGISTER_MESSAGE(DebugSurvivalItemMaxRequest);
REGISTER_MESSAGE(GimAddrLoad);
REGISTER_MESSAGE(GimAddrLoadResult);
REGISTER_MESSAGE(UnloadTexture);
REGISTER_MESSAGE(UnloadTextureResult);
REGISTER_MESSAGE(CreateScreenCapture);
REGISTER_MESSAGE(CreateScreenCaptureResult);
REGISTER_MESSAGE(ScreenCapture);
REGISTER_MESSAGE(ClearFontCache);
REGISTER_MESSAGE(FontTypeInfos);
REGISTER_MESSAGE(FontTypeInfos::FontTypeInfo);
REGISTER_MESSAGE(GetLensflareDepth);
REGISTER_MESSAGE(GetLensflareDepthResult);
REGISTER_MESSAGE(HsTrial);
REGISTER_MESSAGE(HsTrial::TrialEffectTimeAdd);
REGISTER_MESSAGE(HsTrialCriminal);
REGISTER_MESSAGE(Ka1HsTrialBullet);
REGISTER_MESSAGE(Ka1HsTrialBullet::Bullet);
REGISTER_MESSAGE(Ka1HsTrialWindow);
REGISTER_MESSAGE(Ka1UpdateHsTrialBulletRequest);
REGISTER_MESSAGE(UpdateSaibanRequest);
REGISTER_MESSAGE(ClimaxInfer);
REGISTER_MESSAGE(UpdateClimaxInferRequest);
REGISTER_MESSAGE(UpdateAnagramRequest);
REGISTER_MESSAGE(MtbState);
REGISTER_MESSAGE(UpdateMtbRequest);
REGISTER_MESSAGE(UpdateFrame);
REGISTER_MESSAGE(UpdateResult);
REGISTER_MESSAGE(UpdateGallery);
REGISTER_MESSAGE(UpdateSequence);

}  // namespace Kas::Game
