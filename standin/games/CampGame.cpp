#include <algorithm>

#include "standin/Handbook.h"
#include "standin/Saves.h"
#include "standin/games/Camp.h"
#include "standin/games/PageGame.h"
#include "standin/games/PlainCamp.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// The camp: ten days of survival. `open season ROOM PERSON 1 2` names the room to which people return, who waits
/// there, and the music.
class CampGame : public PageGame {
 public:
  CampGame(Menus& menus, const Line& line) : PageGame(menus, line), camp_(session_) {}

 private:
  enum Page { Home, Tasks, Making, Stores, Return };  // with title 1's numbers
  enum Mode { Closed = 0, Opening = 3, Settling, Main, Asking, Leaving, Gone };
  enum Choice { Work = 1, Make, Store, Book, Help };

  void Enter() override { session_.Stage.SetPerson(""); }
  Answer Ask() override;
  void Leave() override;

  void ShowEnding();
  void GoBackTo(const std::string& room);
  bool WantsToBegin();
  void PlayMusic();
  void PlayHome();
  void ShowHelp();
  bool PlayTasks();  // returns whether the day begins
  void PlayMaking();
  void PlayStores();
  void GiveItem();
  void PlayReturn();
  bool WaitForAnswer();  // returns whether it was yes
  /// Title 1's last day: the fair that everything was made for. Nobody is sent out any more, since nothing that they
  /// bring home would be of use.
  bool IsFair() const { return session_.IsKa1 && camp_.GetDay() == Camp::Days; }

  void Open(Page page);
  void Close(Page page, std::initializer_list<int> modes);
  void SetMode(Page page, int mode);
  void FillMessages();
  template <class Request, class Ka2Request, class Take>
  void Read(Take take);

  void Draw(Canvas& canvas, Pictures& pictures) override;

  Camp camp_;
  std::vector<Game::Survival::CollectItem> found_;
  int item_ = 0, person_ = 0, itemDiff_ = -1;  // chosen on the pages; the item whose number has changed
  bool isAtHome_ = false, isOver_ = false;
};

static const RegisterGame<CampGame> registered("open season");

MiniGame::Answer CampGame::Ask() {
  auto formerRoom = session_.Stage.GetRoom();
  if (camp_.GetDay() == 0) {
    if (!session_.Profile.GetSave(Saves::CampSave).empty() && !WantsToBegin()) return MakeLeaveAnswer();
    camp_.Begin();
  }
  isAtHome_ = true;
  isOver_ = camp_.IsOver();
  for (int day = 0; camp_.GetDay() <= Camp::Days && !isOver_;) {
    bool isNew = std::exchange(day, camp_.GetDay()) != day;
    if (isNew || camp_.HasNews()) Leave();  // makes room for the speaker; otherwise, page follows page
    if (isNew) {
      PlayMusic();
      Saves(session_).AutoSave();
      if (auto* morning = camp_.GetMorning()) ShowText("", *morning);
    }
    if (camp_.HasNews()) {
      isOver_ = camp_.GetEnding()->Get(3) == "over";
      if (camp_.GetDay() < Camp::Days) ShowWord(isOver_ ? "season-over" : "season-enough");
      camp_.TakeNews();  // only now: if the program is closed before, these words come again
    }
    session_.Stage.Window.Close();
    if (!isOver_) PlayHome();
  }
  Leave();
  camp_.End();
  ShowEnding();
  session_.Profile.SetSave(Saves::CampSave, "");
  GoBackTo(formerRoom);
  return MakeLeaveAnswer();
}

/// Tells how the camp has ended. Some ends have a picture of their own, of the last day, even if they came earlier.
void CampGame::ShowEnding() {
  auto* end = camp_.GetEnding();
  if (!end) return;
  if (auto room = Camp::GetRoom(*end); !room.empty()) {
    isAtHome_ = false;
    session_.Stage.SetRoom(std::string(room), 0.8f);
  }
  ShowText("", *end);
  if (auto* text = session_.Script.FindText("season-ends", *end)) ShowText("", *text);
}

/// Fades out with the camp's picture, and in with the former room.
void CampGame::GoBackTo(const std::string& room) {
  auto& stage = session_.Stage;
  stage.Window.Close();
  stage.FadeTo(1, 0.8f, stage.Window.GetShade());
  while (stage.IsFading()) frames_.Next();
  isAtHome_ = false;
  stage.SetRoom(room, 0);
  stage.FadeTo(0, 0.6f, {});
}

