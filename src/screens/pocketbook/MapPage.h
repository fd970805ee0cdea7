#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "protocol/game/PocketbookLists.h"
#include "protocol/master/Master.h"
#include "screens/pocketbook/MapList.h"
#include "ui/GameViewChild.h"
#include "ui/TapPause.h"

namespace Kas {

/// The map, which the core draws; beside it, where the player may go, and who is where. Both titles' handbooks use it.
class MapPage : public GameViewChild {
 public:
  FIELD(Ref<MapList>, List);
  FIELD(Ref<Button>, ButtonGo);
  FIELD(Ref<CanvasGroup>, GoGroup);  // around the button

  SETTING(bool, DebugFastTravel, false);  // every place can be travelled to

  METHOD(OnClickListButton, Object& row);
  METHOD(OnClickCharaButton, Object& person);
  METHOD(OnClickGoButton);

  void Enabled() override;
  void Disabled() override { wanted_ = None; }
  /// A piece of a floor's description, from either title's message: its name with the dead, its places, its end.
  template <class Info>
  void Take(const Info& info) {
    TakePlace({.Id = info.Id,
               .Map = info.Map,
               .Name = info.Name,
               .Cursor = info.Omit,
               .Flag = info.Mapflag,
               .Chara = info.Chara});
  }

 protected:
  using Request = Game::UpdateMapRequest;
  using Travel = Master::FastTravelDesc;
  static constexpr int isHere = 1;  // of a place's flags: the player is there
  struct Pauses {
    double Opening, Filling, Choosing;  // seconds after these in which taps don't count
  };
  explicit MapPage(const Pauses& pauses) : pauses_(pauses) {}

  virtual void Send(const Request& request) = 0;
  virtual bool CanChoose() const { return true; }
  virtual bool IsExtra(const MapPlaceInfo& place) const = 0;  // there is something else to do
  /// The way to a place may lead through a door at this point of the story. None when it doesn't.
  virtual const Travel* FindDoor(const Travel& place) const = 0;
  /// Where no jump is possible, the player walks; then this is all that Go does.
  virtual bool CanWalk() const = 0;
  virtual void Walk() = 0;

  /// A bit for each time of a chapter: early ones, and late ones.
  static std::pair<int, int> GetDoorFlags(const Travel& place, int chapter);

  void UpdateGo(bool canGo);
  void ShowGo();
  void HideGo() { goTime_ = never; }
  void LeaveFloor();  // the player turns to another one

  TapPause pause_;

 private:
  static constexpr double never = 1e9;
  void TakePlace(MapPlaceInfo place);
  void ShowPlaces();
  Ref<MapInfoParam> FindFirst() const;
  void Select(const MapInfoParam& row);
  void BeginAt(const MapInfoParam& row);
  bool IsGoShown() const { return Time::Game >= goTime_; }

  const Pauses pauses_;
  bool hasBegun_ = false;      // since it was opened, a place was chosen
  double goTime_ = never;      // when Go comes
  Ref<MapCharaParam> wanted_;  // whose place is to be chosen on the floor that was asked for
};

}  // namespace Kas
