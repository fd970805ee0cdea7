#include "standin/Notebook.h"

#include <algorithm>

#include "protocol/game/Adventure.h"
#include "protocol/game/ScriptFlags.h"
#include "protocol/game_ka2/PocketbookLists.h"
#include "standin/Saves.h"
#include "standin/menus/Belongings.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

Notebook::Notebook(Menus& menus)
    : BookTables(menus.GetSession()), menus_(menus), frames_(session_.Frames), state_(session_.Frames.State) {}

// ---- pages and the way between them

void Notebook::Open(Page page) {
  EnablePages();
  state_.ScriptCtr.Ka2MenuState = decltype(state_.ScriptCtr.Ka2MenuState)(1);
  session_.Stage.Window.Hide(true, turnSeconds);
  isSinglePage_ = page != Page::Top;
  auto roomLayer = session_.Stage.GetLayer();
  LayerScope layer(session_.Stage, [this, roomLayer](Canvas& canvas, Pictures& pictures) {
    if (roomLayer && !isTurning_) roomLayer(canvas, pictures);
    DrawBackground(canvas, pictures);
  });
  while (page != Page::End) {
    page_ = page;
    state_.ScriptCtr.MenuState = int(page);
    session_.Sounds.Play(Sounds::Page);
    page = Show(page);
    if (isSinglePage_ && page == Page::Top) page = Page::End;
  }
  state_.ScriptCtr.MenuState = Frames::NoPage;
  state_.ScriptCtr.Ka2MenuState = {};
  frames_.Next();
  session_.Stage.Window.Hide(state_.ScriptData.Status & 1 << Game::SCDATA_STATUS_WINDOW_OFF);
  if (wantsRules_) menus_.ShowRules();
  if (chosenGift_) Belongings(session_).GiveAway(menus_, *chosenGift_);
}

const Line* Notebook::AskForClue(const Line*& lastShown) {
  isChoosingClue_ = true;
  lastClue_ = lastShown;
  Open(Page::Kotodama);
  lastShown = lastClue_;
  return clue_;
}

void Notebook::EnablePages() {
  constexpr size_t pages = 16;
  state_.Ka2PocketBook.PbEventState.assign(pages, 0);
  state_.Ka2PocketBook.PbMenuState.assign(pages, 0);
  auto& flags = state_.Ka2ScriptData.FlgData[Game::SCDATA_FLG_POCKET_BOOK];
  flags |= Game::SCDATA_FLG_PB_SAVE | Game::SCDATA_FLG_PB_KOTODAMA | Game::SCDATA_FLG_GRUMBO;
  Set(flags, Game::SCDATA_FLG_PB_MAP, session_.Script.FindNamed("table", "places"));
  Set(flags, Game::SCDATA_FLG_PB_CONTROL, !menus_.GetRules().empty());
  state_.Ka2ScriptData.KotodamaNumGet = int(GetEntries("clues").size());
  state_.Ka2ScriptData.MapFloorJumpFlg = 1;
  state_.Ka2ScriptData.FlgData[Game::SCDATA_FLG_MAP_FLOOR] |= 1;
  state_.Ka2Savedata.Ka2AdventureData.PetGlowFlg = Pet(session_.Profile).NeedsCare();
  Belongings(session_).UpdateFrameState();
}

Notebook::Page Notebook::Show(Page page) {
  switch (page) {
    case Page::Map:
      return ShowMap();
    case Page::Kotodama:
      return ShowTickets();
    case Page::Present:
      return ShowGifts();
    case Page::Report:
      return ShowPeople();
    case Page::ReportSkillEx:
      return ShowLessons();
    case Page::Regulation:
      return ShowRules();
    case Page::Pet:
      return ShowPet();
    case Page::System:
      return ShowSystem();
    case Page::BackLog:
      return ShowLog();
    default:
      return ShowTop();
  }
}

/// Hides the room while one page closes and the next one opens. Returns true when the page can draw its own picture.
bool Notebook::DrawBackground(Canvas& canvas, Pictures& pictures) const {
  for (auto* paper : {"games/page", "games/leaf", "games/sheet", "games/hill-map"}) pictures.Get(paper);  // preloads
  if (isTurning_) canvas.Draw(pictures.Get("games/page"), {-210, -180, 0, 0}, 1, Stage::LayerOrder - 1);
  return !isTurning_;
}

