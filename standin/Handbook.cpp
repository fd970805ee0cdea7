#include "standin/Handbook.h"

#include <algorithm>

#include "engine/Text.h"
#include "protocol/game/Adventure.h"
#include "protocol/game/PocketbookLists.h"
#include "protocol/game/ScriptFlags.h"
#include "protocol/game/System.h"
#include "standin/FrontLayout.h"
#include "standin/Saves.h"
#include "standin/menus/Belongings.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

static constexpr float turnSeconds = 0.3f;  // for a page

/// Returns the area of the paper on a page that the core draws. Its outer edges reach under the book's cover:
/// otherwise, some screens would show a thin line of the scene next to it.
static constexpr Area MakePaper(Area page) {
  constexpr float overlap = 6;
  bool isLeft = page.X < FrontLayout::RightPage.X;
  return {page.X - (isLeft ? overlap : 0), page.Y - overlap, page.Width + overlap, page.Height + 2 * overlap};
}
static constexpr Area leftPage = MakePaper(FrontLayout::LeftPage), rightPage = MakePaper(FrontLayout::RightPage);
static constexpr Rgb paper{0xF6, 0xEE, 0xDD}, ink{0x14, 0x1F, 0x45}, paleInk{0x33, 0x60, 0x8F};

Handbook::Handbook(Menus& menus)
    : BookTables(menus.GetSession()), menus_(menus), frames_(session_.Frames), state_(session_.Frames.State) {}

// ---- pages and the way between them

void Handbook::Open(Page page) {
  constexpr int open = 3, closing = 4;
  EnablePages();
  state_.ScriptCtr.MenuState = open;
  session_.Stage.Window.Hide(true, turnSeconds);
  bool isSinglePage = page != Page::Top;  // a page that was opened alone leads back to the room
  while (page != Page::Close) {
    state_.PbState.Current = state_.PbState.Next = int(page);
    session_.Sounds.Play(Sounds::Page);
    bool closesAtOnce = page == Page::Map || page == Page::Regulation || page == Page::Backlog;
    page = Show(page);
    if (isSinglePage && page == Page::Top) page = Page::Close;
    if (closesAtOnce && page == Page::Top) state_.Ka1PbCommon.PbData.PageInCount = int(turnSeconds * 60);
  }
  state_.PbState.Next = int(Page::Close);
  state_.ScriptCtr.MenuState = closing;
  session_.Stage.Window.Hide(state_.ScriptData.Status & 1 << Game::SCDATA_STATUS_WINDOW_OFF);
  frames_.Wait(turnSeconds);
  state_.PbState.Current = Frames::NoPage;
  state_.PbState.Next = 0;
  state_.ScriptCtr.MenuState = 0;
  frames_.Next();
  if (wantsRules_) menus_.ShowRules();
  if (chosenGift_) Belongings(session_).GiveAway(menus_, *chosenGift_);
}

const Line* Handbook::AskForClue(std::string_view question) {
  question_ = question;
  state_.PbState.IsSelectMode = isChoosingClue_ = true;
  Open(Page::Kotodama);
  state_.PbState.IsSelectMode = isChoosingClue_ = false;
  return clue_;
}

void Handbook::EnablePages() {
  auto& flags = state_.ScriptData.FlgData[Game::SCDATA_FLG_POCKET_BOOK];
  flags |= Game::SCDATA_FLG_PB_SAVE | Game::SCDATA_FLG_PB_KOTODAMA;
  Set(flags, Game::SCDATA_FLG_PB_CONTROL, !menus_.GetRules().empty());
  if (session_.Script.FindNamed("table", "places")) flags |= Game::SCDATA_FLG_PB_MAP;
  state_.ScriptData.KotodamaNumGet = int(GetEntries("clues").size());
  state_.ScriptData.MainFilname0 = session_.Progress.Chapter;
}

Handbook::Page Handbook::Show(Page page) {
  switch (page) {
    case Page::Top:
      return ShowTop();
    case Page::Map:
      return ShowMap();
    case Page::Kotodama:
      return ShowClues();
    case Page::Item:
      return ShowGifts();
    case Page::Report:
      return ShowPeople();
    case Page::Regulation:
      return ShowRules();
    case Page::System:
      return ShowSystem();
    case Page::Backlog:
      return ShowLog();
    case Page::Option:
      ShowPlain();
      return Page::System;
    default:
      return ShowPlain();
  }
}

/// Whether the player wants to go back. For that, the front end's pages press the back button, and some also send a
/// request: both together count once.
bool Handbook::WantsBack() {
  auto request = frames_.Find<Game::PbRequest>();
  bool wantsBack = frames_.IsPressed(CtrlMenuBack) || (request && request->Mode == Page::Close);
  if (!wantsBack && !frames_.IsHeld(CtrlMenuBack)) hasGoneBack_ = false;
  return wantsBack && !std::exchange(hasGoneBack_, true);
}

