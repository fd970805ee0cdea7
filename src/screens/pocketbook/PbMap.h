#pragma once

#include "screens/pocketbook/MapPage.h"

namespace Kas {

/// Title 1's map.
class PbMap : public MapPage {
 public:
  FIELD(Ref<Object>, GoGlow);  // shown while the button can be pressed

  SETTING(bool, DebugGoLimitFlag, false);  // switched by the debug menu; this page doesn't use it
  METHOD(OnClickLeftFloorButton);
  METHOD(OnClickRightFloorButton);

  PbMap() : MapPage({.Opening = 0.3, .Filling = 0.45, .Choosing = 0.3}) {}
  void UpdateView(const Game::UpdateFrame& frame) override;
  void Apply(const Game::MapInfo& info);

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void Send(const Request& request) override;
  bool IsExtra(const MapPlaceInfo& place) const override;
  const Travel* FindDoor(const Travel& place) const override;
  bool CanWalk() const override { return cannotJump_; }
  void Walk() override;

  void OnBackClick() override;
  void ChangeFloor(Request request);
  bool CanGo(const Game::UpdateFrame& frame) const;

  int chapter_ = 0, progress_ = 0;
  bool cannotJump_ = false;
};

}  // namespace Kas