void Notebook::SetMode(int mode, float seconds) {
  state_.Ka2PocketBook.PbEventState[size_t(page_)] = mode;
  frames_.Wait(seconds);
}

void Notebook::Enter(int frameIn) {
  SetMode(frameIn, turnSeconds);
  isTurning_ = false;
}

/// Prepares for the next page. If the book closes instead, the text is shown again behind the page that leaves.
void Notebook::Turn(Page next) {
  isTurning_ = next != Page::End && !isSinglePage_;
  if (next == Page::End || (isSinglePage_ && next == Page::Top))
    session_.Stage.Window.Hide(state_.ScriptData.Status & 1 << Game::SCDATA_STATUS_WINDOW_OFF);
}

Notebook::Page Notebook::Close(int frameOut, Page next) {
  Turn(next);
  SetMode(frameOut, turnSeconds);
  SetMode(0);
  return next;
}

Notebook::Page Notebook::ShowTop() {
  enum { FrameIn = 1, Main, FrameOut = 4 };
  Enter(FrameIn);
  SetMode(Main);
  auto next = Page::Top;
  while (next == Page::Top) {
    frames_.Next();
    auto request = frames_.Find<GameKa2::Ka2PbRequest>();
    if (request) next = request->Mode;
    if (auto hide = frames_.Find<Game::HideWindowRequest>(); hide && hide->Hide)
      state_.ScriptData.Status |= 1 << Game::SCDATA_STATUS_WINDOW_OFF;
    wantsRules_ |= frames_.Find<Game::HelpRequest>() != nullptr;
    if (WantsBack() || wantsRules_) next = Page::End;
  }
  return Close(FrameOut, next);
}

// ---- lists whose entries have a detail page of their own

/// Calls `showEntry(index)` for each entry that the player selects or turns to. Calls `take(index)` when the player
/// hands over an entry: if that returns true, the book closes.
template <class Request, class ShowEntry>
Notebook::Page Notebook::ShowList(const std::vector<int>& ids, ShowEntry showEntry,
                                  const std::function<bool(size_t at)>& take, size_t first) {
  enum { FrameIn = 3, Main = 5, Opening, Leaf, Closing = 9, FrameOut };
  size_t at = 0;
  auto select = [&](size_t entry) {
    at = entry;
    state_.Ka2Progress.SelectCursor = int(at);
    showEntry(at);
  };
  Enter(FrameIn);
  if (first < ids.size()) select(first);
  SetMode(Main);
  for (bool isOpen = false;;) {
    frames_.Next();
    if (WantsBack() && (isOpen || !isChoosingClue_)) {
      if (!isOpen) return Close(FrameOut);
      isOpen = false;
      SetMode(Closing, 2 * turnSeconds);
      SetMode(Main);
    }
    if (int step = frames_.IsPressed(CtrlR) - frames_.IsPressed(CtrlL); isOpen && step != 0)
      select((at + ids.size() + size_t(step)) % ids.size());
    auto request = frames_.Find<Request>();
    if (!request) continue;
    bool isTaken = request->Post && !ids.empty() && take(at);
    if (isTaken || request->LeftItem) return Close(FrameOut, Page::End);  // the window still shows what was said last
    if (isOpen) continue;
    auto found = std::find(ids.begin(), ids.end(), request->SelectId);
    if (found == ids.end()) continue;
    if (request->Select || request->Enter) select(size_t(found - ids.begin()));
    if (!request->Enter) continue;
    isOpen = true;
    SetMode(Opening, 2 * turnSeconds);
    SetMode(Leaf);
  }
}

