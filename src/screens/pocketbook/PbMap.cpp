#include "screens/pocketbook/PbMap.h"

#include <algorithm>

#include "content/G.h"
#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "engine/Log.h"
#include "protocol/Handlers.h"
#include "screens/pocketbook/PocketbookView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(PbMap);

using Request = Game::UpdateMapRequest;

static constexpr int isHere = 1, isExtension = 1 << 20;  // of a place's flags

void PbMap::Enabled() {
  buttonDisableTime_ = Time::Game + 0.3;
  GetObject().Get<CanvasGroup>()->Alpha = 1;
}

BackButtonHandler::Predicate PbMap::GetCanClickBackButton() {
  return [](const Game::UpdateFrame& frame) { return frame.Ka1PbMap.Mode == Game::Ka1PbMap::Mode::PbMapModeMain; };
}

void PbMap::OnBackClick() {
  if (Time::Game < buttonDisableTime_) return;
  Leave();
  GetObject().SetActive(false);
}

// ---- the core describes a floor: its name with the dead, its places, its end; and later whether the player may go
// again

void PbMap::Take(const Game::MapInfo& info) {
  enum { Floor = -1, End = -2, GoAgain = -3 };
  auto* travel = info.Id >= 0 ? G::FindFastTravelDescById(info.Id, false) : nullptr;
  if (info.Id >= 0 && !travel) return Log::Warning("FastTravelDesc が見つかりません。 Id = {}", info.Id);
  if (!info.Omit && info.Chara < 1) return;

  MapPlaceInfo place{.Id = info.Id,
                     .Map = info.Map,
                     .Order = travel ? travel->Order : 0,
                     .Name = info.Name,
                     .Cursor = info.Omit,
                     .Flag = info.Mapflag,
                     .Chara = info.Chara};
  if (info.Id == GoAgain) return ShowGo();
  if (info.Id == End) return ShowPlaces();
  if (info.Id == Floor) {
    List->SetFloor(info.Name);
    isGoShown_ = false;
  } else if (place.Cursor &&
             ((travel && travel->Permanent) || DebugFastTravel || place.Chara > 0 || place.Flag & isExtension)) {
    List->Add(place);
  }
  List->SetCharaIcon(place, info.Id == Floor);
}

static const bool onPlace = Handlers::On<Game::MapInfo>(
    [](const Game::MapInfo& info) { GameViews::Get<PocketbookView>("PocketbookView").Map->Take(info); });

void PbMap::ShowPlaces() {
  List->ShowPlaces();
  auto& rows = List->GetRows();
  for (auto& row : rows) {
    bool isExtra = row->Info.Flag & isExtension;
    row->IconEx->SetActive(isExtra);
    row->IconChara->SetActive(!isExtra && row->Info.Chara > 0);
  }
  auto chosen =
      std::find_if(rows.begin(), rows.end(), [&](auto& row) { return !wanted_ || wanted_->IsAt(row->Info.Id); });
  if (chosen != rows.end()) {
    wanted_ = None;
    Select(**chosen);
  }
  ShowGo();
}

void PbMap::ShowGo() {
  isGoShown_ = true;
  goTime_ = Time::Game + 0.25;
  buttonDisableTime_ = goTime_ + 0.2;
}

// ---- choosing a place, or a person who is there

void PbMap::OnClickListButton(Object& object) {
  auto row = object.Get<MapInfoParam>();
  if (List->GetSelected() == row) return;
  buttonDisableTime_ = Time::Game + 0.3;
  Select(*row);
  isGoShown_ = true;
}

void PbMap::Select(const MapInfoParam& row) {
  WriteMessage(Request{.Select = true, .SelectId = row.Info.Id});
  List->Select(row);
}

void PbMap::OnClickCharaButton(Object& object) {
  auto person = object.Get<MapCharaParam>();
  if (!person->CanBeFound()) return;
  auto& rows = List->GetRows();
  auto row = std::find_if(rows.begin(), rows.end(), [&](auto& each) { return each->Info.Holds(person->GetNumber()); });
  if (row != rows.end()) return Select(**row);
  wanted_ = person;
  ChangeFloor({.SelectMap = person->GetPlace().Map, .SetFloor = true});
}

