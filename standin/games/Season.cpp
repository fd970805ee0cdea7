#include <algorithm>

#include "standin/Handbook.h"
#include "standin/Saves.h"
#include "standin/games/Camp.h"
#include "standin/games/OpenPage.h"
#include "standin/games/PlainCamp.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// The ten days of the survival mode: "open season ROOM PERSON 1 2" names where people come home to, who
/// waits there, and the music.
class Season : public OpenPage {
 public:
  Season(Menus& menus, const Line& line) : OpenPage(menus, line), camp_(session_) {}

 private:
  enum Page { Home, Tasks, Making, Stores, Return };  // as the first title counts them
  enum Mode { Closed = 0, Opening = 3, Settling, Main, Asking, Leaving, Gone };
  enum Choice { Work = 1, Make, Store, Book, Help };

  void Enter() override { session_.Stage.SetPerson(""); }
  Answer Ask() override;
  void Leave() override;

  void TellEnd();
  void GoBackTo(const std::string& room);
  bool WantsToBegin();
  void PlayMusic();
  void PlayHome();
  void ShowHelp();
  bool PlayTasks();  // whether the day begins
  void PlayMaking();
  void PlayStores();
  void GiveItem();
  void PlayReturn();
  bool WaitForAnswer();  // yes or no
  /// The day for which all was made: nothing that somebody brings home would be of use.
  bool IsFair() const { return session_.IsKa1 && camp_.GetDay() == Camp::Days; }

  void Open(Page page);
  void Close(Page page, std::initializer_list<int> modes);
  void SetMode(Page page, int mode);
  void Fill();
  template <class Request, class Ka2Request, class Take>
  void Read(Take take);

  void Draw(Canvas& canvas, Pictures& pictures) override;

  Camp camp_;
  std::vector<Game::Survival::CollectItem> found_;
  int item_ = 0, person_ = 0, itemDiff_ = -1;  // as the pages have them; what has changed
  bool isAtHome_ = false, isOver_ = false;
};

static const RegisterGame<Season> registered("open season");

MiniGame::Answer Season::Ask() {
  auto before = session_.Stage.GetRoom();
  if (camp_.GetDay() == 0) {
    if (!session_.Kept.GetSave(Saves::Side).empty() && !WantsToBegin()) return Leaves();
    camp_.Begin();
  }
  isAtHome_ = true;
  isOver_ = camp_.IsOver();
  for (int day = 0; camp_.GetDay() <= Camp::Days && !isOver_;) {
    bool isNew = std::exchange(day, camp_.GetDay()) != day;
    if (isNew || camp_.HasNews()) Leave();  // for who speaks then; else one page follows the other
    if (isNew) {
      PlayMusic();
      Saves(session_).AutoSave();
      if (auto* morning = camp_.GetMorning()) Tell("", *morning);
    }
    if (camp_.HasNews()) {
      isOver_ = camp_.GetEnd()->Get(3) == "over";
      if (camp_.GetDay() < Camp::Days) TellWord(isOver_ ? "season-over" : "season-enough");
      camp_.TakeNews();  // whoever closes the program before that reads these words again
    }
    session_.Stage.Window.Close();
    if (!isOver_) PlayHome();
  }
  Leave();
  camp_.End();
  TellEnd();
  session_.Kept.SetSave(Saves::Side, "");
  GoBackTo(before);
  return Leaves();
}

/// Some ends have a picture of their own: by then it's the last day, whatever the day was.
void Season::TellEnd() {
  auto* end = camp_.GetEnd();
  if (!end) return;
  if (auto room = Camp::GetRoom(*end); !room.empty()) {
    isAtHome_ = false;
    session_.Stage.SetRoom(std::string(room), 0.8f);
  }
  Tell("", *end);
  if (auto* text = session_.Script.FindText("season-ends", *end)) Tell("", *text);
}

/// The picture of the camp goes with the light.
void Season::GoBackTo(const std::string& room) {
  auto& stage = session_.Stage;
  stage.Window.Close();
  stage.FadeTo(1, 0.8f, stage.Window.GetShade());
  while (stage.IsFading()) frames_.Next();
  isAtHome_ = false;
  stage.SetRoom(room, 0);
  stage.FadeTo(0, 0.6f, {});
}