/// Shows the clues. If the story asks for one, it can be handed over.
Notebook::Page Notebook::ShowTickets() {
  if (isChoosingClue_) state_.ScriptCtr.MenuState = int(Page::KotodamaSelect);
  auto entries = GetEntries("clues");
  GameKa2::Ka2KotodamaInfoList list;
  for (auto& entry : entries) list.KotodamaList.push_back({.Id = entry.Id, .Name = GetName(entry)});
  session_.FrontEnd.Write(list);
  auto last = std::find_if(entries.begin(), entries.end(), [&](auto& entry) { return entry.Row == lastClue_; });
  auto show = [&](size_t at) {
    lastClue_ = entries[at].Row;
    session_.FrontEnd.Write(GameKa2::Ka2KotodamaDetail{
        .Id = entries[at].Id, .No = int(at), .Name = GetName(entries[at]), .Desc = GetText("clues", *entries[at].Row)});
  };
  auto take = [&](size_t at) {
    if (isChoosingClue_) clue_ = entries[at].Row;
    return isChoosingClue_;
  };
  size_t first = last == entries.end() ? 0 : size_t(last - entries.begin());
  return ShowList<GameKa2::Ka2KotodamaViewRequest>(GetIds(entries), show, take, first);
}

/// If somebody is with the player, a gift can be handed over.
Notebook::Page Notebook::ShowGifts() {
  Belongings belongings(session_);
  bool canGive = !belongings.GetCompanions().empty();
  if (canGive) state_.ScriptCtr.MenuState = int(Page::PresentSelect);
  auto entries = GetEntries("gifts");
  GameKa2::Ka2PresentInfoList list;
  for (auto& entry : entries) {
    int count = belongings.GetCount(*entry.Row);
    list.PresentList.push_back({.Id = entry.Id, .Name = GetName(entry), .Get = count > 0, .Count = count});
  }
  session_.FrontEnd.Write(list);
  auto show = [&](size_t at) {
    session_.FrontEnd.Write(GameKa2::Ka2PresentDetail{.Id = entries[at].Id,
                                                      .No = int(at),
                                                      .Name = GetName(entries[at]),
                                                      .Desc = belongings.GetAdvice(*entries[at].Row)});
  };
  return ShowList<GameKa2::Ka2PresentViewRequest>(GetIds(entries), show, [&](size_t at) {
    if (canGive) chosenGift_ = entries[at].Row;
    return canGive;
  });
}

// ---- rules, the line's map, what was said

/// Shows the rules, and below each what Marit has added in pencil.
Notebook::Page Notebook::ShowRules() {
  enum { FrameIn = 3, Main, FrameOut = 6 };
  constexpr size_t perPage = 4;
  constexpr Rgb pencil{0x85, 0x54, 0x7F};
  auto rules = GetEntries("rules");
  size_t pages = std::max<size_t>((rules.size() + perPage - 1) / perPage, 1), page = 0;
  PageEnds ends(state_);
  ends.Report(pages == 1, pages == 1);
  constexpr float numberX = 240, textX = numberX + 96, width = 1686 - textX, size = 36;
  LayerScope layer(session_.Stage, [&](Canvas& canvas, Pictures& pictures) {
    if (!DrawBackground(canvas, pictures)) return;
    canvas.Draw(pictures.Get("games/sheet"), {96, 168, 0, 0}, 1, Stage::LayerOrder);
    canvas.SetBox(Canvas::Games, 1, Stage::LayerOrder + 1);
    for (size_t i = page * perPage; i < std::min(rules.size(), (page + 1) * perPage); ++i) {
      float y = 294 + float(i % perPage) * 162;
      canvas.Write(ToUtf16(std::to_string(i + 1)), numberX, y, 60, Weight::Bold, paleInk, 1, Canvas::Games);
      auto rule = GetName(rules[i]);
      auto lines = BreakLines(ToUtf16(rule), size, Weight::Regular, width).size();
      WriteText(canvas, rule, textX, y, width, ink);
      WriteText(canvas, GetText("rules", *rules[i].Row), textX, y + float(lines) * (18 + size), width, pencil);
    }
  });
  Enter(FrameIn);
  SetMode(Main);
  while (!WantsBack()) {
    frames_.Next();
    page = (page + pages + size_t(frames_.IsPressed(CtrlMenuRight) - frames_.IsPressed(CtrlMenuLeft))) % pages;
  }
  return Close(FrameOut);
}

