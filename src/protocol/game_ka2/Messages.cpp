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

namespace Kas::GameKa2 {

REGISTER_MESSAGE(Ka2AdvBriefing);
REGISTER_MESSAGE(Ka2AdvBriefing::Skill);
REGISTER_MESSAGE(Ka2UpdateAdvBriefingRequest);
REGISTER_MESSAGE(Ka2AdvResult);
REGISTER_MESSAGE(Ka2UpdateAdvResultRequest);
REGISTER_MESSAGE(Ka2AdvVending);
REGISTER_MESSAGE(Ka2UpdateAdvVendingRequest);
REGISTER_MESSAGE(Ka2CheckWindow);
REGISTER_MESSAGE(Ka2UpdateCheckWindowRequest);
REGISTER_MESSAGE(Ka2DiffWindow);
REGISTER_MESSAGE(Ka2UpdateDiffWindowRequest);
REGISTER_MESSAGE(Ka2UpdateSelectRequest);
REGISTER_MESSAGE(Ka2Help);
REGISTER_MESSAGE(Ka2HelpInfo);
REGISTER_MESSAGE(Ka2HsBgmodel);
REGISTER_MESSAGE(Ka2Lotterbox);
REGISTER_MESSAGE(Ka2Tansaku);
REGISTER_MESSAGE(Ka2HsTansaku);
REGISTER_MESSAGE(Ka2UpdateWorldMapRequest);
REGISTER_MESSAGE(Ka2Escape);
REGISTER_MESSAGE(Ka2EscapeRequest);
REGISTER_MESSAGE(Ka2Quenfold);
REGISTER_MESSAGE(Ka2UpdateQuenfoldRequest);
REGISTER_MESSAGE(Ka2PomeliGame);
REGISTER_MESSAGE(Ka2PomeliGameRequest);
REGISTER_MESSAGE(Ka2PomeliEquipmentInfoList);
REGISTER_MESSAGE(Ka2PomeliEquipmentInfoList::Ka2PomeliEquipmentInfo);
REGISTER_MESSAGE(Ka2PomeliDebugRequest);
REGISTER_MESSAGE(Ka2GalleryItem);
REGISTER_MESSAGE(Ka2ArtworkGallery);
REGISTER_MESSAGE(Ka2EventGallery);
REGISTER_MESSAGE(Ka2MovieGallery);
REGISTER_MESSAGE(Ka2SoundGallery);
REGISTER_MESSAGE(Ka2CharacterGallery);
REGISTER_MESSAGE(Ka2FriendshipGallery);
REGISTER_MESSAGE(Ka2UltimateGallery);
REGISTER_MESSAGE(Ka2UpdateArtworkGalleryRequest);
REGISTER_MESSAGE(Ka2UpdateEventGalleryRequest);
REGISTER_MESSAGE(Ka2UpdateMovieGalleryRequest);
REGISTER_MESSAGE(Ka2UpdateSoundGalleryRequest);
REGISTER_MESSAGE(Ka2UpdateCharacterGalleryRequest);
REGISTER_MESSAGE(Ka2UpdateFriendshipGalleryRequest);
REGISTER_MESSAGE(Ka2FriendshipGalleryRequest);
REGISTER_MESSAGE(Ka2UpdateUltimateGalleryRequest);
REGISTER_MESSAGE(Ka2SuperArtGalleryRequest);
REGISTER_MESSAGE(Ka2Novel);
REGISTER_MESSAGE(Ka2NovelTitle);
REGISTER_MESSAGE(Ka2UpdateNovelTitleRequest);
REGISTER_MESSAGE(Ka2NovelMenu);
REGISTER_MESSAGE(Ka2UpdateNovelMenuRequest);
REGISTER_MESSAGE(Ka2NovelChara);
REGISTER_MESSAGE(Ka2UpdateNovelCharaRequest);
REGISTER_MESSAGE(Ka2PocketBook);
REGISTER_MESSAGE(Ka2PbTop);
REGISTER_MESSAGE(Ka2PbMap);
REGISTER_MESSAGE(Ka2PbKotodama);
REGISTER_MESSAGE(Ka2PbPresent);
REGISTER_MESSAGE(Ka2PbReportSkillEx);
REGISTER_MESSAGE(Ka2PbRegulations);
REGISTER_MESSAGE(Ka2PbSystem);
REGISTER_MESSAGE(Ka2PbBacklog);
REGISTER_MESSAGE(Ka2PbOption);
REGISTER_MESSAGE(Ka2PbPet);
REGISTER_MESSAGE(Ka2PbReport);
REGISTER_MESSAGE(Ka2PbRequest);
REGISTER_MESSAGE(Ka2SystemRequest);
REGISTER_MESSAGE(Ka2OptionRequest);
REGISTER_MESSAGE(Ka2PetViewRequest);
REGISTER_MESSAGE(Ka2RegurationRequest);
REGISTER_MESSAGE(Ka2KotodamaInfoList);
REGISTER_MESSAGE(Ka2KotodamaInfoList::Ka2KotodamaInfo);
REGISTER_MESSAGE(Ka2KotodamaDetail);
REGISTER_MESSAGE(Ka2KotodamaViewRequest);
REGISTER_MESSAGE(Ka2PresentInfoList);
REGISTER_MESSAGE(Ka2PresentInfoList::Ka2PresentInfo);
REGISTER_MESSAGE(Ka2PresentDetail);
REGISTER_MESSAGE(Ka2PresentViewRequest);
REGISTER_MESSAGE(Ka2MapInfo);
REGISTER_MESSAGE(Ka2UpdateMapRequest);
REGISTER_MESSAGE(Ka2BacklogInfoList);
REGISTER_MESSAGE(Ka2BacklogInfoList::Ka2BacklogInfo);
REGISTER_MESSAGE(Ka2BacklogInfoList::Ka2Font);
REGISTER_MESSAGE(Ka2HsSequence);
REGISTER_MESSAGE(Ka2Progress);
REGISTER_MESSAGE(Ka2Savedata);
REGISTER_MESSAGE(Ka2ScriptData);
REGISTER_MESSAGE(Ka2PomelifData);
REGISTER_MESSAGE(Ka2GalleryData);
REGISTER_MESSAGE(Ka2AdventureData);
REGISTER_MESSAGE(Ka2NovelData);
REGISTER_MESSAGE(Ka2SystemData);
REGISTER_MESSAGE(Ka2SystemDataGame);
REGISTER_MESSAGE(Ka2SystemdataOption);
REGISTER_MESSAGE(Ka2CharaModelInfo);
REGISTER_MESSAGE(Ka2PauseSpriteRelease);
REGISTER_MESSAGE(Ka2SpotGetColor);
REGISTER_MESSAGE(Ka2SpotGetColorResult);
REGISTER_MESSAGE(GetOffscreenColor);
REGISTER_MESSAGE(GetOffscreenColorResult);
REGISTER_MESSAGE(Ka2ReportGaugeInfo);
REGISTER_MESSAGE(Ka2ReportSkillInfoList);
REGISTER_MESSAGE(Ka2ReportSkillInfoList::Ka2ReportSkillInfo);
REGISTER_MESSAGE(Ka2ReportSkillDetail);
REGISTER_MESSAGE(Ka2ReportSkillExInfoList);
REGISTER_MESSAGE(Ka2ReportSkillExInfoList::Ka2ReportSkillExInfo);
REGISTER_MESSAGE(Ka2ReportSkillExDetail);
REGISTER_MESSAGE(Ka2ReportViewRequest);
REGISTER_MESSAGE(Ka2ReportSkillViewRequest);
REGISTER_MESSAGE(Ka2ReportSkillExViewRequest);
REGISTER_MESSAGE(Ka2ReportChangeInfo);
REGISTER_MESSAGE(Ka2ReportInfoList);
REGISTER_MESSAGE(Ka2ReportInfoList::Ka2ReportInfo);
REGISTER_MESSAGE(Ka2Survival);
REGISTER_MESSAGE(Ka2Survival::Character);
REGISTER_MESSAGE(Ka2Survival::Item);
REGISTER_MESSAGE(Ka2Survival::CollectItem);
REGISTER_MESSAGE(Ka2SurvivalTitle);
REGISTER_MESSAGE(Ka2SurvivalActionSelect);
REGISTER_MESSAGE(Ka2SurvivalActionSetting);
REGISTER_MESSAGE(Ka2SurvivalItemCreate);
REGISTER_MESSAGE(Ka2SurvivalItemList);
REGISTER_MESSAGE(Ka2SurvivalCollect);
REGISTER_MESSAGE(Ka2UpdateSurvivalTitleRequest);
REGISTER_MESSAGE(Ka2UpdateSurvivalSpotSelectRequest);
REGISTER_MESSAGE(Ka2UpdateSurvivalActionSelectRequest);
REGISTER_MESSAGE(Ka2UpdateSurvivalActionSettingRequest);
REGISTER_MESSAGE(Ka2UpdateSurvivalItemCreateRequest);
REGISTER_MESSAGE(Ka2UpdateSurvivalItemListRequest);
REGISTER_MESSAGE(Ka2SurvivalDebugRequest);
REGISTER_MESSAGE(Ka2HsTitle);
REGISTER_MESSAGE(Ka2UpdateTitleRequest);
REGISTER_MESSAGE(Ka2HsMainMenu);
REGISTER_MESSAGE(Ka2UpdateMainMenuRequest);
REGISTER_MESSAGE(Ka2SelectLanguage);
REGISTER_MESSAGE(Ka2UpdateSelectLanguageRequest);
REGISTER_MESSAGE(Ka2SaveDialog);
REGISTER_MESSAGE(Ka2UpdateSaveDialogRequest);
REGISTER_MESSAGE(Ka2HsTrial);
REGISTER_MESSAGE(Ka2HsTrialBullet);
REGISTER_MESSAGE(Ka2HsTrialBullet::Bullet);
REGISTER_MESSAGE(Ka2HsTrialComplete);
REGISTER_MESSAGE(Ka2HsTrialWindow);
REGISTER_MESSAGE(Ka2HsHanron);
REGISTER_MESSAGE(Ka2ClimaxInfer);
REGISTER_MESSAGE(Ka2UpdateTrialRequest);
REGISTER_MESSAGE(Ka2UpdateClimaxInferRequest);
REGISTER_MESSAGE(Ka2UpdateHanronRequest);
REGISTER_MESSAGE(Ka2UpdateSpotSelectRequest);

}  // namespace Kas::GameKa2
