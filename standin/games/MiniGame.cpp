#include "standin/games/MiniGame.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "protocol/game/TrialGames.h"
#include "standin/Saves.h"
#include "standin/menus/Belongings.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

static constexpr int second = 180;      // time is counted in thirds of a frame
enum { IsRunning = 1, IsWon, IsLost };  // what "runs" says; until its end was shown, an ended game still does

static constexpr int headOrder = Stage::LayerOrder + 30;
static constexpr Rgb pale{0xF8, 0xF0, 0xDD};

// ---- all kinds of games

using Kinds = std::map<std::pair<std::string, RegisterGameBase::Title>, RegisterGameBase::Make>;
static Kinds& GetKinds() {
  static Kinds kinds;
  return kinds;
}

RegisterGameBase::RegisterGameBase(std::string_view words, Make make, Title title) {
  GetKinds()[{std::string(words), title}] = make;
}

bool MiniGame::Exists(std::string_view word) {
  return std::any_of(GetKinds().begin(), GetKinds().end(),
                     [&](auto& kind) { return kind.first.first.substr(0, kind.first.first.find(' ')) == word; });
}

/// The line's first two words say which, or the first one alone.
std::unique_ptr<MiniGame> MiniGame::Create(Menus& menus, const Line& line) {
  auto title = menus.GetSession().IsKa1 ? RegisterGameBase::First : RegisterGameBase::Second;
  for (auto& words : {fmt::format("{} {}", line.Command, line.Get(0)), line.Command})
    for (auto which : {title, RegisterGameBase::Both})
      if (auto kind = GetKinds().find({words, which}); kind != GetKinds().end())
        if (auto game = kind->second(menus, line)) return game;
  line.Refuse("this title has no such game");
}

MiniGame::MiniGame(Menus& menus, const Line& line)
    : menus_(menus),
      session_(menus.GetSession()),
      frames_(session_.Frames),
      state_(session_.Frames.State),
      line_(line),
      memory_(Key::Game + std::string(session_.Progress.Calls.size(), '>')) {}

// ---- its course

void MiniGame::Play() {
  session_.Stage.Window.Close();
  LayerScope layer(session_.Stage, [this](Canvas& canvas, Pictures& pictures) {
    if (isExplained_) Draw(canvas, pictures);
  });
  const Line* scene = nullptr;
  try {
    scene = FindScene();
  } catch (const Turn&) {
    Leave();
    throw;
  }
  if (!scene) return;
  Rest();
  session_.Call(scene->Arguments[0], *scene, session_.Progress.At);
}

const Line* MiniGame::FindScene() {
  Begin();
  Explain();
  isExplained_ = true;
  Enter();
  WaitForBoard();
  for (;;) {
    Answer answer;
    Outcome outcome;
    try {
      answer = Get(Key::Runs) == IsWon ? GetLast(Outcome::Won) : Ask();
      outcome = Judge(answer);
    } catch (const Ended& ended) {
      outcome = ended.Outcome;
      answer = GetLast(outcome);
    }
    if (outcome == Outcome::Won) session_.Progress.Values[Key::Answer + answer.What] = 1;
    if (outcome != Outcome::Missed) Set(Key::Runs, outcome == Outcome::Won ? IsWon : IsLost);
    if (GetSeconds() > 0 && !answer.IsRemark) Sound(outcome);
    Show(outcome);
    if (outcome == Outcome::Missed && !answer.Piece && GetSeconds() <= 0) continue;
    if (outcome == Outcome::Missed && answer.Piece) {
      Set(Key::Seen + answer.Piece->Arguments[0], 1);
      return answer.Piece;
    }
    if (outcome == Outcome::Won) {
      Leave();
      Pay();
      Forget(memory_);
      session_.Progress.Values.erase(Key::Missed);
      session_.Rules.clear();
      if (auto person = TakeFormerPerson(); !person.empty()) session_.Stage.SetPerson(person);
      return nullptr;
    }
    if (outcome != Outcome::Missed) Lose();
    if (answer.Piece) return answer.Piece;
    throw Turn{session_.Progress.At};  // nobody answers: its screens come in again, as after a scene
  }
}