/// Some pages close at once. A second press that was meant for them must not close this page, too: while it comes in,
/// its arrow can't be touched yet, and the key doesn't count.
Handbook::Page Handbook::ShowTop() {
  auto& framesUntilOpen = state_.Ka1PbCommon.PbData.PageInCount;
  for (;; frames_.Next()) {
    framesUntilOpen = std::max(framesUntilOpen - 1, 0);
    if (frames_.Find<Game::HideWindowRequest>()) state_.ScriptData.Status |= 1 << Game::SCDATA_STATUS_WINDOW_OFF;
    wantsRules_ |= frames_.Find<Game::HelpRequest>() != nullptr;
    auto request = frames_.Find<Game::PbRequest>();
    bool goesBack = WantsBack() && (framesUntilOpen == 0 || request);
    bool opensPage = request && request->Mode != Page::Close;
    if (!goesBack && !wantsRules_ && !opensPage) continue;
    framesUntilOpen = 0;
    return goesBack || wantsRules_ ? Page::Close : request->Mode;
  }
}

Handbook::Page Handbook::ShowPlain() {
  while (!WantsBack()) frames_.Next();
  return Page::Top;
}

void Handbook::ClosePage() {
  state_.Ka1PbCommon.PbData.PageOutCount = 1;
  frames_.Wait(turnSeconds);
  state_.Ka1PbCommon.PbData.PageOutCount = 0;
}

/// The front end shows this page until ClosePage is called.
Handbook::Page Handbook::ShowSystem() {
  for (;; frames_.Next()) {
    if (WantsBack()) return ClosePage(), Page::Top;
    if (frames_.FindChoice(&Game::SystemRequest::OptionButtonClicked)) return ClosePage(), Page::Option;
    if (frames_.FindChoice(&Game::SystemRequest::TitlebackButtonClicked) &&
        menus_.Confirm(std::string(session_.GetWord("leave-story"))))
      session_.Restart();
    if (frames_.FindChoice(&Game::SystemRequest::SaveButtonClicked)) Saves(session_).Save();
    else if (frames_.FindChoice(&Game::SystemRequest::LoadButtonClicked)) Saves(session_).Load();
  }
}

Handbook::Page Handbook::ShowLog() {
  constexpr float lineWidth = 30;  // in full-width characters
  session_.FrontEnd.Write(MakeLog<Game::BacklogInfoList>(lineWidth));
  return ShowPlain();
}

// ---- lists with details for each entry

/// Calls `showEntry(index)` for each entry that the player opens or turns to, and also for each selected one if its
/// text is shown next to the list. Calls `take(index)` when the player hands over an entry: if that returns true, the
/// page closes.
template <class Request, class ShowEntry>
Handbook::Page Handbook::ShowList(ListMode& mode, const std::vector<int>& ids, ShowEntry showEntry,
                                  const std::function<bool(size_t at)>& take) {
  auto setModes = [&](std::initializer_list<ListMode> transition, ListMode last) {
    for (auto next : transition) frames_.SetModeAndWait(mode, next, turnSeconds / 2);
    mode = last;  // the player may answer in its first frame
  };
  constexpr bool hasTextNextToList = requires(Request request) { request.Post; };
  if (hasTextNextToList && !ids.empty()) showEntry(0);
  setModes({ListMode::PbListModeListIn}, ListMode::PbListModeList);
  for (size_t at = 0;; frames_.Next()) {
    bool isOpen = mode == ListMode::PbListModeDetails;
    if (WantsBack() && (isOpen || !isChoosingClue_)) {
      if (!isOpen) break;
      setModes({ListMode::PbListModeDetailsCancel, ListMode::PbListModeListBack}, ListMode::PbListModeList);
    }
    if (int step = frames_.IsPressed(CtrlR) - frames_.IsPressed(CtrlL); isOpen && step != 0)
      showEntry(at = (at + ids.size() + size_t(step)) % ids.size());
    auto request = frames_.Find<Request>();
    if (!request || ids.empty()) continue;
    if (auto found = std::find(ids.begin(), ids.end(), request->SelectId); found != ids.end())
      at = size_t(found - ids.begin());
    if constexpr (hasTextNextToList) {
      if (request->Post && take && take(at)) break;
      if (request->Select && !isOpen) showEntry(at);
    }
    if (!request->Enter || isOpen) continue;
    showEntry(at);
    setModes({ListMode::PbListModeListOut, ListMode::PbListModeDetailsIn}, ListMode::PbListModeDetails);
  }
  setModes({ListMode::PbListModeListCancel, ListMode::PbListModeListClose}, ListMode::PbListModeListClose);
  return chosenGift_ || clue_ ? Page::Close : Page::Top;
}

