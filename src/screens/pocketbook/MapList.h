#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// A place on the map, as the core describes it.
struct MapPlaceInfo {
  int Id = 0, Map = 0, Order = 0;
  std::string Name;
  bool Cursor = false;  // can be chosen
  int Flag = 0;
  int Chara = 0;  // bit i: person i is there; none below 1

  bool Holds(int person) const { return Chara > 0 && Chara >> person & 1; }
};

/// A row of the map's list.
class MapInfoParam : public Component {
 public:
  FIELD(Ref<Label>, Text);
  FIELD(Ref<Object>, SelectBg);
  FIELD(Ref<Object>, IconChara);  // somebody is there
  FIELD(Ref<Object>, IconEx);     // there is something else to do

  MapPlaceInfo Info;
};

/// Tells where a person is. Its object is named after the person's number: "Person:3".
class MapCharaParam : public Component {
 public:
  enum class Mode { Deactive, ActiveOut, ActiveIn, ActiveCursor, Dead };

  FIELD(Ref<Image>, IconImage);
  FIELD(std::string, Pictures);         // by the person's number
  FIELD(Ref<Kas::Animator>, Animator);  // with a state for each mode

  void Created() override;
  void Enabled() override { Show(); }
  int GetNumber() const;
  void Clear();
  void SetPlace(const MapPlaceInfo& place, Mode mode);
  void SetCursor(bool isOn);  // the mode stays
  bool CanBeFound() const { return mode_ != Mode::Deactive && mode_ != Mode::Dead; }
  const MapPlaceInfo& GetPlace() const { return places_.back(); }
  bool IsAt(int place) const;

 private:
  void Show();
  Mode mode_ = Mode::Deactive;
  bool hasCursor_ = false;
  std::vector<MapPlaceInfo> places_;  // on this floor
};

/// The places of a floor, and who is where. Both titles' handbooks use it.
class MapList : public Component {
 public:
  FIELD(Ref<PoolBehaviour>, BaseListItem);
  FIELD(Ref<Label>, FloorCaptionText);

  // The core describes a floor: its name, its places and people, its end.
  void SetFloor(const std::string& name);
  void Add(const MapPlaceInfo& place);
  void SetCharaIcon(const MapPlaceInfo& place, bool isDead);
  void ShowPlaces();  // in the order of travelling

  void Select(const MapInfoParam& row);
  Ref<MapInfoParam> GetSelected() const { return selected_; }
  const std::vector<Ref<MapInfoParam>>& GetRows() const { return rows_; }

 private:
  std::vector<MapPlaceInfo> places_;
  std::vector<Ref<MapInfoParam>> rows_;
  Ref<MapInfoParam> selected_;
};

}  // namespace Kas