/// Asks whether to continue the unfinished camp, and loads it if so. Returns true if the player gives it up.
bool CampGame::WantsToBegin() {
  enum { GoOn, Anew };
  for (;;) {
    int answer = menus_.AskClosable(menus_.GetRows({"season-go-on", "season-anew", "title"}));
    if (answer == GoOn) Saves(session_).Load(session_.Profile.GetSave(Saves::CampSave));
    if (answer != Anew) return false;
    if (menus_.AskClosable(menus_.GetRows({"season-keep", "season-replace"})) == 1) return true;
  }
}

/// Plays this day's music: the pieces take turns.
void CampGame::PlayMusic() {
  constexpr size_t first = 3;
  auto& words = line_.Arguments;
  if (words.size() > first)
    session_.Sounds.SetMusic(words[first + size_t(camp_.GetDay() - 1) % (words.size() - first)]);
}

void CampGame::Leave() {
  state_.ScriptCtr.GameMode = state_.ScriptCtr.SurvivalMode = 0;
  state_.UpdateSurvival = {};
  frames_.SetModeAndWait(state_.Ka2SurvivalActionSelect.Mode, {});
}

// ---- the pages

void CampGame::PlayHome() {
  if (!session_.HasScreens) {
    bool hasBegun = PlainCamp(menus_, camp_).Play(IsFair());
    if (hasBegun && IsFair()) isOver_ = true;
    else if (hasBegun) PlayReturn();
    return;
  }
  Open(Home);
  int choice = 0;
  while (choice == 0) {
    frames_.Next();
    Read<Game::SurVivalActionSelectRequest, GameKa2::Ka2UpdateSurvivalActionSelectRequest>(
        [&](auto& request) { choice = request.Select; });
    if (WantsMenu()) choice = Book;
    if (choice != Help) continue;
    ShowHelp();
    choice = 0;
  }
  Close(Home, {Asking, Gone});
  if (choice == Work && IsFair()) isOver_ = menus_.Confirm(std::string(session_.GetWord("season-fair")));
  else if (choice == Work && PlayTasks()) PlayReturn();
  if (choice == Make) PlayMaking();
  if (choice == Store) PlayStores();
  if (choice == Book) {
    Leave();
    menus_.OpenMenu();
  }
}

/// The titles count the modes of help differently.
void CampGame::ShowHelp() {
  constexpr int opening = 15, closing = 16, ka2Opening = 12, ka2Closing = 14;
  state_.Ka2SurvivalActionSelect.IsHelpMode = true;
  SetMode(Home, session_.IsKa1 ? opening : ka2Opening);
  do frames_.Next();
  while (!frames_.IsPressed(CtrlMenuBack));
  SetMode(Home, session_.IsKa1 ? closing : ka2Closing);
  frames_.Wait(0.3f);
  SetMode(Home, Main);  // the menu is still there
  state_.Ka2SurvivalActionSelect.IsHelpMode = false;
}

bool CampGame::PlayTasks() {
  Open(Tasks);
  for (;;) {
    frames_.Next();
    Read<Game::SurvivalActionSettingRequest, GameKa2::Ka2UpdateSurvivalActionSettingRequest>(
        [&](auto& request) { camp_.Send(size_t(request.CharacterId), int(request.Spot)); });
    bool wantsToBegin = frames_.IsPressed(CtrlObservingEye);
    if (wantsToBegin) SetMode(Tasks, Asking);
    if ((wantsToBegin && WaitForAnswer()) || (!wantsToBegin && frames_.IsPressed(CtrlMenuBack))) {
      Close(Tasks, {Gone});
      return wantsToBegin;
    }
    if (wantsToBegin) SetMode(Tasks, Main);
  }
}

bool CampGame::WaitForAnswer() {
  do frames_.Next();
  while (!frames_.IsPressed(CtrlMenuEnter) && !frames_.IsPressed(CtrlMenuBack));
  return frames_.IsPressed(CtrlMenuEnter);
}

void CampGame::PlayMaking() {
  for (Open(Making); !frames_.IsPressed(CtrlMenuBack); frames_.Next()) {
    Read<Game::SurvivalItemCreateRequest, GameKa2::Ka2UpdateSurvivalItemCreateRequest>(
        [&](auto& request) { item_ = request.ItemId; });
    itemDiff_ = -1;
    if (frames_.IsPressed(CtrlMenuEnter)) {
      bool isMade = camp_.Make(item_);
      session_.Sounds.Play(isMade ? Sounds::Choice : Sounds::Refusal);
      if (isMade) itemDiff_ = item_;
    }
    FillMessages();
  }
  Close(Making, {Leaving, 10});
}

