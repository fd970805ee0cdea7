#include "screens/pocketbook/Ka2PbMap.h"

#include <algorithm>

#include "content/G.h"
#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "protocol/Handlers.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "protocol/game_ka2/PocketbookLists.h"
#include "screens/pocketbook/Ka2PocketbookView.h"
#include "screens/story/Ka2TansakuView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(Ka2PbMap);

using enum Game::KaCtrl;
using Mode = enum GameKa2::Ka2PbMap::Mode;

static const bool onPlace =
    Handlers::On<GameKa2::Ka2MapInfo>([](auto& info) { GameViews::Get<Ka2PocketbookView>().Map->Apply(info); });

void Ka2PbMap::Send(const Request& request) {
  WriteMessage(GameKa2::Ka2UpdateMapRequest{.Select = request.Select,
                                            .Enter = request.Enter,
                                            .SelectId = request.SelectId,
                                            .SelectMap = request.SelectMap,
                                            .SetFloor = request.SetFloor,
                                            .Tansaku = request.Tansaku,
                                            .SelectObj = request.SelectObj,
                                            .SelectStart = request.SelectStart});
}

static Mode GetMode(const Game::UpdateFrame& frame) {
  return Mode(Ka2State::GetPageMode(frame, GameKa2::Ka2PocketBook::Mode::EPocketBookMenuMap));
}
BackButtonHandler::Predicate Ka2PbMap::GetCanClickBackButton() {
  return [](const Game::UpdateFrame& frame) {
    return GetMode(frame) == Mode::EPbMapStateMain || GetMode(frame) == Mode::EPbMapStateMapLoading;
  };
}

void Ka2PbMap::TurnFloor(Game::KaCtrl control) {
  CoreFrame::PushKeyControl(control);
  LeaveFloor();
}
void Ka2PbMap::OnClickLeftFloorButton() { TurnFloor(CtrlL); }
void Ka2PbMap::OnClickRightFloorButton() { TurnFloor(CtrlR); }

void Ka2PbMap::UpdateView(const Game::UpdateFrame& frame) {
  auto& script = frame.Ka2ScriptData;
  chapter_ = script.MainFilname0;
  progress_ = AppUtil::GetWord(script.WakData, Game::SCDATA_WAK_20);
  cannotJump_ = script.MapFloorJumpFlg == 0;
  isLocked_ = !(AppUtil::GetWord(script.FlgData, 12) >> 11 & 1);
  auto place = List->GetSelected();
  UpdateGoButton(place && CanGoTo(place->Info, frame) && CanLeave(frame));
  ButtonGo->GetObject().SetActive(!List->GetRows().empty());
  UpdateBackButton(frame);
  bool isLeaving = GetMode(frame) == Mode::EPbMapStateFrameOut;
  if (!std::exchange(isLeaving_, isLeaving) && isLeaving) Run(Close());
}

Task Ka2PbMap::Close() {
  co_await NextFrame();
  List->SetFloor("");
  GetObject().SetActive(false);
}

// ---- what the story allows

static constexpr int isExtra = 1 << 28;  // one of a place's flags

bool Ka2PbMap::IsExtra(const MapPlaceInfo& place) const { return place.Flag & isExtra; }

/// Whether the story lets the player leave the place where they are.
bool Ka2PbMap::CanLeave(const Game::UpdateFrame& frame) const {
  if (Ka2State::IsMessage(frame)) return false;
  auto& script = frame.Ka2ScriptData;
  int place = script.MainFilname2;
  auto has = [&](int word, int flags) { return (AppUtil::GetWord(script.FlgData, word) & flags) == flags; };
  switch (chapter_) {
    case 0:
      return place != 100 || progress_ != 3 || !isLocked_;
    case 2:
      if (progress_ == 10) return !has(12, 1 << 22);
      if (place != 25) return true;
      if (progress_ == 23) return false;
      return progress_ != 2 || (has(11, 1 << 11) && has(12, 1 << 12));
    case 3:
      if (progress_ == 4 && place >= 40 && place <= 64) return !has(15, 0x1F);
      if (progress_ == 100 && ((place >= 55 && place <= 64) || place == 319)) return has(15, 0xF << 27);
      return true;
    case 5:
      return progress_ != 2 || !has(12, 1 << 1);
    default:
      return true;
  }
}