/// Draws all stops, the chosen one, and Marit. If she isn't at a stop, she is in the car. That waits at the loop,
/// except during a ride.
void Notebook::DrawHill(const Line* chosen, Canvas& canvas, Pictures& pictures) const {
  constexpr int order = Stage::LayerOrder;
  if (!DrawBackground(canvas, pictures)) return;
  canvas.Draw(pictures.Get("games/hill-map"), {leaf.X - 400, leaf.Y, 1404, 864}, 1, order);
  auto *loop = session_.Script.FindRow("places", "halfway-loop"), *current = FindCurrentPlace();
  auto* stop = session_.Progress.GetValue(Key::RideStop) ? current : loop;
  if (auto car = stop ? GetPosition(*stop) : std::nullopt)
    canvas.Draw(pictures.Get("games/hill-car"), {car->X - 114, car->Y - 138, 228, 240}, 1, order + 1);
  auto mark = [&](const Line* place, const char* picture, float size, int level, float lift = 0) {
    auto at = place ? GetPosition(*place) : std::nullopt;
    if (at)
      canvas.Draw(pictures.Get(picture), {at->X - size / 2, at->Y - lift - size / 2, size, size}, 1, order + level);
  };
  for (auto& place : GetEntries("places")) mark(place.Row, "games/stop", 32, 2);
  mark(current ? current : loop, "games/here", 64, 3, 60);  // above the stop
  mark(chosen, "games/stop-lit", 100, 4);
}

/// Shows where the player can go, and who is there.
Notebook::Page Notebook::ShowMap() {
  enum { FrameIn = 3, Main = 5, FrameOut = 11, Floor = -1, End = -2, IsHere = 1 };
  auto& frontEnd = session_.FrontEnd;
  auto* hill = session_.Script.FindRow("places", "floor.");
  PageEnds ends(state_);
  ends.Report(true, true);
  const Line* chosen = nullptr;
  LayerScope layer(session_.Stage, [&](Canvas& canvas, Pictures& pictures) { DrawHill(chosen, canvas, pictures); });
  Enter(FrameIn);
  auto places = GetEntries("places");
  auto showFloor = [&] {
    frontEnd.Write(
        GameKa2::Ka2MapInfo{.Id = Floor, .Omit = true, .Name = std::string(hill ? session_.Localize(hill->Text) : "")});
    for (auto& place : places)
      frontEnd.Write(GameKa2::Ka2MapInfo{.Id = place.Id,
                                         .Omit = true,
                                         .Name = GetName(place),
                                         .Chara = GetPeopleMask(*place.Row),
                                         .Mapflag = CanGoTo(*place.Row) ? 0 : IsHere});
    frontEnd.Write(GameKa2::Ka2MapInfo{.Id = End, .Omit = true});
  };
  showFloor();
  for (SetMode(Main); !WantsBack() && session_.Destination.empty();) {
    frames_.Next();
    auto request = frames_.Find<GameKa2::Ka2UpdateMapRequest>();
    if (request && (request->LeftFloor || request->RightFloor)) showFloor();  // there is only one floor
    for (auto& [id, row] : places) {
      if (!request || request->SelectId != id) continue;
      chosen = row;
      if (request->Enter && CanGoTo(*row)) GoTo(*row);
    }
  }
  return Close(FrameOut, session_.Destination.empty() ? Page::Top : Page::End);
}

Notebook::Page Notebook::ShowLog() {
  constexpr int main = 3;
  constexpr float lineWidth = 40;  // in full-width characters
  session_.FrontEnd.Write(MakeLog<GameKa2::Ka2BacklogInfoList>(lineWidth));
  state_.Ka2PocketBook.PbMenuState[size_t(page_)] = main;
  while (!WantsBack()) frames_.Next();
  state_.Ka2PocketBook.PbMenuState[size_t(page_)] = 0;
  Turn(Page::Top);
  frames_.Wait(turnSeconds);
  return Page::Top;
}

// ---- saving, options, the matchbox