void CampGame::PlayStores() {
  for (Open(Stores); !frames_.IsPressed(CtrlMenuBack); frames_.Next()) {
    Read<Game::SurvivalItemListRequest, GameKa2::Ka2UpdateSurvivalItemListRequest>(
        [&](auto& request) { item_ = request.ItemId; });
    itemDiff_ = -1;
    FillMessages();
    if (frames_.IsPressed(CtrlMenuEnter)) GiveItem();
  }
  Close(Stores, {Gone, 9});
}

void CampGame::GiveItem() {
  SetMode(Stores, Asking);
  bool isGiven = WaitForAnswer();
  Read<Game::SurvivalItemListRequest, GameKa2::Ka2UpdateSurvivalItemListRequest>(
      [&](auto& request) { person_ = request.TargetCharacter; });
  if (isGiven && camp_.Give(item_, person_)) itemDiff_ = item_;
  SetMode(Stores, Main);
}

/// Shows what people bring home, counted one by one, and faster while the player holds a button.
void CampGame::PlayReturn() {
  constexpr int counting = 6, counted = 7, result = 8, end = 10, framesPerItem = 5;
  session_.Stage.SetRoom(std::string(line_.Get(1)), 0.1f);  // loads behind the home's picture
  do frames_.Next();
  while (session_.Stage.IsFading());
  auto items = camp_.EndDay();  // only now, since the home's picture shows the day
  if (items.empty()) return;    // they rested, or worked at home
  isAtHome_ = false;
  session_.Stage.SetPerson(std::string(line_.Get(2)));
  if (!session_.HasScreens) {
    PlainCamp(menus_, camp_).ShowFound(items);
    session_.Stage.SetPerson("");
    isAtHome_ = true;
    return;
  }
  Open(Return);
  frames_.Wait(1.2f);
  for (auto& item : items) {
    auto& shown = found_.emplace_back(Game::Survival::CollectItem{.Id = item.Id});
    while (shown.Count < item.Count) {
      ++shown.Count;
      SetMode(Return, counting);
      for (int i = 0; i < framesPerItem && !frames_.IsHeld(CtrlRun); ++i) frames_.Next();
    }
  }
  SetMode(Return, counted);
  frames_.Wait(1.2f);
  SetMode(Return, result);
  while (!frames_.IsPressed(CtrlMenuEnter)) frames_.Next();
  Close(Return, {9, end});
  found_.clear();
  session_.Stage.SetPerson("");
  isAtHome_ = true;
}

// ---- messages for the front end

/// Opens a page, which takes some time in each mode. The home page doesn't wait: it only reacts in the last mode, and
/// in title 2 only opens then.
void CampGame::Open(Page page) {
  for (int mode : {int(Opening), int(Settling), int(Main)}) {
    SetMode(page, mode);
    if (page != Home) frames_.Wait(0.1f);
  }
}

/// Closes a page. It disappears in the first of these modes; the others only end it.
void CampGame::Close(Page page, std::initializer_list<int> modes) {
  for (int mode : modes) {
    SetMode(page, mode);
    if (mode == *modes.begin()) frames_.Wait(0.3f);
  }
  SetMode(page, Closed);
}

void CampGame::SetMode(Page page, int mode) {
  state_.ScriptCtr.GameMode = 1;
  state_.ScriptCtr.SurvivalMode = 100;
  auto& survival = state_.UpdateSurvival;
  survival.IsActive = true;
  survival.Target = page;
  survival.Mode.assign(Return + 1, Closed);
  survival.Mode[page] = mode;
  auto set = [&](Page own, auto& ownMode) { ownMode = std::decay_t<decltype(ownMode)>(own == page ? mode : Closed); };
  set(Home, state_.Ka2SurvivalActionSelect.Mode);
  set(Tasks, state_.Ka2SurvivalActionSetting.Mode);
  set(Making, state_.Ka2SurvivalItemCreate.Mode);
  set(Stores, state_.Ka2SurvivalItemList.Mode);
  set(Return, state_.Ka2SurvivalCollect.Mode);
  FillMessages();
  frames_.Next();
}

/// Both titles' messages say the same, with types of their own.
template <class To>
static std::vector<To> Translate(const std::vector<Game::Survival::Character>& people) {
  std::vector<To> all;
  for (auto& person : people)
    all.push_back({.Status = decltype(To::Status)(person.Status),
                   .CollectLevel = person.CollectLevel,
                   .CleanLevel = person.CleanLevel,
                   .Target = decltype(To::Target)(person.Target),
                   .Hp = person.Hp,
                   .Id = person.Id,
                   .CanReceiveCurrentSelectedItem = person.CanReceiveCurrentSelectedItem});
  return all;
}
template <class To>
static std::vector<To> Translate(const std::vector<Game::Survival::Item>& items) {
  std::vector<To> all;
  for (auto& item : items)
    all.push_back({.Id = item.Id,
                   .Name = item.Name,
                   .Type = decltype(To::Type)(item.Type),
                   .Count = item.Count,
                   .IsClassTarget = item.IsClassTarget,
                   .Target = decltype(To::Target)(item.Target),
                   .Desc = item.Desc,
                   .AmenityType = decltype(To::AmenityType)(item.AmenityType),
                   .CanCreate = item.CanCreate});
  return all;
}