/// If the story asks for a clue, the list begins with the question.
Handbook::Page Handbook::ShowClues() {
  constexpr int question = 1000;  // its picture's number, too
  auto entries = GetEntries("clues");
  if (isChoosingClue_ && !question_.empty()) entries.insert(entries.begin(), {question, nullptr});
  auto getName = [&](const Entry& entry) {
    return entry.Row ? GetName(entry) : std::string(session_.GetWord("question"));
  };
  Game::KotodamaInfoList list{.IsSelectMode = isChoosingClue_};
  for (auto& entry : entries) list.KotodamaList.push_back({.Id = entry.Id, .Name = getName(entry)});
  session_.FrontEnd.Write(list);
  auto show = [&](size_t at) {
    auto& entry = entries[at];
    session_.FrontEnd.Write(Game::KotodamaDetail{.Id = entry.Id,
                                                 .No = int(at),
                                                 .Name = getName(entry),
                                                 .Desc = entry.Row ? GetText("clues", *entry.Row) : question_,
                                                 .IsSelectMode = isChoosingClue_});
  };
  auto take = [&](size_t at) {
    if (isChoosingClue_) clue_ = entries[at].Row;
    return isChoosingClue_;
  };
  auto next = ShowList<Game::KotodamaViewRequest>(state_.Ka1PbKotodama.Mode, GetIds(entries), show, take);
  return isChoosingClue_ ? Page::Close : next;
}

/// If somebody is with the player, a gift can be handed over.
Handbook::Page Handbook::ShowGifts() {
  Belongings belongings(session_);
  bool canGive = state_.PbState.IsSelectMode = !belongings.GetCompanions().empty();
  auto entries = GetEntries("gifts");
  Game::PresentInfoList list{.IsSelectMode = canGive};
  for (auto& [id, row] : entries) {
    int count = belongings.GetCount(*row);
    list.PresentList.push_back(
        {.Id = id, .Name = std::string(session_.Localize(row->Text)), .Get = count > 0, .Count = count});
  }
  session_.FrontEnd.Write(list);
  auto show = [&](size_t at) {
    auto& [id, row] = entries[at];
    session_.FrontEnd.Write(Game::PresentDetail{.Id = id,
                                                .No = int(at),
                                                .Name = std::string(session_.Localize(row->Text)),
                                                .Desc = belongings.GetAdvice(*row)});
  };
  auto give = [&](size_t at) {
    if (canGive) chosenGift_ = entries[at].Row;
    return canGive;
  };
  auto next = ShowList<Game::PresentViewRequest>(state_.Ka1PbPresent.Mode, GetIds(entries), show, give);
  state_.PbState.IsSelectMode = false;
  return next;
}

// ---- people

Handbook::Page Handbook::ShowPeople() {
  std::vector<std::string> people;
  std::vector<int> numbers;
  Game::ReportInfoList list;
  for (auto& person : GetPeople()) {
    auto pages = GetPages(person);
    if (pages.empty()) continue;
    people.push_back(person);
    numbers.push_back(GetNumber(person));
    list.ReportList.push_back({.Id = numbers.back(), .Page = int(pages.size()) - 1});
  }
  session_.FrontEnd.Write(list);
  size_t shown = 0, page = 0;
  LayerScope layer(session_.Stage, [&](Canvas& canvas, Pictures&) {
    canvas.Fill(rightPage, paper, 1, 1, Stage::LayerOrder);
    if (state_.Ka1PbReport.Mode != ListMode::PbListModeDetails) return;
    auto request = frames_.Find<Game::ReportViewRequest>();
    if (request && request->RightPage) ++page;
    DrawPerson(people[shown], page, canvas);
  });
  return ShowList<Game::ReportViewRequest>(state_.Ka1PbReport.Mode, numbers, [&](size_t at) {
    shown = at;
    page = 0;
    session_.FrontEnd.Write(Game::ReportChangeInfo{.SelectId = numbers[at]});
  });
}

void Handbook::DrawPerson(const std::string& person, size_t page, Canvas& canvas) const {
  canvas.SetBox(Canvas::Games, 1, Stage::LayerOrder + 1);
  float y = 384;
  for (auto& fact : GetFacts(person)) {
    canvas.Write(ToUtf16(fact), 1008, y, 38, Weight::Regular, paleInk, 1, Canvas::Games);
    y += 54;
  }
  auto pages = GetPages(person);
  WriteText(canvas, pages[page % pages.size()], 1008, 588, 744, ink);
}

// ---- the other pages

