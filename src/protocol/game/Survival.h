#pragma once

#include "protocol/Message.h"

namespace Kas::Game {

/// Holds the types that the survival messages share.
struct Survival : Message<Survival> {
  enum class Spot { Camp, Cleaning, Class, Kitchen, Library, Physics, Art, Health, Garden, It, Music, Gym, Max };
  enum class Status { None, NotAction, Hyper, Fine, Normal, Caution };
  enum class ItemType { Target, Tool, Amenity, Goods, Material };
  enum class IconType { NoIcon, Hp, Collect, Clean, ToHyper };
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
  enum class TargetCharacter { Place, One, All };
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
  };
};

struct UpdateSurvival : Message<UpdateSurvival> {
  WIRE(1, bool, IsActive);
  WIRE(2, int32_t, Target);
  WIRE(3, std::vector<int32_t>, Mode);
  WIRE(4, std::vector<Survival::Character>, Characters);
  WIRE(5, std::vector<Survival::Item>, Items);
  WIRE(6, std::vector<Survival::CollectItem>, CollectItems);
  WIRE(7, int32_t, ItemDiff);
  WIRE(8, int32_t, CharacterDiff);
  WIRE(9, int32_t, CleanLiness);
  WIRE(10, Survival::TutorialStatus, TutorialStatus);
  WIRE(11, bool, IsHelpMode);
};

struct SurvivalTitle : Message<SurvivalTitle> {
  WIRE(1, int32_t, Mode);
};

struct SurvivalTitleRequest : Message<SurvivalTitleRequest> {
  WIRE(1, int32_t, Select);
};

struct SurVivalActionSelectRequest : Message<SurVivalActionSelectRequest> {
  WIRE(1, int32_t, Select);
  WIRE(2, bool, HelpRequest);
};

struct SurvivalActionSettingRequest : Message<SurvivalActionSettingRequest> {
  WIRE(1, int32_t, CharacterId);
  WIRE(2, Survival::Spot, Spot);
  WIRE(3, int32_t, HelpPage);
};

struct SurvivalItemCreateRequest : Message<SurvivalItemCreateRequest> {
  WIRE(1, int32_t, TabNo);
  WIRE(2, int32_t, ItemId);
};

struct SurvivalItemListRequest : Message<SurvivalItemListRequest> {
  WIRE(1, int32_t, TabNo);
  WIRE(2, int32_t, ItemId);
  WIRE(3, int32_t, TargetCharacter);
};

struct SurvivalShortcutRequest : Message<SurvivalShortcutRequest> {
  WIRE(1, int32_t, Id);
};

struct SurvivalSpotSelectRequest : Message<SurvivalSpotSelectRequest> {
  WIRE(1, int32_t, Id);
};

struct Ka1SurvivalDebugRequest : Message<Ka1SurvivalDebugRequest> {
  WIRE(1, int32_t, Ticket);
  WIRE(2, bool, SurvGoodwillAll);
};

}  // namespace Kas::Game
