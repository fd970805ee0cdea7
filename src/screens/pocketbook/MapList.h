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
  int Flag = 0;         // bits, which the title's own page of the map reads
  int Chara = 0;        // bit i: person i is there; below 1, nobody is

  bool HasPerson(int person) const { return Chara > 0 && Chara >> person & 1; }
};

/// A row of the map's list.
class MapInfoParam : public Component {
 public:
  FIELD(Ref<Label>, Text);
  FIELD(Ref<Object>, SelectBg);
  FIELD(Ref<Object>, IconChara);  // shown if somebody is there
  FIELD(Ref<Object>, IconEx);     // shown if there is something else to do

  MapPlaceInfo Info;
};

/// A person's picture next to the map. It shows whether they are on this floor. The name of its object contains the
/// person's number: "Person:3".
class MapCharaParam : public Component {
 public:
  enum class Mode { Deactive, ActiveOut, ActiveIn, ActiveCursor, Dead };

  FIELD(Ref<Image>, IconImage);
  FIELD(std::string, Pictures);         // an atlas, with a sprite for each person's number
  FIELD(Ref<Kas::Animator>, Animator);  // with a state for each mode

  void Created() override;
  void Enabled() override { Show(); }
  int GetNumber() const;
  void Clear();
  void SetPlace(const MapPlaceInfo& place, Mode mode);
  void SetCursor(bool isOn);  // marks the person, without a change of mode
  bool CanBeFound() const { return mode_ != Mode::Deactive && mode_ != Mode::Dead; }
  const MapPlaceInfo& GetPlace() const { return places_.back(); }
  bool IsAt(int place) const;

 private:
  void Show();
  Mode mode_ = Mode::Deactive;
  bool hasCursor_ = false;
  std::vector<MapPlaceInfo> places_;  // where the person is, on this floor or another
};

/// The places of a floor, and who is where. Both titles' handbooks use it.
class MapList : public Component {
 public:
  FIELD(Ref<PoolBehaviour>, BaseListItem);
  FIELD(Ref<Label>, FloorCaptionText);

  // The core describes a floor in several messages: first its name, then its places and people, then its end.
  void SetFloor(const std::string& name);
  void Add(const MapPlaceInfo& place);
  void SetCharaIcon(const MapPlaceInfo& place, bool isDead);
  void ShowPlaces();  // sorted by their Order

  void Select(const MapInfoParam& row);
  Ref<MapInfoParam> GetSelected() const { return selected_; }
  const std::vector<Ref<MapInfoParam>>& GetRows() const { return rows_; }

 private:
  std::vector<MapPlaceInfo> places_;
  std::vector<Ref<MapInfoParam>> rows_;
  Ref<MapInfoParam> selected_;
};

}  // namespace Kas
