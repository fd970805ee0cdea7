#pragma once

#include "protocol/game/FrameRequest.h"
#include "screens/pocketbook/MapPage.h"

namespace Kas {

/// Title 2's map.
class Ka2PbMap : public MapPage {
 public:
  METHOD(OnClickLeftFloorButton);
  METHOD(OnClickRightFloorButton);

  Ka2PbMap() : MapPage({.Opening = 0.8, .Filling = 0.8, .Choosing = 0.5}) {}
  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void Send(const Request& request) override;
  bool CanChoose() const override { return pause_.IsOver(); }
  bool IsExtra(const MapPlaceInfo& place) const override;
  const Travel* FindDoor(const Travel& place) const override;
  bool CanWalk() const override;
  void Walk() override;

  void TurnFloor(Game::KaCtrl control);
  bool CanLeave(const Game::UpdateFrame& frame) const;
  bool CanGoTo(const MapPlaceInfo& place, const Game::UpdateFrame& frame) const;
  bool HasDoor(const Travel& place) const;
  Task Close();

  int chapter_ = 0, progress_ = 0;
  bool cannotJump_ = false, isLocked_ = false, isLeaving_ = false;
};

}  // namespace Kas