void CampGame::FillMessages() {
  auto people = camp_.GetPeople(item_);
  auto items = camp_.GetItems(), made = items;
  std::erase_if(made, [this](auto& item) { return !camp_.IsCraftable(item.Id); });
  if (session_.IsKa1) {
    auto& survival = state_.UpdateSurvival;
    survival.CleanLiness = camp_.GetCleanLevel();
    survival.ItemDiff = itemDiff_;
    survival.CharacterDiff = 0;
    survival.CollectItems = found_;
    survival.Characters = std::move(people);
    survival.Items = std::move(survival.Target == Making ? made : items);
    return;
  }
  using Ka2 = GameKa2::Ka2Survival;
  auto& making = state_.Ka2SurvivalItemCreate;
  auto& stores = state_.Ka2SurvivalItemList;
  making.ItemDiff = stores.ItemDiff = itemDiff_;
  making.Items = Translate<Ka2::Item>(made);
  stores.Items = Translate<Ka2::Item>(items);
  stores.CharacterDiff = 0;
  stores.Characters = state_.Ka2SurvivalActionSetting.Characters = Translate<Ka2::Character>(people);
  stores.CleanLevel = state_.Ka2SurvivalActionSetting.CleanLevel = camp_.GetCleanLevel();
  auto& found = state_.Ka2SurvivalCollect.CollectItems;
  found.clear();
  for (auto& [id, count] : found_) found.push_back({.Id = id, .Count = count, .Name = items[size_t(id - 1)].Name});
}

/// Reads the title's own request, if one came with the last frame.
template <class Request, class Ka2Request, class Take>
void CampGame::Read(Take take) {
  if (auto request = frames_.Find<Request>()) take(*request);
  if (auto request = frames_.Find<Ka2Request>()) take(*request);
}

// ---- the picture

/// Draws the home, with this day's number and a row of all ten days.
void CampGame::Draw(Canvas& canvas, Pictures& pictures) {
  if (!isAtHome_) return;
  constexpr int order = Stage::LayerOrder;
  Rgb color = session_.IsKa1 ? Rgb{0x14, 0x1F, 0x45} : Rgb{0xF8, 0xF0, 0xDA};
  canvas.Draw(pictures.Get("games/season"), {-210, -180, 0, 0}, 1, order);
  if (session_.IsKa1 && !session_.HasScreens) {  // no menu hangs on the pole: there is room for what was made
    int made = std::min(camp_.CountMade(), int(std::size(Handbook::Blues)));
    for (int i = 0; i < made; ++i)
      canvas.DrawTinted(pictures.Get("games/season-cloth"), {162 + float(i) * 176, 244, 0, 0}, Handbook::Blues[i], 1,
                        order + 1);
  }
  float alpha = 1 - session_.Stage.Window.GetAlpha();  // the person at home fades as the window opens
  if (alpha > 0) canvas.Draw(pictures.Get("games/season-who"), {216, 620, 0, 0}, alpha, order + 1);
  if (IsHelpOpen()) return;
  canvas.SetBox(Canvas::Games, 1, order + 2);
  int day = std::clamp(camp_.GetDay(), 1, Camp::Days), daysLeft = Camp::Days - day;
  canvas.Write(ToUtf16(session_.GetWord("season-day", day)), 96, 124, 60, Weight::Bold, color, 1, Canvas::Games);
  auto state = session_.GetWord(daysLeft > 0 ? "season-left" : "season-last", daysLeft);
  // The end of a day only shows goods, not how clean the camp is.
  if (camp_.HasCleaningGoal()) state += "  ·  " + session_.GetWord("clean", camp_.GetCleanLevel());
  canvas.Write(ToUtf16(state), 96, 180, 34, Weight::Regular, color, 1, Canvas::Games);
  pictures.Get("games/day-past");  // preloads it
  for (int i = 1; i <= Camp::Days; ++i) {
    auto name = i < day ? "games/day-past" : i == day ? "games/day-now" : "games/day-left";
    canvas.Draw(pictures.Get(name), {1320 + float(i) * 48 - 22, 82, 0, 0}, 1, order + 1);
  }
}

}  // namespace Kas::Standin
