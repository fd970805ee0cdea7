#include "screens/pocketbook/PbMap.h"

#include <algorithm>

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "protocol/Handlers.h"
#include "screens/pocketbook/PocketbookView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(PbMap);

void PbMap::Apply(const Game::MapInfo& info) {
  constexpr int showGoAgain = -3;
  if (info.Id != showGoAgain) return MapPage::Apply(info);
  if (!info.Omit && info.Chara < 1) return;
  GetObject().Get<CanvasGroup>()->Alpha = 1;  // hidden since the player pressed Go, but they are still here
  ShowGoButton();
}

static const bool onPlace =
    Handlers::On<Game::MapInfo>([](auto& info) { GameViews::Get<PocketbookView>().Map->Apply(info); });

void PbMap::Send(const Request& request) { WriteMessage(request); }

BackButtonHandler::Predicate PbMap::GetCanClickBackButton() {
  return [](const Game::UpdateFrame& frame) { return frame.Ka1PbMap.Mode == Game::Ka1PbMap::Mode::PbMapModeMain; };
}

void PbMap::OnBackClick() {
  if (!pause_.IsOver()) return;
  BookPage::Leave();
  GetObject().SetActive(false);
}

void PbMap::ChangeFloor(Request request) {
  pause_.Begin(0.2);
  request.SelectId = List->GetSelected() ? List->GetSelected()->Info.Id : -1;
  Send(request);
  LeaveFloor();
}
void PbMap::OnClickLeftFloorButton() { ChangeFloor({.LeftFloor = true}); }
void PbMap::OnClickRightFloorButton() { ChangeFloor({.RightFloor = true}); }

// ---- what the story allows

static constexpr int isExtension = 1 << 20;  // one of a place's flags

bool PbMap::IsExtra(const MapPlaceInfo& place) const { return place.Flag & isExtension; }

void PbMap::UpdateView(const Game::UpdateFrame& frame) {
  chapter_ = frame.ScriptData.MainFilname0;
  progress_ = frame.ScriptData.MainFilname1;
  cannotJump_ = frame.ScriptData.MapFloorJumpFlg == 0;
  UpdateGoButton(CanGo(frame));
  GoGroup->Alpha = ButtonGo->Interactable ? 1 : 0.5f;
  GoGlow->SetActive(ButtonGo->Interactable);
  UpdateBackButton(frame);
}

bool PbMap::CanGo(const Game::UpdateFrame& frame) const {
  auto& script = frame.ScriptData;
  auto has = [&](int word, int flags) { return (AppUtil::GetWord(script.FlgData, word) & flags) == flags; };
  if (AppUtil::IsSpfFlgTrue(script.SpfFlg, Game::SCDATA_SPF_MESS_DRAW)) return false;
  if (chapter_ == 1 && progress_ == 6 && !has(15, 0x4)) return false;
  if (chapter_ == 4 && progress_ == 17 && !has(13, 0x3000)) return false;

  // Chapter and progress in which the story keeps the player where they are.
  constexpr std::pair<int, int> noTravel[] = {{1, 40}, {2, 13}, {2, 29}, {2, 33}, {3, 38}, {3, 46},
                                              {4, 19}, {5, 19}, {5, 23}, {5, 27}, {5, 30}, {6, 21}};
  constexpr int unreachablePlace = 201;
  auto place = List->GetSelected();
  if (!place) return cannotJump_;  // then Go leads out of here, whatever is listed
  return place->Info.Id != unreachablePlace && !(place->Info.Flag & isHere) &&
         std::find(std::begin(noTravel), std::end(noTravel), std::pair(chapter_, progress_)) == std::end(noTravel);
}

const Master::FastTravelDesc* PbMap::FindDoor(const Travel& place) const {
  auto [earlyFlags, lateFlags] = GetDoorFlags(place, chapter_);
  if (progress_ < 0 || progress_ > 60) return nullptr;
  bool hasDoor = progress_ <= 30 ? earlyFlags >> progress_ & 1 : lateFlags >> (progress_ - 30) & 1;
  return hasDoor ? &place : nullptr;
}

void PbMap::Walk() {
  if (!pause_.HasBeenOverFor(0.2)) return;
  CoreFrame::PushKeyControl(Game::KaCtrl::CtrlLeaveArea);
  OnBackClick();
  GameViews::Get<PocketbookView>().PbCloseAndLeaveArea();
}

}  // namespace Kas
