#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "protocol/game/PocketbookLists.h"
#include "protocol/master/Master.h"
#include "screens/pocketbook/MapList.h"
#include "ui/GameViewChild.h"
#include "ui/TapPause.h"

namespace Kas {

/// The page with the map, which the core draws. Next to the map, it lists where the player can go, and shows who is
/// where. Both titles' handbooks use it.
class MapPage : public GameViewChild {
 public:
  FIELD(Ref<MapList>, List);
  FIELD(Ref<Button>, ButtonGo);
  FIELD(Ref<CanvasGroup>, GoGroup);  // holds ButtonGo

  SETTING(bool, DebugFastTravel, false);  // makes it possible to travel to every place

  METHOD(OnClickListButton, Object& row);
  METHOD(OnClickCharaButton, Object& person);
  METHOD(OnClickGoButton);

  void Enabled() override;
  void Disabled() override { requestedPerson_ = None; }
  /// Applies one message of a floor's description, from either title: the floor's name together with the dead, one of
  /// its places, or the end.
  template <class Info>
  void Apply(const Info& info) {
    ApplyPlace({.Id = info.Id,
                .Map = info.Map,
                .Name = info.Name,
                .Cursor = info.Omit,
                .Flag = info.Mapflag,
                .Chara = info.Chara});
  }

 protected:
  using Request = Game::UpdateMapRequest;
  using Travel = Master::FastTravelDesc;
  static constexpr int isHere = 1;  // one of a place's flags: the player is there
  struct Pauses {
    double Opening, Filling, Choosing;  // how many seconds taps are ignored after each of these
  };
  explicit MapPage(const Pauses& pauses) : pauses_(pauses) {}

  virtual void Send(const Request& request) = 0;
  virtual bool CanChoose() const { return true; }
  virtual bool IsExtra(const MapPlaceInfo& place) const = 0;  // whether there is something else to do
  /// Returns the door through which the player reaches the place at this point of the story, or none.
  virtual const Travel* FindDoor(const Travel& place) const = 0;
  /// Whether the player can't jump to places now, but has to walk. Then the Go button only calls Walk().
  virtual bool CanWalk() const = 0;
  virtual void Walk() = 0;

  /// Returns two sets of flags, for the early and for the late steps of a chapter. Each flag says whether the place has
  /// a door in that step.
  static std::pair<int, int> GetDoorFlags(const Travel& place, int chapter);

  void UpdateGoButton(bool canGo);
  void ShowGoButton();
  void HideGoButton() { goButtonTime_ = never; }
  void LeaveFloor();  // call this when the player turns to another floor

  TapPause pause_;

 private:
  static constexpr double never = 1e9;
  void ApplyPlace(MapPlaceInfo place);
  void ShowPlaces();
  Ref<MapInfoParam> FindInitialRow() const;
  void Select(const MapInfoParam& row);
  void MoveFocusTo(const MapInfoParam& row);
  bool IsGoButtonShown() const { return Time::Game >= goButtonTime_; }

  const Pauses pauses_;
  bool hasSelected_ = false;            // whether a place was selected since the page opened
  double goButtonTime_ = never;         // when the Go button appears
  Ref<MapCharaParam> requestedPerson_;  // the person whose place is selected once the requested floor has come
};

}  // namespace Kas