/// Shows each rule next to a swatch of cloth in its own blue.
Handbook::Page Handbook::ShowRules() {
  constexpr size_t perPage = 4, perSpread = 2 * perPage;
  auto* rules = session_.Script.FindNamed("table", "rules");
  size_t count = rules ? rules->Options.size() : 0,
         spreadCount = std::max<size_t>((count + perSpread - 1) / perSpread, 1), spread = 0;
  PageEnds ends(state_);
  ends.Report(spreadCount == 1, spreadCount == 1);
  LayerScope layer(session_.Stage, [&](Canvas& canvas, Pictures& pictures) {
    for (auto& page : {leftPage, rightPage}) canvas.Fill(page, paper, 1, 1, Stage::LayerOrder);
    canvas.SetBox(Canvas::Games, 1, Stage::LayerOrder + 2);
    for (size_t i = 0; i < std::min(count - spread * perSpread, perSpread); ++i) {
      constexpr float step = 186, swatch = 96, width = 624;
      float x = i < perPage ? 156 : 1020, y = 228 + float(i % perPage) * step;
      size_t number = spread * perSpread + i;
      canvas.DrawTinted(pictures.Get("games/rule"), {x - 12, y - 12, 0, 0}, Blues[i], 1, Stage::LayerOrder + 1);
      canvas.WriteCentred(ToUtf16(std::to_string(number + 1)), x + swatch / 2, y + 64, 44, Weight::Bold,
                          i < perPage ? ink : paper, 1, Canvas::Games);
      auto text = session_.Localize(rules->Options[number].Text);
      bool isLong = BreakLines(ToUtf16(text), 36, Weight::Regular, width).size() > 1;
      WriteText(canvas, text, x + swatch + 36, y + (isLong ? 34 : 61), width, ink);
    }
  });
  for (; !WantsBack(); frames_.Next())
    spread = (spread + spreadCount + size_t(frames_.IsPressed(CtrlMenuRight) - frames_.IsPressed(CtrlMenuLeft))) %
             spreadCount;
  return Page::Top;
}

/// Shows the map of a single floor, whose name is the row `floor.` of the places.
Handbook::Page Handbook::ShowMap() {
  enum { Floor = -1, End = -2 };
  constexpr int isHere = 1;  // so that the player can't go there
  auto& frontEnd = session_.FrontEnd;
  auto places = GetEntries("places");
  auto* floor = session_.Script.FindRow("places", "floor.");
  PageEnds ends(state_);
  ends.Report(true, true);
  auto showFloor = [&] {
    frontEnd.Write(
        Game::MapInfo{.Id = Floor, .Omit = true, .Name = std::string(floor ? session_.Localize(floor->Text) : "")});
    for (auto& [id, row] : places) {
      frontEnd.Write(Game::MapInfo{.Id = id,
                                   .Omit = true,
                                   .Name = std::string(session_.Localize(row->Text)),
                                   .Chara = GetPeopleMask(*row),
                                   .Mapflag = CanGoTo(*row) ? 0 : isHere});
    }
    frontEnd.Write(Game::MapInfo{.Id = End, .Omit = true});
  };
  showFloor();
  state_.Ka1PbMap.Mode = decltype(state_.Ka1PbMap.Mode)::PbMapModeMain;
  state_.ScriptData.MapFloorJumpFlg = 1;

  const Line* chosen = nullptr;
  LayerScope layer(session_.Stage, [&](Canvas& canvas, Pictures& pictures) {
    canvas.Fill(leftPage, paper, 1, 1, Stage::LayerOrder);
    canvas.Draw(pictures.Get("games/map"), FrontLayout::LeftPage, 1, Stage::LayerOrder);
    auto mark = [&](const Line* row, const char* picture, float offsetX, float offsetY) {
      auto place = row ? GetPosition(*row) : std::nullopt;
      if (place)
        canvas.Draw(pictures.Get(picture), {place->X - offsetX, place->Y - offsetY, 0, 0}, 1, Stage::LayerOrder + 1);
    };
    mark(chosen, "games/chosen", 72, 72);
    mark(FindCurrentPlace(), "games/here", 48, 130);  // a pin, whose tip is inside the ring
  });
  while (!WantsBack()) {
    frames_.Next();
    auto request = frames_.Find<Game::UpdateMapRequest>();
    if (!request) continue;
    if (request->LeftFloor || request->RightFloor) showFloor();  // there is only one floor
    auto place = std::find_if(places.begin(), places.end(), [&](auto& each) { return each.Id == request->SelectId; });
    if (place == places.end()) continue;
    chosen = place->Row;
    if (!request->Enter || !CanGoTo(*chosen)) continue;
    GoTo(*chosen);
    break;
  }
  state_.Ka1PbMap.Mode = {};
  return session_.Destination.empty() ? Page::Top : Page::Close;
}

}  // namespace Kas::Standin
