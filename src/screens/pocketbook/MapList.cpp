#include "screens/pocketbook/MapList.h"

#include <algorithm>

#include "core/Util.h"
#include "engine/ui/ScrollView.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

REGISTER(MapInfoParam);
REGISTER(MapCharaParam);
REGISTER(MapList);

// ---- a person

void MapCharaParam::Created() { ShowPicture(*IconImage, Pictures, GetNumber()); }
int MapCharaParam::GetNumber() const { return Util::GetId(GetObject()); }

void MapCharaParam::Clear() {
  places_.clear();
  mode_ = Mode::Deactive;
  SetCursor(false);
}

void MapCharaParam::SetPlace(const MapPlaceInfo& place, Mode mode) {
  places_.push_back(place);
  mode_ = mode;
  Show();
}

void MapCharaParam::SetCursor(bool isOn) {
  hasCursor_ = isOn;
  Show();
}

bool MapCharaParam::IsAt(int place) const {
  return std::any_of(places_.begin(), places_.end(), [&](auto& each) { return each.Id == place; });
}

void MapCharaParam::Show() {
  constexpr const char* states[] = {"Deactive", "ActiveOut", "ActiveIn", "ActiveCursor", "Dead"};
  for (auto* state : states) Animator->ResetTrigger(state);  // so that no earlier trigger is still waiting
  Animator->SetTrigger(states[size_t(hasCursor_ ? Mode::ActiveCursor : mode_)]);
  GetObject().Get<Button>()->Navigates = CanBeFound();
}

// ---- the floor

void MapList::SetFloor(const std::string& name) {
  BaseListItem->DestroyAll();
  rows_.clear();
  places_.clear();
  selected_ = None;
  FloorCaptionText->Text = name;
  for (auto& person : GetObject().GetAllInChildren<MapCharaParam>()) person->Clear();
}

void MapList::Add(const MapPlaceInfo& place) {
  bool isKnown = std::any_of(places_.begin(), places_.end(), [&](auto& each) { return each.Id == place.Id; });
  if (place.Id >= 0 && !isKnown) places_.push_back(place);
}

void MapList::SetCharaIcon(const MapPlaceInfo& place, bool isDead) {
  using Mode = MapCharaParam::Mode;
  bool isChosen = place.Cursor && selected_ && selected_->Info.Id == place.Id;
  for (auto& person : GetObject().GetAllInChildren<MapCharaParam>()) {
    if (!place.HasPerson(person->GetNumber())) continue;
    person->SetPlace(place, isDead ? Mode::Dead : place.Cursor ? Mode::ActiveIn : Mode::ActiveOut);
    person->SetCursor(isChosen);
  }
}

void MapList::ShowPlaces() {
  BaseListItem->DestroyAll();  // the core may send the end of a floor twice
  rows_.clear();
  std::stable_sort(places_.begin(), places_.end(), [](auto& a, auto& b) { return a.Order < b.Order; });
  for (auto& place : places_) {
    auto row = BaseListItem->Create().Get<MapInfoParam>();
    row->Info = place;
    row->Text->Text = place.Name;
    for (auto& mark : {row->SelectBg, row->IconChara, row->IconEx}) mark->SetActive(false);
    rows_.push_back(row);
  }
  BaseListItem->GetObject().GetInParent<ScrollView>()->SetFraction({0, 1});
}

void MapList::Select(const MapInfoParam& chosen) {
  for (auto& row : rows_) {
    row->SelectBg->SetActive(&*row == &chosen);
    if (&*row == &chosen) selected_ = row;
  }
  for (auto& person : GetObject().GetAllInChildren<MapCharaParam>())
    person->SetCursor(chosen.Info.HasPerson(person->GetNumber()));
}

}  // namespace Kas