Notebook::Page Notebook::ShowSystem() {
  enum { FrameIn = 3, Main = 5, FrameOut = 9, OptionWait, Asks = 5 };
  auto& menu = state_.Ka2PocketBook.PbMenuState[size_t(page_)];
  Enter(FrameIn);
  for (SetMode(Main);;) {
    frames_.Next();
    if (WantsBack() && std::exchange(menu, 0) == 0) return Close(FrameOut);
    if (frames_.FindChoice(&GameKa2::Ka2SystemRequest::TitlebackButtonClicked)) {
      if (menu == Asks) session_.Restart();  // the second click confirms
      menu = Asks;
    }
    if (frames_.FindChoice(&GameKa2::Ka2SystemRequest::SaveButtonClicked)) {
      menu = 1;
      Saves(session_).Save();
      menu = 0;
    } else if (frames_.FindChoice(&GameKa2::Ka2SystemRequest::LoadButtonClicked)) {
      Saves(session_).Load();
    }
    if (!frames_.FindChoice(&GameKa2::Ka2SystemRequest::OptionButtonClicked)) continue;
    SetMode(OptionWait);
    menus_.ShowOptions(0.05f);  // almost at once: the page stays the same
    SetMode(Main);
  }
}

Notebook::Page Notebook::ShowPet() {
  auto& screen = state_.Ka2PbPet;
  using Mode = std::decay_t<decltype(screen.Mode)>;
  using Status = std::decay_t<decltype(screen.Status)>;
  Pet pet(session_.Profile);
  pet.UpdateState();
  LayerScope layer(session_.Stage, [&](Canvas& canvas, Pictures& pictures) { DrawPet(pet, canvas, pictures); });
  auto updateScreen = [&] {  // the buttons depend on the pet's state
    screen.Status = pet.IsDead()                 ? Status::PetStatusDead
                    : pet.GetSize() == Pet::Eggs ? Status::PetStatusSanran
                                                 : Status::PetStatusNormal;
    screen.CanSendPresent = pet.CanEat() && session_.Profile.Get(Key::Beads) > 0;
    frames_.Next();
    screen.Mode = Mode::PetMain;
  };
  frames_.SetModeAndWait(screen.Mode, Mode::PetFrameIn, turnSeconds);
  isTurning_ = false;
  for (updateScreen(); !WantsBack();) {
    frames_.Next();
    bool hasEnded = screen.Status != Status::PetStatusNormal, wantsToGive = frames_.IsPressed(CtrlShowMap);
    if (frames_.IsPressed(CtrlMenuGalleryPlayMode)) pet.Clean();
    if (hasEnded && (wantsToGive || frames_.IsPressed(CtrlMenuEnter))) {
      pet.BeginAgain();
    } else if (wantsToGive && screen.CanSendPresent) {
      session_.Profile.Set(Key::Beads, session_.Profile.Get(Key::Beads) - 1);
      pet.Feed();
    } else {
      continue;
    }
    session_.Sounds.Play(Sounds::Choice);
    frames_.SetModeAndWait(screen.Mode, Mode::PetPresent, 0.5f);
    updateScreen();
  }
  screen.Mode = Mode::PetFrameOut;
  Turn(Page::Top);
  frames_.Wait(turnSeconds);
  screen = {};
  EnablePages();  // the pet may need nothing any more
  frames_.Next();
  return Page::Top;
}

void Notebook::DrawPet(const Pet& pet, Canvas& canvas, Pictures& pictures) const {
  constexpr int order = Stage::LayerOrder;
  if (!DrawBackground(canvas, pictures)) return;
  canvas.Draw(pictures.Get("games/sheet"), {96, 168, 0, 0}, 1, order);
  DrawMatchbox(pet, canvas, pictures, {380, 300}, 1, order + 1);
  canvas.SetBox(Canvas::Games, 1, order + 4);
  if (auto* words = session_.Script.FindRow("pet", pet.GetTextId()))
    canvas.WriteCentred(ToUtf16(session_.Localize(words->Text)), 960, 270, 54, Weight::Bold, ink, 1, Canvas::Games);
  if (!pet.CanEat()) return;
  auto price = session_.GetWord("meal", session_.Profile.Get(Key::Beads));
  canvas.WriteCentred(ToUtf16(price), 960, 852, 34, Weight::Regular, paleInk, 1, Canvas::Games);
}

}  // namespace Kas::Standin