void PbMap::ChangeFloor(Request request) {
  WriteMessage(request);
  isGoShown_ = false;
}
void PbMap::OnClickLeftFloorButton() {
  buttonDisableTime_ = Time::Game + 0.2;
  ChangeFloor({.SelectId = List->GetSelected() ? List->GetSelected()->Info.Id : -1, .LeftFloor = true});
}
void PbMap::OnClickRightFloorButton() {
  buttonDisableTime_ = Time::Game + 0.2;
  ChangeFloor({.SelectId = List->GetSelected() ? List->GetSelected()->Info.Id : -1, .RightFloor = true});
}

// ---- going there

void PbMap::UpdateView(const Game::UpdateFrame& frame) {
  chapter_ = frame.ScriptData.MainFilname0;
  progress_ = frame.ScriptData.MainFilname1;
  cannotJump_ = frame.ScriptData.MapFloorJumpFlg == 0;
  ButtonGo->Interactable = CanGo(frame);
  GoGroup->Alpha = ButtonGo->Interactable ? 1 : 0.5f;
  GoGlow->SetActive(ButtonGo->Interactable);
  GoGroup->GetObject().SetActive(isGoShown_ && Time::Game >= goTime_);
  UpdateBackButton(frame);
}

bool PbMap::CanGo(const Game::UpdateFrame& frame) const {
  auto& script = frame.ScriptData;
  auto has = [&](int word, int flags) { return (AppUtil::GetWord(script.FlgData, word) & flags) == flags; };
  if (AppUtil::IsSpfFlgTrue(script.SpfFlg, Game::SCDATA_SPF_MESS_DRAW)) return false;
  if (chapter_ == 1 && progress_ == 6 && !has(15, 0x4)) return false;
  if (chapter_ == 4 && progress_ == 17 && !has(13, 0x3000)) return false;

  // Chapter and progress in which the story keeps the player where they are.
  constexpr std::pair<int, int> stays[] = {{1, 40}, {2, 13}, {2, 29}, {2, 33}, {3, 38}, {3, 46},
                                           {4, 19}, {5, 19}, {5, 23}, {5, 27}, {5, 30}, {6, 21}};
  constexpr int neverLeadsThere = 201;
  auto place = List->GetSelected();
  return place && place->Info.Id != neverLeadsThere && !(place->Info.Flag & isHere) &&
         std::find(std::begin(stays), std::end(stays), std::pair(chapter_, progress_)) == std::end(stays);
}

/// Whether the way to a place leads through its door at this point of the story.
static bool HasDoor(const Master::FastTravelDesc& place, int chapter, int progress) {
  const std::pair<int, int> flags[] = {{place.Flag1a, place.Flag1b}, {place.Flag2a, place.Flag2b},
                                       {place.Flag3a, place.Flag3b}, {place.Flag4a, place.Flag4b},
                                       {place.Flag5a, place.Flag5b}, {place.Flag6a, place.Flag6b}};
  if (chapter < 1 || chapter > int(std::size(flags)) || progress < 0 || progress > 60) return false;
  auto [early, late] = flags[chapter - 1];
  return progress <= 30 ? early >> progress & 1 : late >> (progress - 30) & 1;
}

void PbMap::OnClickGoButton() {
  if (Time::Game < buttonDisableTime_) return;
  if (cannotJump_) {
    if (Time::Game < buttonDisableTime_ + 0.2) return;
    CoreFrame::PushKeyControl(Game::KaCtrl::CtrlLeaveArea);
    OnBackClick();
    return GameViews::Get<PocketbookView>("PocketbookView").PbCloseAndLeaveArea();
  }
  auto place = List->GetSelected();
  if (!place) return;
  Request request{.Enter = true, .SelectId = place->Info.Id};
  if (auto* travel = G::FindFastTravelDescById(place->Info.Id, false);
      travel && HasDoor(*travel, chapter_, progress_)) {
    Log::Info("alter move to:{}", travel->From);
    request = {.Enter = true,
               .SelectId = travel->From,
               .Tansaku = true,
               .SelectObj = travel->Door,
               .SelectStart = travel->Start};
  }
  WriteMessage(request);
  isGoShown_ = false;
  GetObject().Get<CanvasGroup>()->Alpha = 0;
}

}  // namespace Kas