/// Ten days that were left have their own place, beside the evening's. It goes on there unless the player leaves, or
/// gives them up.
bool Season::WantsToBegin() {
  enum { GoOn, Anew };
  for (;;) {
    int answer = menus_.AskOpened(menus_.GetRows({"season-go-on", "season-anew", "title"}));
    if (answer == GoOn) Saves(session_).Load(session_.Kept.GetSave(Saves::Side));
    if (answer != Anew) return false;
    if (menus_.AskOpened(menus_.GetRows({"season-keep", "season-replace"})) == 1) return true;
  }
}

/// Each day its own piece, by turns.
void Season::PlayMusic() {
  constexpr size_t first = 3;
  auto& words = line_.Arguments;
  if (words.size() > first)
    session_.Sounds.SetMusic(words[first + size_t(camp_.GetDay() - 1) % (words.size() - first)]);
}

void Season::Leave() {
  state_.ScriptCtr.GameMode = state_.ScriptCtr.SurvivalMode = 0;
  state_.UpdateSurvival = {};
  frames_.Stay(state_.Ka2SurvivalActionSelect.Mode, {});
}

// ---- the pages

void Season::PlayHome() {
  if (!session_.HasScreens) {
    bool wantsOn = PlainCamp(menus_, camp_).Play(IsFair());
    if (wantsOn && IsFair()) isOver_ = true;
    else if (wantsOn) PlayReturn();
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
void Season::ShowHelp() {
  constexpr int opening = 15, closing = 16, ka2Opening = 12, ka2Closing = 14;
  state_.Ka2SurvivalActionSelect.IsHelpMode = true;
  SetMode(Home, session_.IsKa1 ? opening : ka2Opening);
  do frames_.Next();
  while (!frames_.IsPressed(CtrlMenuBack));
  SetMode(Home, session_.IsKa1 ? closing : ka2Closing);
  frames_.Pass(0.3f);
  SetMode(Home, Main);  // the menu is still there
  state_.Ka2SurvivalActionSelect.IsHelpMode = false;
}

bool Season::PlayTasks() {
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

bool Season::WaitForAnswer() {
  do frames_.Next();
  while (!frames_.IsPressed(CtrlMenuEnter) && !frames_.IsPressed(CtrlMenuBack));
  return frames_.IsPressed(CtrlMenuEnter);
}

void Season::PlayMaking() {
  for (Open(Making); !frames_.IsPressed(CtrlMenuBack); frames_.Next()) {
    Read<Game::SurvivalItemCreateRequest, GameKa2::Ka2UpdateSurvivalItemCreateRequest>(
        [&](auto& request) { item_ = request.ItemId; });
    itemDiff_ = -1;
    if (frames_.IsPressed(CtrlMenuEnter)) {
      bool isMade = camp_.Make(item_);
      session_.Sounds.Play(isMade ? Sounds::Choice : Sounds::Refusal);
      if (isMade) itemDiff_ = item_;
    }
    Fill();
  }
  Close(Making, {Leaving, 10});
}

void Season::PlayStores() {
  for (Open(Stores); !frames_.IsPressed(CtrlMenuBack); frames_.Next()) {
    Read<Game::SurvivalItemListRequest, GameKa2::Ka2UpdateSurvivalItemListRequest>(
        [&](auto& request) { item_ = request.ItemId; });
    itemDiff_ = -1;
    Fill();
    if (frames_.IsPressed(CtrlMenuEnter)) GiveItem();
  }
  Close(Stores, {Gone, 9});
}

void Season::GiveItem() {
  SetMode(Stores, Asking);
  bool isGiven = WaitForAnswer();
  Read<Game::SurvivalItemListRequest, GameKa2::Ka2UpdateSurvivalItemListRequest>(
      [&](auto& request) { person_ = request.TargetCharacter; });
  if (isGiven && camp_.Give(item_, person_)) itemDiff_ = item_;
  SetMode(Stores, Main);
}

/// One piece after the other is counted, faster while the player wants it.
void Season::PlayReturn() {
  constexpr int counting = 6, counted = 7, result = 8, end = 10, pace = 5;
  session_.Stage.SetRoom(std::string(line_.Get(1)), 0.1f);  // below the home's picture, until it is there
  do frames_.Next();
  while (session_.Stage.IsFading());
  auto all = camp_.EndDay();  // only now: the home's picture tells the day
  if (all.empty()) return;    // they rested, or worked at home
  isAtHome_ = false;
  session_.Stage.SetPerson(std::string(line_.Get(2)));
  if (!session_.HasScreens) {
    PlainCamp(menus_, camp_).ShowFound(all);
    session_.Stage.SetPerson("");
    isAtHome_ = true;
    return;
  }
  Open(Return);
  frames_.Pass(1.2f);
  for (auto& item : all) {
    auto& shown = found_.emplace_back(Game::Survival::CollectItem{.Id = item.Id});
    while (shown.Count < item.Count) {
      ++shown.Count;
      SetMode(Return, counting);
      for (int i = 0; i < pace && !frames_.IsHeld(CtrlRun); ++i) frames_.Next();
    }
  }
  SetMode(Return, counted);
  frames_.Pass(1.2f);
  SetMode(Return, result);
  while (!frames_.IsPressed(CtrlMenuEnter)) frames_.Next();
  Close(Return, {9, end});
  found_.clear();
  session_.Stage.SetPerson("");
  isAtHome_ = true;
}

// ---- what the front end is told

/// The home only answers in its last mode, and in the second title only comes then: nobody waits for that.
void Season::Open(Page page) {
  for (int mode : {int(Opening), int(Settling), int(Main)}) {
    SetMode(page, mode);
    if (page != Home) frames_.Pass(0.1f);
  }
}

/// In the first of these modes it goes; the others only end it.
void Season::Close(Page page, std::initializer_list<int> modes) {
  for (int mode : modes) {
    SetMode(page, mode);
    if (mode == *modes.begin()) frames_.Pass(0.3f);
  }
  SetMode(page, Closed);
}

void Season::SetMode(Page page, int mode) {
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
  Fill();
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

void Season::Fill() {
  auto people = camp_.GetPeople(item_);
  auto items = camp_.GetItems(), made = items;
  std::erase_if(made, [this](auto& item) { return !camp_.IsMade(item.Id); });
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

/// The title's own request, if one came with the last frame.
template <class Request, class Ka2Request, class Take>
void Season::Read(Take take) {
  if (auto request = frames_.Find<Request>()) take(*request);
  if (auto request = frames_.Find<Ka2Request>()) take(*request);
}

// ---- the picture

/// The home, with the day and all ten.
void Season::Draw(Canvas& canvas, Pictures& pictures) {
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
  float alpha = 1 - session_.Stage.Window.GetAlpha();  // she gives way to the window as it opens
  if (alpha > 0) canvas.Draw(pictures.Get("games/season-who"), {216, 620, 0, 0}, alpha, order + 1);
  if (IsHelpOpen()) return;
  canvas.SetBox(Canvas::Games, 1, order + 2);
  int day = std::clamp(camp_.GetDay(), 1, Camp::Days), left = Camp::Days - day;
  canvas.Write(ToUtf16(session_.GetWord("season-day", day)), 96, 124, 60, Weight::Bold, color, 1, Canvas::Games);
  auto state = session_.GetWord(left > 0 ? "season-left" : "season-last", left);
  if (camp_.IsClearing()) state += "  ·  " + session_.GetWord("clean", camp_.GetCleanLevel());  // no evening tells it
  canvas.Write(ToUtf16(state), 96, 180, 34, Weight::Regular, color, 1, Canvas::Games);
  pictures.Get("games/day-past");  // there on the second morning
  for (int i = 1; i <= Camp::Days; ++i) {
    auto name = i < day ? "games/day-past" : i == day ? "games/day-now" : "games/day-left";
    canvas.Draw(pictures.Get(name), {1320 + float(i) * 48 - 22, 82, 0, 0}, 1, order + 1);
  }
}

}  // namespace Kas::Standin