/// Before it is there, neither time nor the player's hands count. A file that never comes keeps nobody.
void MiniGame::WaitForBoard() {
  constexpr int longest = 600;  // frames
  for (int i = 0; i < longest && !session_.Stage.Pictures.AreReady(); ++i) frames_.Next();
  isThere_ = true;
}

/// Games take everybody away. Whoever stood there before stands there again after it; empty for nobody.
std::string MiniGame::TakeFormerPerson() {
  auto& values = session_.Progress.Values;
  auto found = values.lower_bound(GetPersonMark());
  if (found == values.end() || !found->first.starts_with(GetPersonMark())) return "";
  auto person = found->first.substr(GetPersonMark().size());
  values.erase(found);
  return person;
}

/// It will begin again.
void MiniGame::Lose() {
  ++session_.Progress.Values[GetLostMark()];
  Forget(memory_);
  session_.Progress.Values.erase(Key::Missed);
}

/// A bead, or a token, for each patience that is left. Who had to begin again gets one.
void MiniGame::Pay() {
  if (GetSeconds() <= 0) return;
  int pay = GetLosses() > 0 ? 1 : GetPatience();
  session_.Progress.Values.erase(GetLostMark());
  session_.Kept.Set(Key::Beads, session_.Kept.Get(Key::Beads) + pay);
  session_.Progress.Values[Key::Won + line_.Command] += pay;
  ++session_.Progress.Values[Key::Wins + line_.Command];
  session_.Progress.Values[Key::WonBeads] += pay;
}

int MiniGame::GetLosses() const { return session_.Progress.GetValue(GetLostMark()); }

/// Remembers that it runs, so that it can tell a new game from one that goes on. Both are saved: much may have been
/// found in a room since its search began.
void MiniGame::Begin() {
  if (Get(Key::Runs) == IsLost) Lose();  // whoever closed the program at once can't undo it
  if (!Get(Key::Runs)) {
    Forget(Key::Answer);
    Set(Key::Runs, IsRunning);
    if (GetLosses() == 0) {
      TakeFormerPerson();
      session_.Progress.Values[GetPersonMark() + session_.Stage.GetPerson()] = 1;
    }
  }
  Saves(session_).AutoSave();
}

/// Named like the word behind the game's, or like the game.
const Line* MiniGame::FindOwnRow(std::string_view table) const {
  auto* row = session_.Script.FindRow(table, line_.Get(0));
  return row ? row : session_.Script.FindRow(table, line_.Command);
}

void MiniGame::Explain() {
  auto rows = session_.Rules = GetRules();
  if (rows.empty() || session_.Kept.Get(Key::Explained + rows[0]->Arguments[0])) return;
  session_.Stage.SetPerson("");  // who may stand in the game's own picture, too
  if (session_.HasScreens) {
    menus_.ShowRules(false);
  } else {
    for (auto* each : rows)
      for (auto& page : SpeechWindow::GetPages(session_.In(each->Text))) Tell("", page);
    session_.Stage.Window.Close();
  }
  session_.Kept.Set(Key::Explained + rows[0]->Arguments[0], 1);
}

std::vector<const Line*> MiniGame::GetRules() const {
  auto* row = FindOwnRow("help");
  if (!row) return {};
  std::vector rows{row};
  for (auto& name : GetMoreHelp())
    if (auto* more = session_.Script.FindRow("help", name)) rows.push_back(more);
  return rows;
}

MiniGame::Outcome MiniGame::Judge(Answer& answer) {
  if (answer.IsRight || (answer.Piece && answer.Piece->Arguments[0] == "right")) return Outcome::Won;
  if (GetSeconds() <= 0 || answer.IsRemark) return Outcome::Missed;
  ++session_.Progress.Values[Key::Missed];
  if (GetPatience() > 0) return Outcome::Missed;
  answer = GetLast(Outcome::Lost);
  return Outcome::Lost;
}

/// What is said when it's over.
MiniGame::Answer MiniGame::GetLast(Outcome outcome) const {
  if (outcome == Outcome::Won) return {.What = "right", .IsRight = true};
  return Find(outcome == Outcome::Lost && FindExactly("lost") ? "lost" : "late");
}

