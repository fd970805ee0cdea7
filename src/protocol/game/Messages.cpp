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

namespace Kas {

REGISTER_MESSAGE(Game::Ka1HsSystemGuideFra);
REGISTER_MESSAGE(Game::HelpInfo);
REGISTER_MESSAGE(Game::HelpRequest);
REGISTER_MESSAGE(Game::HideWindowRequest);
REGISTER_MESSAGE(Game::MessageAutoRequest);
REGISTER_MESSAGE(Game::UpdateMessageRequest);
REGISTER_MESSAGE(Game::SuperObservationInfoList);
REGISTER_MESSAGE(Game::SuperObservationInfoList::SuperObservationInfo);
REGISTER_MESSAGE(Game::SuperObservationRequest);
REGISTER_MESSAGE(Game::SelectedModelRequest);
REGISTER_MESSAGE(Game::Skill);
REGISTER_MESSAGE(Game::UpdateBriefingRequest);
REGISTER_MESSAGE(Game::ResultInfo);
REGISTER_MESSAGE(Game::Lotterbox);
REGISTER_MESSAGE(Game::PlayScriptRequest);
REGISTER_MESSAGE(Game::SelectMenuRequest);
REGISTER_MESSAGE(Game::TitleViewRequest);
REGISTER_MESSAGE(Game::CameraInfo);
REGISTER_MESSAGE(Game::CameraModeInfo);
REGISTER_MESSAGE(Game::FadeInfo);
REGISTER_MESSAGE(Game::OverlayInfo);
REGISTER_MESSAGE(Game::KaFade);
REGISTER_MESSAGE(Game::DrawFrame);
REGISTER_MESSAGE(Game::DrawFrame::GmoInfo);
REGISTER_MESSAGE(Game::DrawFrame::FontInfo);
REGISTER_MESSAGE(Game::DrawFrame::FontControlInfo);
REGISTER_MESSAGE(Game::DrawFrame::BillboardInfo);
REGISTER_MESSAGE(Game::DrawFrame::PolyInfo);
REGISTER_MESSAGE(Game::DrawFrame::VtxDat);
REGISTER_MESSAGE(Game::HsTitle);
REGISTER_MESSAGE(Game::Tansaku);
REGISTER_MESSAGE(Game::HsTansaku);
REGISTER_MESSAGE(Game::HsBgModel);
REGISTER_MESSAGE(Game::HsSaveDataGame);
REGISTER_MESSAGE(Game::FileLoadAsync);
REGISTER_MESSAGE(Game::FileLoadAsyncResult);
REGISTER_MESSAGE(Game::FileLoadCheck);
REGISTER_MESSAGE(Game::FileLoadCheckResult);
REGISTER_MESSAGE(Game::FileLoadEnd);
REGISTER_MESSAGE(Game::FileLoadEndResult);
REGISTER_MESSAGE(Game::MemPacAddrGet);
REGISTER_MESSAGE(Game::MemPacAddrGetResult);
REGISTER_MESSAGE(Game::FileLoadAddress);
REGISTER_MESSAGE(Game::FileLoadAddressResult);
REGISTER_MESSAGE(Game::UpdateFrameRequest);
REGISTER_MESSAGE(Game::InputPadData);
REGISTER_MESSAGE(Game::CameraRequest);
REGISTER_MESSAGE(Game::InputData);
REGISTER_MESSAGE(Game::InputMouseData);
REGISTER_MESSAGE(Game::ExtraModeInitialState);
REGISTER_MESSAGE(Game::ExtraModeInitialState::Item);
REGISTER_MESSAGE(Game::UpdateExtraModeItem);
REGISTER_MESSAGE(Game::ShinmitsuEventGallery);
REGISTER_MESSAGE(Game::FriendshipGalleryRequest);
REGISTER_MESSAGE(Game::SuperArtGalleryRequest);
REGISTER_MESSAGE(Game::PayMedalRequest);
REGISTER_MESSAGE(Game::MedalRequest);
REGISTER_MESSAGE(Game::Ka1EventGalleryRequest);
REGISTER_MESSAGE(Game::Ka1MovieGalleryRequest);
REGISTER_MESSAGE(Game::KasVector2);
REGISTER_MESSAGE(Game::KasVector3);
REGISTER_MESSAGE(Game::KasMatrix4);
REGISTER_MESSAGE(Game::KasColor);
REGISTER_MESSAGE(Game::LoadConfig);
REGISTER_MESSAGE(Game::LoadConfigResponse);
REGISTER_MESSAGE(Game::LoadConfigResponse::FileMapping);
REGISTER_MESSAGE(Game::LoadConfigResponse::FontGlyphInfo);
REGISTER_MESSAGE(Game::LoadConfigResponse::GlyphInfo);
REGISTER_MESSAGE(Game::FreeMessage);
REGISTER_MESSAGE(Game::WaitForAck);
REGISTER_MESSAGE(Game::WaitForAckRequest);
REGISTER_MESSAGE(Game::DeviceInfo);
REGISTER_MESSAGE(Game::BrowserGoto);
REGISTER_MESSAGE(Game::Wait);
REGISTER_MESSAGE(Game::WaitFinishRequest);
REGISTER_MESSAGE(Game::SendCommand);
REGISTER_MESSAGE(Game::Command);
REGISTER_MESSAGE(Game::FrameInfo);
REGISTER_MESSAGE(Game::RuntimeError);
REGISTER_MESSAGE(Game::TerminateRequest);
REGISTER_MESSAGE(Game::AudioInfo);
REGISTER_MESSAGE(Game::AudioMixerInfo);
REGISTER_MESSAGE(Game::AudioSeBankInfo);
REGISTER_MESSAGE(Game::UpdatePlayEndAudio);
REGISTER_MESSAGE(Game::UpdateAudioBgmPlayInfo);
REGISTER_MESSAGE(Game::UpdateAudioBgmVisualizerInfo);
REGISTER_MESSAGE(Game::VideoInfo);
REGISTER_MESSAGE(Game::MovieRequest);
REGISTER_MESSAGE(Game::SequenceMenuInfo);
REGISTER_MESSAGE(Game::SequenceMenuInfo::Item);
REGISTER_MESSAGE(Game::SequenceViewRequest);
REGISTER_MESSAGE(Game::Ka1MainMenu);
REGISTER_MESSAGE(Game::Ka1ChapterSelect);
REGISTER_MESSAGE(Game::Ka1ChapterMenuMain);
REGISTER_MESSAGE(Game::Ka1ExtraMain);
REGISTER_MESSAGE(Game::Ka1LanguageSelect);
REGISTER_MESSAGE(Game::Ka1Option);
REGISTER_MESSAGE(Game::Ka1SystemDialog);
REGISTER_MESSAGE(Game::DiffChapterMenuDialogInfo);
REGISTER_MESSAGE(Game::ChapterMenuDialogInfo);
REGISTER_MESSAGE(Game::LanguageMenuDialogInfo);
REGISTER_MESSAGE(Game::SystemDialogInfo);
REGISTER_MESSAGE(Game::LoadModel);
REGISTER_MESSAGE(Game::LoadModelResult);
REGISTER_MESSAGE(Game::UnloadModel);
REGISTER_MESSAGE(Game::GmoLoad);
REGISTER_MESSAGE(Game::GmoLoadResult);
REGISTER_MESSAGE(Game::GmoUnload);
REGISTER_MESSAGE(Game::GmoUnloadResult);
REGISTER_MESSAGE(Game::GmoAnimeEndGet);
REGISTER_MESSAGE(Game::GmoAnimeEndGetResult);
REGISTER_MESSAGE(Game::GmoAnimeStartDelay);
REGISTER_MESSAGE(Game::ReplaceModelTexture);
REGISTER_MESSAGE(Game::PbState);
REGISTER_MESSAGE(Game::PbRequest);
REGISTER_MESSAGE(Game::Ka1PbCommon);
REGISTER_MESSAGE(Game::PbData);
REGISTER_MESSAGE(Game::Ka1PbKotodama);
REGISTER_MESSAGE(Game::Ka1PbPresent);
REGISTER_MESSAGE(Game::Ka1PbReport);
REGISTER_MESSAGE(Game::Ka1PbMap);
REGISTER_MESSAGE(Game::Ka1PbSystem);
REGISTER_MESSAGE(Game::Ka1PbTop);
REGISTER_MESSAGE(Game::RegurationRequest);
REGISTER_MESSAGE(Game::KotodamaInfoList);
REGISTER_MESSAGE(Game::KotodamaInfoList::KotodamaInfo);
REGISTER_MESSAGE(Game::KotodamaDetail);
REGISTER_MESSAGE(Game::KotodamaViewRequest);
REGISTER_MESSAGE(Game::PbKotodamaList);
REGISTER_MESSAGE(Game::PbKotodamaList::PbKotodama);
REGISTER_MESSAGE(Game::PresentInfoList);
REGISTER_MESSAGE(Game::PresentInfoList::PresentInfo);
REGISTER_MESSAGE(Game::PresentDetail);
REGISTER_MESSAGE(Game::PresentViewRequest);
REGISTER_MESSAGE(Game::ReportInfoList);
REGISTER_MESSAGE(Game::ReportInfoList::ReportInfo);
REGISTER_MESSAGE(Game::ReportChangeInfo);
REGISTER_MESSAGE(Game::ReportViewRequest);
REGISTER_MESSAGE(Game::MapInfo);
REGISTER_MESSAGE(Game::UpdateMapRequest);
REGISTER_MESSAGE(Game::MapRequest);
REGISTER_MESSAGE(Game::BacklogInfoList);
REGISTER_MESSAGE(Game::BacklogInfoList::BacklogInfo);
REGISTER_MESSAGE(Game::BacklogInfoList::Font);
REGISTER_MESSAGE(Game::HsScriptCtr);
REGISTER_MESSAGE(Game::Choice);
REGISTER_MESSAGE(Game::Choice::Value);
REGISTER_MESSAGE(Game::HsScriptData);
REGISTER_MESSAGE(Game::ReactionTalkValues);
REGISTER_MESSAGE(Game::Ka2HsScriptData);
REGISTER_MESSAGE(Game::ScriptInfo);
REGISTER_MESSAGE(Game::ScriptInfo::SelectText);
REGISTER_MESSAGE(Game::SpriteList);
REGISTER_MESSAGE(Game::SpriteList::SpriteInfo);
REGISTER_MESSAGE(Game::Survival);
REGISTER_MESSAGE(Game::Survival::Character);
REGISTER_MESSAGE(Game::Survival::Item);
REGISTER_MESSAGE(Game::Survival::CollectItem);
REGISTER_MESSAGE(Game::UpdateSurvival);
REGISTER_MESSAGE(Game::SurvivalTitle);
REGISTER_MESSAGE(Game::SurvivalTitleRequest);
REGISTER_MESSAGE(Game::SurVivalActionSelectRequest);
REGISTER_MESSAGE(Game::SurvivalActionSettingRequest);
REGISTER_MESSAGE(Game::SurvivalItemCreateRequest);
REGISTER_MESSAGE(Game::SurvivalItemListRequest);
REGISTER_MESSAGE(Game::SurvivalShortcutRequest);
REGISTER_MESSAGE(Game::SurvivalSpotSelectRequest);
REGISTER_MESSAGE(Game::Ka1SurvivalDebugRequest);
REGISTER_MESSAGE(Game::SaveData);
REGISTER_MESSAGE(Game::WriteSaveData);
REGISTER_MESSAGE(Game::WriteAutoSaveData);
REGISTER_MESSAGE(Game::SaveDataSelectRequest);
REGISTER_MESSAGE(Game::OptionInfo);
REGISTER_MESSAGE(Game::OptionRequest);
REGISTER_MESSAGE(Game::SystemRequest);
REGISTER_MESSAGE(Game::DebugAllSkillRequest);
REGISTER_MESSAGE(Game::DebugPresentMaxRequest);
REGISTER_MESSAGE(Game::DebugProfLevelMaxRequest);
REGISTER_MESSAGE(Game::DebugSurvivalItemMaxRequest);
REGISTER_MESSAGE(Game::GimAddrLoad);
REGISTER_MESSAGE(Game::GimAddrLoadResult);
REGISTER_MESSAGE(Game::UnloadTexture);
REGISTER_MESSAGE(Game::UnloadTextureResult);
REGISTER_MESSAGE(Game::CreateScreenCapture);
REGISTER_MESSAGE(Game::CreateScreenCaptureResult);
REGISTER_MESSAGE(Game::ScreenCapture);
REGISTER_MESSAGE(Game::ClearFontCache);
REGISTER_MESSAGE(Game::FontTypeInfos);
REGISTER_MESSAGE(Game::FontTypeInfos::FontTypeInfo);
REGISTER_MESSAGE(Game::GetLensflareDepth);
REGISTER_MESSAGE(Game::GetLensflareDepthResult);
REGISTER_MESSAGE(Game::HsTrial);
REGISTER_MESSAGE(Game::HsTrial::TrialEffectTimeAdd);
REGISTER_MESSAGE(Game::HsTrialCriminal);
REGISTER_MESSAGE(Game::Ka1HsTrialBullet);
REGISTER_MESSAGE(Game::Ka1HsTrialBullet::Bullet);
REGISTER_MESSAGE(Game::Ka1HsTrialWindow);
REGISTER_MESSAGE(Game::Ka1UpdateHsTrialBulletRequest);
REGISTER_MESSAGE(Game::UpdateSaibanRequest);
REGISTER_MESSAGE(Game::ClimaxInfer);
REGISTER_MESSAGE(Game::UpdateClimaxInferRequest);
REGISTER_MESSAGE(Game::UpdateAnagramRequest);
REGISTER_MESSAGE(Game::MtbState);
REGISTER_MESSAGE(Game::UpdateMtbRequest);
REGISTER_MESSAGE(Game::UpdateFrame);
REGISTER_MESSAGE(Game::UpdateResult);
REGISTER_MESSAGE(Game::UpdateGallery);
REGISTER_MESSAGE(Game::UpdateSequence);

}  // namespace Kas
