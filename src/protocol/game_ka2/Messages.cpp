#include "protocol/Table.h"
#include "protocol/game_ka2/Adventure.h"
#include "protocol/game_ka2/Exploration.h"
#include "protocol/game_ka2/Galleries.h"
#include "protocol/game_ka2/Novel.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "protocol/game_ka2/PocketbookLists.h"
#include "protocol/game_ka2/Progress.h"
#include "protocol/game_ka2/Queries.h"
#include "protocol/game_ka2/Reports.h"
#include "protocol/game_ka2/Survival.h"
#include "protocol/game_ka2/Title.h"
#include "protocol/game_ka2/Trial.h"

namespace Kas {

REGISTER_MESSAGE(GameKa2::Ka2AdvBriefing);
REGISTER_MESSAGE(GameKa2::Ka2AdvBriefing::Skill);
REGISTER_MESSAGE(GameKa2::Ka2UpdateAdvBriefingRequest);
REGISTER_MESSAGE(GameKa2::Ka2AdvResult);
REGISTER_MESSAGE(GameKa2::Ka2UpdateAdvResultRequest);
REGISTER_MESSAGE(GameKa2::Ka2AdvVending);
REGISTER_MESSAGE(GameKa2::Ka2UpdateAdvVendingRequest);
REGISTER_MESSAGE(GameKa2::Ka2CheckWindow);
REGISTER_MESSAGE(GameKa2::Ka2UpdateCheckWindowRequest);
REGISTER_MESSAGE(GameKa2::Ka2DiffWindow);
REGISTER_MESSAGE(GameKa2::Ka2UpdateDiffWindowRequest);
REGISTER_MESSAGE(GameKa2::Ka2UpdateSelectRequest);
REGISTER_MESSAGE(GameKa2::Ka2Help);
REGISTER_MESSAGE(GameKa2::Ka2HelpInfo);
REGISTER_MESSAGE(GameKa2::Ka2HsBgmodel);
REGISTER_MESSAGE(GameKa2::Ka2Lotterbox);
REGISTER_MESSAGE(GameKa2::Ka2Tansaku);
REGISTER_MESSAGE(GameKa2::Ka2HsTansaku);
REGISTER_MESSAGE(GameKa2::Ka2UpdateWorldMapRequest);
REGISTER_MESSAGE(GameKa2::Ka2Escape);
REGISTER_MESSAGE(GameKa2::Ka2EscapeRequest);
REGISTER_MESSAGE(GameKa2::Ka2Quenfold);
REGISTER_MESSAGE(GameKa2::Ka2UpdateQuenfoldRequest);
REGISTER_MESSAGE(GameKa2::Ka2PomeliGame);
REGISTER_MESSAGE(GameKa2::Ka2PomeliGameRequest);
REGISTER_MESSAGE(GameKa2::Ka2PomeliEquipmentInfoList);
REGISTER_MESSAGE(GameKa2::Ka2PomeliEquipmentInfoList::Ka2PomeliEquipmentInfo);
REGISTER_MESSAGE(GameKa2::Ka2PomeliDebugRequest);
REGISTER_MESSAGE(GameKa2::Ka2GalleryItem);
REGISTER_MESSAGE(GameKa2::Ka2ArtworkGallery);
REGISTER_MESSAGE(GameKa2::Ka2EventGallery);
REGISTER_MESSAGE(GameKa2::Ka2MovieGallery);
REGISTER_MESSAGE(GameKa2::Ka2SoundGallery);
REGISTER_MESSAGE(GameKa2::Ka2CharacterGallery);
REGISTER_MESSAGE(GameKa2::Ka2FriendshipGallery);
REGISTER_MESSAGE(GameKa2::Ka2UltimateGallery);
REGISTER_MESSAGE(GameKa2::Ka2UpdateArtworkGalleryRequest);
REGISTER_MESSAGE(GameKa2::Ka2UpdateEventGalleryRequest);
REGISTER_MESSAGE(GameKa2::Ka2UpdateMovieGalleryRequest);
REGISTER_MESSAGE(GameKa2::Ka2UpdateSoundGalleryRequest);
REGISTER_MESSAGE(GameKa2::Ka2UpdateCharacterGalleryRequest);
REGISTER_MESSAGE(GameKa2::Ka2UpdateFriendshipGalleryRequest);
REGISTER_MESSAGE(GameKa2::Ka2FriendshipGalleryRequest);
REGISTER_MESSAGE(GameKa2::Ka2UpdateUltimateGalleryRequest);
REGISTER_MESSAGE(GameKa2::Ka2SuperArtGalleryRequest);
REGISTER_MESSAGE(GameKa2::Ka2Novel);
REGISTER_MESSAGE(GameKa2::Ka2NovelTitle);
REGISTER_MESSAGE(GameKa2::Ka2UpdateNovelTitleRequest);
REGISTER_MESSAGE(GameKa2::Ka2NovelMenu);
REGISTER_MESSAGE(GameKa2::Ka2UpdateNovelMenuRequest);
REGISTER_MESSAGE(GameKa2::Ka2NovelChara);
REGISTER_MESSAGE(GameKa2::Ka2UpdateNovelCharaRequest);
REGISTER_MESSAGE(GameKa2::Ka2PocketBook);
REGISTER_MESSAGE(GameKa2::Ka2PbTop);
REGISTER_MESSAGE(GameKa2::Ka2PbMap);
REGISTER_MESSAGE(GameKa2::Ka2PbKotodama);
REGISTER_MESSAGE(GameKa2::Ka2PbPresent);
REGISTER_MESSAGE(GameKa2::Ka2PbReportSkillEx);
REGISTER_MESSAGE(GameKa2::Ka2PbRegulations);
REGISTER_MESSAGE(GameKa2::Ka2PbSystem);
REGISTER_MESSAGE(GameKa2::Ka2PbBacklog);
REGISTER_MESSAGE(GameKa2::Ka2PbOption);
REGISTER_MESSAGE(GameKa2::Ka2PbPet);
REGISTER_MESSAGE(GameKa2::Ka2PbReport);
REGISTER_MESSAGE(GameKa2::Ka2PbRequest);
REGISTER_MESSAGE(GameKa2::Ka2SystemRequest);
REGISTER_MESSAGE(GameKa2::Ka2OptionRequest);
REGISTER_MESSAGE(GameKa2::Ka2PetViewRequest);
REGISTER_MESSAGE(GameKa2::Ka2RegurationRequest);
REGISTER_MESSAGE(GameKa2::Ka2KotodamaInfoList);
REGISTER_MESSAGE(GameKa2::Ka2KotodamaInfoList::Ka2KotodamaInfo);
REGISTER_MESSAGE(GameKa2::Ka2KotodamaDetail);
REGISTER_MESSAGE(GameKa2::Ka2KotodamaViewRequest);
REGISTER_MESSAGE(GameKa2::Ka2PresentInfoList);
REGISTER_MESSAGE(GameKa2::Ka2PresentInfoList::Ka2PresentInfo);
REGISTER_MESSAGE(GameKa2::Ka2PresentDetail);
REGISTER_MESSAGE(GameKa2::Ka2PresentViewRequest);
REGISTER_MESSAGE(GameKa2::Ka2MapInfo);
REGISTER_MESSAGE(GameKa2::Ka2UpdateMapRequest);
REGISTER_MESSAGE(GameKa2::Ka2BacklogInfoList);
REGISTER_MESSAGE(GameKa2::Ka2BacklogInfoList::Ka2BacklogInfo);
REGISTER_MESSAGE(GameKa2::Ka2BacklogInfoList::Ka2Font);
REGISTER_MESSAGE(GameKa2::Ka2HsSequence);
REGISTER_MESSAGE(GameKa2::Ka2Progress);
REGISTER_MESSAGE(GameKa2::Ka2Savedata);
REGISTER_MESSAGE(GameKa2::Ka2ScriptData);
REGISTER_MESSAGE(GameKa2::Ka2PomelifData);
REGISTER_MESSAGE(GameKa2::Ka2GalleryData);
REGISTER_MESSAGE(GameKa2::Ka2AdventureData);
REGISTER_MESSAGE(GameKa2::Ka2NovelData);
REGISTER_MESSAGE(GameKa2::Ka2SystemData);
REGISTER_MESSAGE(GameKa2::Ka2SystemDataGame);
REGISTER_MESSAGE(GameKa2::Ka2SystemdataOption);
REGISTER_MESSAGE(GameKa2::Ka2CharaModelInfo);
REGISTER_MESSAGE(GameKa2::Ka2PauseSpriteRelease);
REGISTER_MESSAGE(GameKa2::Ka2SpotGetColor);
REGISTER_MESSAGE(GameKa2::Ka2SpotGetColorResult);
REGISTER_MESSAGE(GameKa2::GetOffscreenColor);
REGISTER_MESSAGE(GameKa2::GetOffscreenColorResult);
REGISTER_MESSAGE(GameKa2::Ka2ReportGaugeInfo);
REGISTER_MESSAGE(GameKa2::Ka2ReportSkillInfoList);
REGISTER_MESSAGE(GameKa2::Ka2ReportSkillInfoList::Ka2ReportSkillInfo);
REGISTER_MESSAGE(GameKa2::Ka2ReportSkillDetail);
REGISTER_MESSAGE(GameKa2::Ka2ReportSkillExInfoList);
REGISTER_MESSAGE(GameKa2::Ka2ReportSkillExInfoList::Ka2ReportSkillExInfo);
REGISTER_MESSAGE(GameKa2::Ka2ReportSkillExDetail);
REGISTER_MESSAGE(GameKa2::Ka2ReportViewRequest);
REGISTER_MESSAGE(GameKa2::Ka2ReportSkillViewRequest);
REGISTER_MESSAGE(GameKa2::Ka2ReportSkillExViewRequest);
REGISTER_MESSAGE(GameKa2::Ka2ReportChangeInfo);
REGISTER_MESSAGE(GameKa2::Ka2ReportInfoList);
REGISTER_MESSAGE(GameKa2::Ka2ReportInfoList::Ka2ReportInfo);
REGISTER_MESSAGE(GameKa2::Ka2Survival);
REGISTER_MESSAGE(GameKa2::Ka2Survival::Character);
REGISTER_MESSAGE(GameKa2::Ka2Survival::Item);
REGISTER_MESSAGE(GameKa2::Ka2Survival::CollectItem);
REGISTER_MESSAGE(GameKa2::Ka2SurvivalTitle);
REGISTER_MESSAGE(GameKa2::Ka2SurvivalActionSelect);
REGISTER_MESSAGE(GameKa2::Ka2SurvivalActionSetting);
REGISTER_MESSAGE(GameKa2::Ka2SurvivalItemCreate);
REGISTER_MESSAGE(GameKa2::Ka2SurvivalItemList);
REGISTER_MESSAGE(GameKa2::Ka2SurvivalCollect);
REGISTER_MESSAGE(GameKa2::Ka2UpdateSurvivalTitleRequest);
REGISTER_MESSAGE(GameKa2::Ka2UpdateSurvivalSpotSelectRequest);
REGISTER_MESSAGE(GameKa2::Ka2UpdateSurvivalActionSelectRequest);
REGISTER_MESSAGE(GameKa2::Ka2UpdateSurvivalActionSettingRequest);
REGISTER_MESSAGE(GameKa2::Ka2UpdateSurvivalItemCreateRequest);
REGISTER_MESSAGE(GameKa2::Ka2UpdateSurvivalItemListRequest);
REGISTER_MESSAGE(GameKa2::Ka2SurvivalDebugRequest);
REGISTER_MESSAGE(GameKa2::Ka2HsTitle);
REGISTER_MESSAGE(GameKa2::Ka2UpdateTitleRequest);
REGISTER_MESSAGE(GameKa2::Ka2HsMainMenu);
REGISTER_MESSAGE(GameKa2::Ka2UpdateMainMenuRequest);
REGISTER_MESSAGE(GameKa2::Ka2SelectLanguage);
REGISTER_MESSAGE(GameKa2::Ka2UpdateSelectLanguageRequest);
REGISTER_MESSAGE(GameKa2::Ka2SaveDialog);
REGISTER_MESSAGE(GameKa2::Ka2UpdateSaveDialogRequest);
REGISTER_MESSAGE(GameKa2::Ka2HsTrial);
REGISTER_MESSAGE(GameKa2::Ka2HsTrialBullet);
REGISTER_MESSAGE(GameKa2::Ka2HsTrialBullet::Bullet);
REGISTER_MESSAGE(GameKa2::Ka2HsTrialComplete);
REGISTER_MESSAGE(GameKa2::Ka2HsTrialWindow);
REGISTER_MESSAGE(GameKa2::Ka2HsHanron);
REGISTER_MESSAGE(GameKa2::Ka2ClimaxInfer);
REGISTER_MESSAGE(GameKa2::Ka2UpdateTrialRequest);
REGISTER_MESSAGE(GameKa2::Ka2UpdateClimaxInferRequest);
REGISTER_MESSAGE(GameKa2::Ka2UpdateHanronRequest);
REGISTER_MESSAGE(GameKa2::Ka2UpdateSpotSelectRequest);

}  // namespace Kas