bool Ka2PbMap::CanGoTo(const MapPlaceInfo& place, const Game::UpdateFrame& frame) const {
  using StoryStep = std::pair<int, int>;  // chapter and progress
  constexpr StoryStep noTravel[] = {{1, 16},  {1, 101}, {2, 16},  {2, 101}, {2, 108}, {2, 109}, {3, 5},
                                    {3, 25},  {3, 29},  {3, 101}, {3, 102}, {4, 5},   {4, 6},   {4, 8},
                                    {4, 9},   {4, 18},  {4, 19},  {4, 107}, {4, 108}, {5, 103}, {5, 104},
                                    {5, 304}, {5, 305}, {5, 306}, {5, 307}};
  constexpr StoryStep extrasOnly[] = {{1, 100}, {2, 105}, {3, 4}, {3, 16}, {3, 100}, {4, 100},
                                      {4, 101}, {4, 105}, {5, 3}, {5, 7},  {5, 19},  {5, 101}};
  auto isNow = [now = StoryStep(chapter_, progress_)](auto& steps) {
    return std::find(std::begin(steps), std::end(steps), now) != std::end(steps);
  };
  if (place.Flag & isHere || isNow(noTravel) || (!IsExtra(place) && isNow(extrasOnly))) return false;
  uint32_t floors = uint32_t(AppUtil::GetWord(frame.Ka2ScriptData.FlgData, Game::SCDATA_FLG_MAP_FLOOR));
  return place.Map < 0 || place.Map > 31 || floors >> place.Map & 1;
}

/// Returns the door of the place, or of a place that contains it: the outermost one, if several places have one.
const Master::FastTravelDesc* Ka2PbMap::FindDoor(const Travel& place) const {
  constexpr int maxDepth = 8;
  const Travel* found = nullptr;
  auto* each = &place;
  for (int i = 0; each && i < maxDepth; ++i) {
    if (HasDoor(*each)) found = each;
    each = each->Parent > 0 ? G::FindFastTravelDescById(each->Parent, false) : nullptr;
  }
  return found;
}

bool Ka2PbMap::HasDoor(const Travel& place) const {
  int id = place.Id;
  auto isOneOf = [id](std::initializer_list<int> ids) { return std::find(ids.begin(), ids.end(), id) != ids.end(); };
  if (chapter_ == 0) {
    if (progress_ == 4) return isOneOf({1, 2, 3, 4, 101, 102, 104, 142, 143});
    if (progress_ == 3) return isOneOf({1, 2, 3, 4, 101, 102, 104, 142}) || (id == 100 && isLocked_);
    return id == 104;
  }
  constexpr std::array<int, 3> always[] = {{1, 100, 108}, {2, 105, 116}, {5, 101, 105}};
  if (std::find(std::begin(always), std::end(always), std::array{chapter_, progress_, id}) != std::end(always))
    return true;
  constexpr int firstLateStep = 100, flagCount = 31;
  auto [earlyFlags, lateFlags] = GetDoorFlags(place, chapter_);
  if (progress_ >= 0 && progress_ < flagCount) return earlyFlags >> progress_ & 1;
  return progress_ >= firstLateStep && progress_ < firstLateStep + flagCount &&
         lateFlags >> (progress_ - firstLateStep) & 1;
}

bool Ka2PbMap::CanWalk() const {
  auto room = GameViews::Find<Ka2TansakuView>();
  return cannotJump_ && room && room->IsInRoom();
}

void Ka2PbMap::Walk() {
  if (!pause_.TryTap()) return;
  CoreFrame::PushKeyControl(CtrlMenuBack);
  GameViews::Get<Ka2PocketbookView>().PbCloseAndLeaveArea();
  GameViews::Find<Ka2TansakuView>()->DisableShootTime();
}

}  // namespace Kas