/// Keys never work the buttons that the front end lays over a game: what presses them is a finger.
void MiniGame::NextFrame() {
  frames_.Next();
  auto stick = frames_.Find<Game::InputPadData>();  // on the screen
  bool isStickTouched = stick && (stick->LeftPadAxisX != 0 || stick->LeftPadAxisY != 0);
  if ((frames_.IsScreenPressed() && !IsBackKey()) || isStickTouched) session_.TakeTouch();
}

/// Developers can end a game as well as the player, or time.
void MiniGame::Frame() {
  NextFrame();
  ++frame_;
  if (WantsMenu()) OpenMenu();
  if (auto hands = frames_.Find<Game::UpdateFrameRequest>()) {
    if (hands->TrialClear) throw Ended{Outcome::Won};
    if (hands->TrialDead) throw Ended{Outcome::Lost};
    if (hands->TrialTimeOut) throw Ended{Outcome::Late};
  }
  if (GetSeconds() <= 0 || IsWaiting()) return;
  Set(Key::Time, Get(Key::Time) + int(GetPace() * 3));
  if (GetSecondsLeft() <= 0) throw Ended{Outcome::Late};
  if (GetSecondsLeft() == 30 && !std::exchange(isHurrying_, true)) session_.Sounds.Signal(Sounds::Hurry);
}

/// The second title's games lie above answers, which are the menu where there is no handbook. So they rest, as they do
/// while a scene answers.
void MiniGame::OpenMenu() {
  if (session_.IsKa1 || !session_.HasScreens || menus_.HasHandbook()) return menus_.OpenMenu();
  Rest();
  menus_.OpenMenu();
  session_.Stage.Keep(nullptr);
  Enter();
}

void MiniGame::Tell(std::string_view person, std::string_view text) {
  auto& window = session_.Stage.Window;
  window.Hide(false);  // as the menu left it
  session_.PlayVoice(person);
  window.Say(session_.GetName(person), text);
  session_.Remember({std::string(person), std::string(text)});
  menus_.WaitForReader(text);
}

void MiniGame::ThinkWord(std::string_view name) {
  auto people = Belongings(session_).GetPeople();
  Tell(people.empty() ? "" : people[0], session_.GetWord(name));
}

/// The back key stops the time. It also closes what lies over a game: in a room, one press too many does nothing.
bool MiniGame::WantsMenu() const { return frames_.IsPressed(CtrlShowHandbook) || (GetSeconds() > 0 && IsBackKey()); }
bool MiniGame::IsBackKey() const {
  return frames_.IsScreenPressed() && frames_.IsPressed(CtrlMenuBack) && frames_.IsPressed(CtrlLeaveArea);
}

/// One of the games has a request for it. For those with a long breath, everything stands still in each third frame.
float MiniGame::GetPace() const {
  if (!Flows()) return 1;  // the button may still be held from the story, to skip it
  auto hands = frames_.Find<Game::UpdateAnagramRequest>();
  bool isSlow = frames_.IsHeld(CtrlTrialConcentrate) || (hands && hands->Concentrate);
  bool isFast = frames_.IsHeld(CtrlTrialSpeedUp) || (hands && hands->SpeedUp);
  bool standsStill = frame_ % 3 == 0 && (HasSkill("breath") || HasSkill("long-breath"));
  if (isSlow) return standsStill ? 0 : 1 / 3.f;
  return isFast ? 3 : 1;
}

int MiniGame::GetSecondsLeft() const {
  int all = int(GetSeconds() * (HasSkill("slow-watch") ? 1.25f : 1));
  return (all * second - Get(Key::Time) + second - 1) / second;
}
/// Wrong answers.
int MiniGame::GetMost() const { return HasSkill("patient") || HasSkill("spare-wick") ? 6 : 5; }
int MiniGame::GetPatience() const { return GetMost() - session_.Progress.GetValue(Key::Missed); }

bool MiniGame::HasSkill(const std::string& name) const { return Belongings(session_).HasSkill(name); }

