#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "protocol/game/PocketbookLists.h"
#include "protocol/master/Master.h"
#include "screens/pocketbook/BookPage.h"
#include "screens/pocketbook/MapList.h"

namespace Kas {

/// The map, which the core draws; beside it, where the player may go, and who is where.
class PbMap : public BookPage {
 public:
  FIELD(Ref<MapList>, List);
  FIELD(Ref<Button>, ButtonGo);
  FIELD(Ref<CanvasGroup>, GoGroup);  // around the button
  FIELD(Ref<Object>, GoGlow);        // shown while it can be pressed

  SETTING(bool, DebugFastTravel, false);  // every place can be travelled to, in both titles

  METHOD(OnClickListButton, Object& row);
  METHOD(OnClickCharaButton, Object& person);
  METHOD(OnClickLeftFloorButton);
  METHOD(OnClickRightFloorButton);
  METHOD(OnClickGoButton);

  void Enabled() override;
  void UpdateView(const Game::UpdateFrame& frame) override;
  void Take(const Game::MapInfo& info);  // a piece of the floor's description

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void OnBackClick() override;
  void ShowPlaces();
  void Select(const MapInfoParam& row);
  void ChangeFloor(Game::UpdateMapRequest request);
  void ShowGo();
  bool CanGo(const Game::UpdateFrame& frame) const;

  int chapter_ = 0, progress_ = 0;
  bool cannotJump_ = false;
  bool isGoShown_ = false;  // from the time below on
  double goTime_ = 0;
  double buttonDisableTime_ = 0;  // until then, taps don't count
  Ref<MapCharaParam> wanted_;     // whose place is to be chosen on the next floor
};

}  // namespace Kas
