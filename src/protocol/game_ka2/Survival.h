#pragma once

#include "protocol/Message.h"
#include "protocol/game_ka2/Progress.h"

namespace Kas::GameKa2 {

/// Holds the types that the survival messages share.
struct Ka2Survival : Message<Ka2Survival> {
  enum class Spot {
    EsurvivalCollectPlaceCamp,
    EsurvivalCollectPlaceCleaning,
    EsurvivalCollectPlaceMarket,
    EsurvivalCollectPlaceFarm,
    EsurvivalCollectPlaceBeach,
    EsurvivalCollectPlaceRuins,
    EsurvivalCollectPlaceElectric,
    EsurvivalCollectPlaceCastle,
    EsurvivalCollectPlaceMilitaryInstallation,
    EsurvivalCollectPlaceMountain,
    EsurvivalCollectPlaceForest,
    EsurvivalCollectPlaceSea,
    EsurvivalCollectPlaceMax
  };
  enum class Status { None, NotAction, Hyper, Fine, Normal, Caution };
  enum class ItemType { Target, Tool, Amenity, Goods, Material };
  enum class IconType { NoIcon, Hp, Collect, Clean, ToHyper };
  enum class TargetCharacter { Place, One, All };
  enum class AmenityType {
    NotAmenity,
    HpRecovery,
    ActionRecovery,
    CleaningRecovery,
    CollectLevelUp,
    CleaningLevelUp,
    HyperMode
  };
  enum class MaterialType { NotMaterial, Book, Beaker, Pen, Ball, Spanner };
  enum class TutorialStatus { NotSvTutorial, ItemCreateOnly, ActionSelectExplain };
  struct Character : Message<Character> {
    WIRE(1, enum Status, Status);
    WIRE(2, int32_t, CollectLevel);
    WIRE(3, int32_t, CleanLevel);
    WIRE(4, Spot, Target);
    WIRE(5, int32_t, Hp);
    WIRE(6, int32_t, Id);
    WIRE(7, bool, CanReceiveCurrentSelectedItem);
  };
  struct Item : Message<Item> {
    WIRE(1, int32_t, Id);
    WIRE(2, std::string, Name);
    WIRE(3, ItemType, Type);
    WIRE(4, int32_t, Count);
    WIRE(5, bool, IsClassTarget);
    WIRE(6, enum IconType, IconType);
    WIRE(7, TargetCharacter, Target);
    WIRE(8, std::string, Desc);
    WIRE(9, enum AmenityType, AmenityType);
    WIRE(10, enum MaterialType, MaterialType);
    WIRE(11, bool, CanCreate);
  };
  struct CollectItem : Message<CollectItem> {
    WIRE(1, int32_t, Id);
    WIRE(2, int32_t, Count);
    WIRE(3, enum MaterialType, MaterialType);
    WIRE(4, std::string, Name);
  };
};

struct Ka2SurvivalTitle : Message<Ka2SurvivalTitle> {
  enum class Mode {
    EsurvivalTitleStateInit,
    EsurvivalTitleStateFrameInInit,
    EsurvivalTitleStateFrameIn,
    EsurvivalTitleStateSelectAnimationInWait,
    EsurvivalTitleStateSelect,
    EsurvivalTitleStateFrameOut,
    EsurvivalTitleStateCheckWindow1,
    EsurvivalTitleStateCheckWindow2,
    EsurvivalTitleStateMax
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, Ka2Progress::State, State);
};

struct Ka2SurvivalActionSelect : Message<Ka2SurvivalActionSelect> {
  enum class Mode {
    EsvActionSelectStateInit,
    EsvActionSelectStateLoadingStartWait,
    EsvActionSelectStateLoading,
    EsvActionSelectStateFrameIn,
    EsvActionSelectStateFrameInWait,
    EsvActionSelectStateMain,
    EsvActionSelectStateOk,
    EsvActionSelectStateFrameOut,
    EsvActionSelectStatePocketBookOutWait,
    EsvActionSelectStatePocketBookWait,
    EsvActionSelectStatePocketBookEndFadeWait,
    EsvActionSelectStateEnd,
    EsvActionSelectStateHelpIn,
    EsvActionSelectStateHelpMain,
    EsvActionSelectStateHelpClose,
    EsvActionSelectStateMax
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, Ka2Survival::TutorialStatus, TutorialStatus);
  WIRE(3, bool, IsHelpMode);
};

struct Ka2SurvivalActionSetting : Message<Ka2SurvivalActionSetting> {
  enum class Mode {
    EsvActionSettingStateInit,
    EsvActionSettingStateLoadingStartWait,
    EsvActionSettingStateLoading,
    EsvActionSettingStateFrameIn,
    EsvActionSettingStateFrameInWait,
    EsvActionSettingStateMain,
    EsvActionSettingStateCheckWindow,
    EsvActionSettingStateOk,
    EsvActionSettingStateFrameOut,
    EsvActionSettingStateHelpWindow,
    EsvActionSettingStateEnd,
    EsvActionSettingStateMax
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, int32_t, CleanLevel);
  WIRE(3, std::vector<Ka2Survival::Character>, Characters);
};

struct Ka2SurvivalItemCreate : Message<Ka2SurvivalItemCreate> {
  enum class Mode {
    EsvItemCreateStateInit,
    EsvItemCreateStateLoadingStartWait,
    EsvItemCreateStateLoading,
    EsvItemCreateStateFrameIn,
    EsvItemCreateStateFrameInWait,
    EsvItemCreateStateMain,
    EsvItemCreateStateOk,
    EsvItemCreateStateFrameOut,
    EsvItemCreateStateTutorialEndWait,
    EsvItemCreateStateTutorialEnd,
    EsvItemCreateStateEnd,
    EsvItemCreateStateMax
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, std::vector<Ka2Survival::Item>, Items);
  WIRE(3, int32_t, ItemDiff);
};

struct Ka2SurvivalItemList : Message<Ka2SurvivalItemList> {
  enum class Mode {
    ESvItemListStateInit,
    ESvItemListStateLoadingStartWait,
    ESvItemListStateLoading,
    ESvItemListStateFrameIn,
    ESvItemListStateFrameInWait,
    ESvItemListStateMain,
    ESvItemListStateItemUse,
    ESvItemListStateItemUser,
    ESvItemListStateFrameOut,
    ESvItemListStateEnd,
    ESvItemListStateMax
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, int32_t, CleanLevel);
  WIRE(3, std::vector<Ka2Survival::Character>, Characters);
  WIRE(4, std::vector<Ka2Survival::Item>, Items);
  WIRE(5, int32_t, ItemDiff);
  WIRE(6, int32_t, CharacterDiff);
};

struct Ka2SurvivalCollect : Message<Ka2SurvivalCollect> {
  enum class Mode {
    ESvCollectStateInit,
    ESvCollectStateLoadingStartWait,
    ESvCollectStateLoading,
    ESvCollectStateFrameIn,
    ESvCollectStateFrameInWait,
    ESvCollectStateStartWait,
    ESvCollectStateMain,
    ESvCollectStateFinishWait,
    ESvCollectStateResult,
    ESvCollectStateFrameOut,
    ESvCollectStateEnd,
    ESvCollectStateMax
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, std::vector<Ka2Survival::CollectItem>, CollectItems);
};

struct Ka2UpdateSurvivalTitleRequest : Message<Ka2UpdateSurvivalTitleRequest> {
  WIRE(1, int32_t, SelectTitle);
  WIRE(2, int32_t, SelectWindow1);
  WIRE(3, int32_t, SelectWindow2);
};

struct Ka2UpdateSurvivalSpotSelectRequest : Message<Ka2UpdateSurvivalSpotSelectRequest> {
  WIRE(1, int32_t, Id);
};

struct Ka2UpdateSurvivalActionSelectRequest : Message<Ka2UpdateSurvivalActionSelectRequest> {
  WIRE(1, int32_t, Select);
  WIRE(2, bool, HelpRequest);
};

struct Ka2UpdateSurvivalActionSettingRequest : Message<Ka2UpdateSurvivalActionSettingRequest> {
  WIRE(1, int32_t, CharacterId);
  WIRE(2, Ka2Survival::Spot, Spot);
};

struct Ka2UpdateSurvivalItemCreateRequest : Message<Ka2UpdateSurvivalItemCreateRequest> {
  WIRE(1, int32_t, TabNo);
  WIRE(2, int32_t, ItemId);
};

struct Ka2UpdateSurvivalItemListRequest : Message<Ka2UpdateSurvivalItemListRequest> {
  WIRE(1, int32_t, TabNo);
  WIRE(2, int32_t, ItemId);
  WIRE(3, int32_t, TargetCharacter);
};

struct Ka2SurvivalDebugRequest : Message<Ka2SurvivalDebugRequest> {
  WIRE(1, int32_t, Ticket);
  WIRE(2, bool, SurvGoodwillAll);
};

}  // namespace Kas::GameKa2