void MiniGame::DrawHead(Canvas& canvas, Pictures& pictures) const {
  canvas.SetBox(Canvas::Games, 1, headOrder + 1);
  if (auto question = ToUtf16(session_.In(line_.Text)); !question.empty()) {
    float top = GetTop();
    canvas.Draw(pictures.Get("games/ask"), {420, top, 0, 0}, 1, headOrder);
    canvas.WriteCentred(question, 960, top + (session_.IsKa1 ? 64 : 54), 44, Weight::Regular, pale, 1, Canvas::Games);
  }
  DrawHands(canvas, pictures, !session_.In(line_.Text).empty());
  if (GetSeconds() <= 0 || IsHelpOpen()) return;
  auto time = ToUtf16(fmt::format("{}:{:02}", GetSecondsLeft() / 60, GetSecondsLeft() % 60));
  if (session_.IsKa1) DrawHoop(canvas, pictures, time);
  else DrawLamps(canvas, pictures, time);
}

/// Where the question would be, or at the lower edge; in the first title below the question. What was gained hangs
/// there first.
void MiniGame::DrawHands(Canvas& canvas, Pictures& pictures, bool isLow) const {
  const float sign = 56, ends = 180, high = 84, lamps = 180 + float(GetMost()) * 54;
  auto* first = GetHands().empty() ? FindOwnRow("hands") : session_.Script.FindRow("hands", GetHands());
  auto& stage = session_.Stage;
  bool isBusy = !isThere_ || stage.Window.IsShown() || stage.Notice.IsShown() || stage.IsCovered();
  if (!session_.Hand.IsSteering || !first || isBusy) return;
  std::vector<const Line*> rows;
  for (auto& row : session_.Script.FindNamed("table", "hands")->Options) {
    bool hasButton = session_.HasScreens && row.Arguments.size() > 2;  // on the screen, with the same sign
    if (row.Arguments[0] == first->Arguments[0] && !hasButton) rows.push_back(&row);
  }
  if (rows.empty()) return;
  bool tellsMenu = session_.HasScreens || line_.Command == "open" || rows.back()->Get(1) == "start";
  if (auto* menu = session_.Script.FindRow("hands", "menu"); menu && !tellsMenu) rows.push_back(menu);
  bool areMany = rows.size() > 5;
  float size = areMany ? 28 : 32, apart = areMany ? 22 : 36, width = -apart;
  auto& plate = pictures.Get("games/ask");
  auto getSign = [&](const Line& row, const char* device) -> auto& {
    return pictures.Get(fmt::format("games/hand-{}{}", row.Get(1), device));
  };
  bool areThere = plate.IsReady;
  for (auto* row : rows) {
    width += sign + GetWidth(ToUtf16(session_.In(row->Text)), size, Weight::Bold) + apart;
    for (auto* device : Pictures::Devices) areThere &= getSign(*row, device).IsReady;
  }
  if (!areThere) return;
  float below = isLow && session_.IsKa1 ? 88 : 0;
  isLow = isLow && !session_.IsKa1;
  float edge = isLow ? 1080 - stage.GetTop() : GetTop() + below, x = (isLow ? 480 : 960) - width / 2;
  if (!session_.IsKa1 && GetSeconds() > 0) x = std::max(x, (isLow ? -60 : lamps) + ends / 2);  // the time stands there
  if (isLow) x = std::max(x, 250.f);  // a car may wait at the foot of the hill
  float height = float(plate.Height);
  canvas.Draw(plate, {x - ends / 2, edge, width + ends, isLow ? -height : height}, 1, headOrder);
  canvas.SetBox(Canvas::Hands, 1, headOrder + 1);
  float middle = isLow ? edge - high / 2 + 4 : edge + high / 2 - 4;
  for (auto* row : rows) {
    auto text = ToUtf16(session_.In(row->Text));
    for (auto* device : Pictures::Devices) canvas.Draw(getSign(*row, device), {x, middle - 24, 0, 0}, 1, headOrder + 1);
    canvas.Write(text, x + sign, middle + 11, size, Weight::Bold, pale, 1, Canvas::Hands);
    x += sign + GetWidth(text, size, Weight::Bold) + apart;
  }
}

bool MiniGame::IsHelpOpen() const { return state_.Ka1HsSystemGuideFra.IsActive || int(state_.Ka2Help.Mode) != 0; }

