#include "screens/pocketbook/MapPage.h"

#include <algorithm>

#include "content/G.h"
#include "engine/Log.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

void MapPage::Enabled() {
  pause_.Begin(pauses_.Opening);
  GetObject().Get<CanvasGroup>()->Alpha = 1;
  hasBegun_ = false;
}

// ---- the core describes a floor

void MapPage::TakePlace(MapPlaceInfo place) {
  enum { Floor = -1, End = -2 };
  auto* travel = place.Id >= 0 ? G::FindFastTravelDescById(place.Id, false) : nullptr;
  if (place.Id >= 0 && !travel) return Log::Warning("FastTravelDesc が見つかりません。 Id = {}", place.Id);
  if (!place.Cursor && place.Chara < 1) return;

  if (place.Id == End) return ShowPlaces();
  if (place.Id < Floor) return;  // it means nothing
  if (place.Id == Floor) {
    List->SetFloor(place.Name);
    HideGo();
  } else {
    place.Order = travel->Order;
    if (place.Cursor && (travel->Permanent || DebugFastTravel || place.Chara > 0 || IsExtra(place))) List->Add(place);
  }
  List->SetCharaIcon(place, place.Id == Floor);
}

void MapPage::ShowPlaces() {
  List->ShowPlaces();
  auto& rows = List->GetRows();
  for (auto& row : rows) {
    row->IconEx->SetActive(IsExtra(row->Info));
    row->IconChara->SetActive(!IsExtra(row->Info) && row->Info.Chara > 0);
    row->GetObject().Get<Kas::Animator>()->SetBool("Missing", row->Info.Flag & isHere);
  }
  if (auto first = FindFirst()) {
    wanted_ = None;
    Select(*first);
    if (!std::exchange(hasBegun_, true)) BeginAt(*first);
  }
  ShowGo();
}

/// Keys and pad come to a place where the player can go, so that one more press leads there.
Ref<MapInfoParam> MapPage::FindFirst() const {
  auto& rows = List->GetRows();
  auto find = [&](auto&& isRight) {
    auto found = std::find_if(rows.begin(), rows.end(), isRight);
    return found == rows.end() ? Ref<MapInfoParam>() : *found;
  };
  if (wanted_) return find([&](auto& row) { return wanted_->IsAt(row->Info.Id); });
  auto other = find([](auto& row) { return !EventSystem::IsNavigating() || !(row->Info.Flag & isHere); });
  return other || rows.empty() ? other : rows[0];
}

/// Until there were places, keys and pad had only the floor's arrows.
void MapPage::BeginAt(const MapInfoParam& row) {
  EventSystem::Select(None);
  EventSystem::BeginAt(row.GetObject());
}

void MapPage::ShowGo() {
  goTime_ = Time::Game + 0.25;
  pause_.Begin(pauses_.Filling);
}

// ---- choosing a place, or a person who is there

/// Keys and pad go to the chosen place by pressing it again. Where Go is away, any place can be chosen: a core without
/// another floor may answer its arrows with nothing at all.
void MapPage::OnClickListButton(Object& object) {
  auto row = object.Get<MapInfoParam>();
  if (!CanChoose()) return;
  if (List->GetSelected() == row && IsGoShown()) {
    if (EventSystem::IsNavigating()) ButtonGo->Press();
    return;
  }
  pause_.Begin(pauses_.Choosing);
  Select(*row);
}

void MapPage::Select(const MapInfoParam& row) {
  Send({.Select = true, .SelectId = row.Info.Id});
  List->Select(row);
  goTime_ = Time::Game;
}

void MapPage::OnClickCharaButton(Object& object) {
  auto person = object.Get<MapCharaParam>();
  if (!CanChoose() || !person->CanBeFound()) return;
  auto& rows = List->GetRows();
  auto row = std::find_if(rows.begin(), rows.end(), [&](auto& each) { return each->Info.Holds(person->GetNumber()); });
  if (row != rows.end()) return Select(**row);
  wanted_ = person;
  Send({.SelectMap = person->GetPlace().Map, .SetFloor = true});
  HideGo();
}

/// Without a place, Go leads out of here from any floor.
void MapPage::LeaveFloor() {
  wanted_ = None;
  if (List->GetSelected()) HideGo();
}

// ---- going there

void MapPage::UpdateGo(bool canGo) {
  ButtonGo->Interactable = canGo;
  GoGroup->GetObject().SetActive(IsGoShown());
}

std::pair<int, int> MapPage::GetDoorFlags(const Travel& place, int chapter) {
  const std::pair<int, int> flags[] = {{place.Flag1a, place.Flag1b}, {place.Flag2a, place.Flag2b},
                                       {place.Flag3a, place.Flag3b}, {place.Flag4a, place.Flag4b},
                                       {place.Flag5a, place.Flag5b}, {place.Flag6a, place.Flag6b}};
  return chapter >= 1 && chapter <= int(std::size(flags)) ? flags[chapter - 1] : std::pair(0, 0);
}

void MapPage::OnClickGoButton() {
  if (CanWalk()) return Walk();
  if (!pause_.Take()) return;
  auto place = List->GetSelected();
  if (!place) return;
  Request request{.Enter = true, .SelectId = place->Info.Id};
  auto* travel = G::FindFastTravelDescById(place->Info.Id, false);
  if (auto* door = travel ? FindDoor(*travel) : nullptr) {
    Log::Info("alter move to:{}", door->From);
    request.SelectId = door->From;
    request.Tansaku = true;
    request.SelectObj = door->Door;
    request.SelectStart = door->Start;
  }
  Send(request);
  HideGo();
  GetObject().Get<CanvasGroup>()->Alpha = 0;
}

}  // namespace Kas
