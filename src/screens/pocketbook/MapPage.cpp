#include "screens/pocketbook/MapPage.h"

#include <algorithm>

#include "content/G.h"
#include "engine/Log.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

void MapPage::Enabled() {
  pause_.Begin(pauses_.Opening);
  GetObject().Get<CanvasGroup>()->Alpha = 1;
  hasSelected_ = false;
}

// ---- the core describes a floor

void MapPage::ApplyPlace(MapPlaceInfo place) {
  enum { Floor = -1, End = -2 };
  auto* travel = place.Id >= 0 ? G::FindFastTravelDescById(place.Id, false) : nullptr;
  if (place.Id >= 0 && !travel) return Log::Warning("FastTravelDesc が見つかりません。 Id = {}", place.Id);
  if (!place.Cursor && place.Chara < 1) return;

  if (place.Id == End) return ShowPlaces();
  if (place.Id < Floor) return;  // other negative ids have no meaning here
  if (place.Id == Floor) {
    List->SetFloor(place.Name);
    HideGoButton();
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
  if (auto first = FindInitialRow()) {
    requestedPerson_ = None;
    Select(*first);
    if (!std::exchange(hasSelected_, true)) MoveFocusTo(*first);
  }
  ShowGoButton();
}

/// Returns the row to select on a new floor. For keys and pad, it is a place where the player isn't yet, so that one
/// more press leads there.
Ref<MapInfoParam> MapPage::FindInitialRow() const {
  auto& rows = List->GetRows();
  auto find = [&](auto&& matches) {
    auto found = std::find_if(rows.begin(), rows.end(), matches);
    return found == rows.end() ? Ref<MapInfoParam>() : *found;
  };
  if (requestedPerson_) return find([&](auto& row) { return requestedPerson_->IsAt(row->Info.Id); });
  auto other = find([](auto& row) { return !EventSystem::IsNavigating() || !(row->Info.Flag & isHere); });
  return other || rows.empty() ? other : rows[0];
}

/// Moves the focus to this row, away from the floor's arrows, which were the only controls until the places came.
void MapPage::MoveFocusTo(const MapInfoParam& row) {
  EventSystem::Select(None);
  EventSystem::OfferFocus(row.GetObject());
}

void MapPage::ShowGoButton() {
  goButtonTime_ = Time::Game + 0.25;
  pause_.Begin(pauses_.Filling);
}

// ---- choosing a place, or a person who is there

/// With keys or pad, pressing the selected place again goes there. While the Go button is hidden, choosing the selected
/// place again brings the button back: the floor's arrows hide it, and a core that has no other floor may not answer
/// them at all.
void MapPage::OnClickListButton(Object& object) {
  auto row = object.Get<MapInfoParam>();
  if (!CanChoose()) return;
  if (List->GetSelected() == row && IsGoButtonShown()) {
    if (EventSystem::IsNavigating()) ButtonGo->Press();
    return;
  }
  pause_.Begin(pauses_.Choosing);
  Select(*row);
}

void MapPage::Select(const MapInfoParam& row) {
  Send({.Select = true, .SelectId = row.Info.Id});
  List->Select(row);
  goButtonTime_ = Time::Game;
}

void MapPage::OnClickCharaButton(Object& object) {
  auto person = object.Get<MapCharaParam>();
  if (!CanChoose() || !person->CanBeFound()) return;
  auto& rows = List->GetRows();
  auto row =
      std::find_if(rows.begin(), rows.end(), [&](auto& each) { return each->Info.HasPerson(person->GetNumber()); });
  if (row != rows.end()) return Select(**row);
  requestedPerson_ = person;
  Send({.SelectMap = person->GetPlace().Map, .SetFloor = true});
  HideGoButton();
}

/// Hides the Go button if a place is selected. If none is, the button stays, since it leads out of here from any floor.
void MapPage::LeaveFloor() {
  requestedPerson_ = None;
  if (List->GetSelected()) HideGoButton();
}

// ---- going there

void MapPage::UpdateGoButton(bool canGo) {
  ButtonGo->Interactable = canGo;
  GoGroup->GetObject().SetActive(IsGoButtonShown());
}

std::pair<int, int> MapPage::GetDoorFlags(const Travel& place, int chapter) {
  const std::pair<int, int> flags[] = {{place.Flag1a, place.Flag1b}, {place.Flag2a, place.Flag2b},
                                       {place.Flag3a, place.Flag3b}, {place.Flag4a, place.Flag4b},
                                       {place.Flag5a, place.Flag5b}, {place.Flag6a, place.Flag6b}};
  return chapter >= 1 && chapter <= int(std::size(flags)) ? flags[chapter - 1] : std::pair(0, 0);
}

void MapPage::OnClickGoButton() {
  if (CanWalk()) return Walk();
  if (!pause_.TryTap()) return;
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
  HideGoButton();
  GetObject().Get<CanvasGroup>()->Alpha = 0;
}

}  // namespace Kas