/// The Ninth Blue: stitches are pulled one after the other, clockwise from the top. Patience is a cord with knots.
void MiniGame::DrawHoop(Canvas& canvas, Pictures& pictures, const std::u16string& time) const {
  auto draw = [&](const char* name, float x, float y) { canvas.Draw(pictures.Get(name), {x, y, 0, 0}, 1, headOrder); };
  constexpr float x = 168;
  float y = session_.Stage.GetTop() + 132;
  constexpr int stitches = 30;
  draw("games/hoop", x - 80, y - 96);
  int left = int(std::ceil(float(GetSecondsLeft()) / GetSeconds() * stitches));
  for (int i = stitches - left; i < stitches; ++i) {
    float angle = (float(i) + 0.5f) / stitches * 6.2832f;
    draw("games/stitch", x + 55 * std::sin(angle) - 5, y - 55 * std::cos(angle) - 5);
  }
  canvas.WriteCentred(time, x, y + 13, 38, Weight::Bold, pale, 1, Canvas::Games);
  for (int i = 0; i < GetPatience(); ++i) draw("games/knot", GetCordX() - 16, y + 98 + float(i) * 44);
}

/// The Four-Second Passenger: a line of lamps, which go out.
void MiniGame::DrawLamps(Canvas& canvas, Pictures& pictures, const std::u16string& time) const {
  float top = session_.Stage.GetTop();
  auto& rail = pictures.Get("games/rail");  // from beyond the edge
  canvas.Draw(rail, {-1000, top + 68, 1300, float(rail.Height)}, 1, headOrder);
  pictures.Get("games/life-off");  // it's there when the first one goes out
  for (int i = 0; i < GetMost(); ++i) {
    auto& lamp = pictures.Get(i < GetPatience() ? "games/life" : "games/life-off");
    canvas.Draw(lamp, {66 + float(i) * 54, top + 42, 0, 0}, 1, headOrder);
  }
  canvas.Write(time, 90 + float(GetMost()) * 54, top + 86, 44, Weight::Bold, pale, 1, Canvas::Games);
}

// ---- what it remembers

int MiniGame::Get(std::string_view name) const { return session_.Progress.GetValue(memory_ + std::string(name)); }
void MiniGame::Set(std::string_view name, int value) { session_.Progress.Values[memory_ + std::string(name)] = value; }

void MiniGame::Forget(std::string_view prefix) {
  std::erase_if(session_.Progress.Values, [&](auto& value) { return value.first.starts_with(prefix); });
}

// ---- pieces

std::vector<std::string_view> MiniGame::GetSubjects(const Line& piece) {
  return {piece.Arguments.begin() + 1, piece.Arguments.begin() + long(piece.FindCondition())};
}

void MiniGame::CheckSubjects(std::string_view table) const {
  auto* rows = session_.Script.FindNamed("table", table);
  if (!rows) line_.Refuse(fmt::format("there is no table of {}", table));
  for (auto& piece : line_.Options) {
    if (piece.Arguments[0] == "say") continue;
    for (auto subject : GetSubjects(piece)) {
      bool isKnown = subject == "late" || subject == "lost" ||
                     std::any_of(rows->Options.begin(), rows->Options.end(),
                                 [&](auto& row) { return Matches(subject, row.Arguments[0]); });
      if (!isKnown) piece.Refuse(fmt::format("there is no '{}' in the table of {}", subject, table));
    }
  }
}

std::vector<const Line*> MiniGame::GetPieces(std::string_view scene) const {
  std::vector<const Line*> pieces;
  for (auto& piece : line_.Options)
    if (piece.Arguments[0] == scene && session_.Progress.Offers(piece)) pieces.push_back(&piece);
  return pieces;
}

const Line* MiniGame::FindExactly(std::string_view what) const {
  for (auto& piece : line_.Options) {
    if (piece.Arguments[0] == "say" || !session_.Progress.Offers(piece)) continue;
    auto subjects = GetSubjects(piece);
    if (std::any_of(subjects.begin(), subjects.end(), [&](auto& subject) { return Matches(subject, what); }))
      return &piece;
  }
  return nullptr;
}

MiniGame::Answer MiniGame::Find(std::string_view what) const {
  if (auto* piece = FindExactly(what)) return {std::string(what), piece};
  for (auto& piece : line_.Options)
    if (piece.Arguments[0] != "say" && piece.Arguments[0] != "right" && GetSubjects(piece).empty() &&
        session_.Progress.Offers(piece))
      return {std::string(what), &piece};
  return {std::string(what)};
}

}  // namespace Kas::Standin
