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
enum { IsRunning = 1, IsWon, IsLost };  // values of Key::Runs, kept until the game's end was shown

static constexpr int headerOrder = Stage::LayerOrder + 30;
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

/// The line's first two words name the game, or the first one alone.
std::unique_ptr<MiniGame> MiniGame::Create(Menus& menus, const Line& line) {
  auto title = menus.GetSession().IsKa1 ? RegisterGameBase::First : RegisterGameBase::Second;
  for (auto& words : {fmt::format("{} {}", line.Command, line.Get(0)), line.Command})
    for (auto which : {title, RegisterGameBase::Both})
      if (auto kind = GetKinds().find({words, which}); kind != GetKinds().end())
        if (auto game = kind->second(menus, line)) return game;
  line.Fail("this title has no such game");
}

MiniGame::MiniGame(Menus& menus, const Line& line)
    : menus_(menus),
      session_(menus.GetSession()),
      frames_(session_.Frames),
      state_(session_.Frames.State),
      line_(line),
      keyPrefix_(Key::Game + std::string(session_.Progress.Calls.size(), '>')) {}

// ---- its course

void MiniGame::Play() {
  session_.Stage.Window.Close();
  LayerScope layer(session_.Stage, [this](Canvas& canvas, Pictures& pictures) {
    if (isExplained_) Draw(canvas, pictures);
  });
  const Line* scene = nullptr;
  try {
    scene = FindScene();
  } catch (const Jump& jump) {
    // Closing the handbook has brought the layer back, but it doesn't belong to the place that was loaded.
    if (jump.ReplacesProgress) session_.Stage.SetLayer({});
    Leave();
    throw;
  }
  if (!scene) return;
  PrepareForScene();
  session_.Call(scene->Arguments[0], *scene, session_.Progress.CurrentLine);
}

const Line* MiniGame::FindScene() {
  Begin();
  Explain();
  isExplained_ = true;
  Enter();
  WaitForPictures();
  for (;;) {
    Answer answer;
    Outcome outcome;
    try {
      answer = Get(Key::Runs) == IsWon ? GetFinalAnswer(Outcome::Won) : Ask();
      outcome = Judge(answer);
    } catch (const Ended& ended) {
      outcome = ended.Outcome;
      answer = GetFinalAnswer(outcome);
    }
    if (outcome == Outcome::Won) session_.Progress.Values[Key::Answer + answer.Name] = 1;
    if (outcome != Outcome::Missed) Set(Key::Runs, outcome == Outcome::Won ? IsWon : IsLost);
    if (GetSeconds() > 0 && !answer.IsRemark) PlaySound(outcome);
    Show(outcome);
    if (outcome == Outcome::Missed && !answer.Piece && GetSeconds() <= 0) continue;
    if (outcome == Outcome::Missed && answer.Piece) {
      Set(Key::Seen + answer.Piece->Arguments[0], 1);
      return answer.Piece;
    }
    if (outcome == Outcome::Won) {
      Leave();
      Pay();
      Forget(keyPrefix_);
      session_.Progress.Values.erase(Key::Missed);
      session_.Rules.clear();
      if (auto person = TakeFormerPerson(); !person.empty()) session_.Stage.SetPerson(person);
      return nullptr;
    }
    if (outcome != Outcome::Missed) Lose();
    if (answer.Piece) return answer.Piece;
    throw Jump{session_.Progress.CurrentLine};  // no scene follows: the game's screens open again, as after a scene
  }
}

/// Waits for the game's pictures, so that no time passes and no input counts before they are there. A file that never
/// comes doesn't stop the game.
void MiniGame::WaitForPictures() {
  constexpr int maxFrames = 600;
  for (int i = 0; i < maxFrames && !session_.Stage.Pictures.AreReady(); ++i) frames_.Next();
  arePicturesLoaded_ = true;
}

/// Returns the person who stood there before the game, so that they can be shown again after it; empty for nobody.
std::string MiniGame::TakeFormerPerson() {
  auto& values = session_.Progress.Values;
  auto found = values.lower_bound(GetFormerPersonKey());
  if (found == values.end() || !found->first.starts_with(GetFormerPersonKey())) return "";
  auto person = found->first.substr(GetFormerPersonKey().size());
  values.erase(found);
  return person;
}

/// Resets the game: it will begin again.
void MiniGame::Lose() {
  ++session_.Progress.Values[GetLossCountKey()];
  Forget(keyPrefix_);
  session_.Progress.Values.erase(Key::Missed);
}

/// Pays as many beads, or tokens, as there is patience left, but only one if the game had to begin again.
void MiniGame::Pay() {
  if (GetSeconds() <= 0) return;
  int beads = GetLosses() > 0 ? 1 : GetPatience();
  session_.Progress.Values.erase(GetLossCountKey());
  session_.Profile.Set(Key::Beads, session_.Profile.Get(Key::Beads) + beads);
  session_.Progress.Values[Key::Won + line_.Command] += beads;
  ++session_.Progress.Values[Key::Wins + line_.Command];
  session_.Progress.Values[Key::WonBeads] += beads;
}

int MiniGame::GetLosses() const { return session_.Progress.GetValue(GetLossCountKey()); }

/// Remembers that the game runs, so that it can tell a new game from a continued one. Saves in both cases: much may
/// have been found in a room since its search began.
void MiniGame::Begin() {
  if (Get(Key::Runs) == IsLost) Lose();  // closing the program doesn't undo a loss
  if (!Get(Key::Runs)) {
    Forget(Key::Answer);
    Set(Key::Runs, IsRunning);
    if (GetLosses() == 0) {
      TakeFormerPerson();
      session_.Progress.Values[GetFormerPersonKey() + session_.Stage.GetPerson()] = 1;
    }
  }
  Saves(session_).AutoSave();
}

/// Returns the row with the name of the line's second word, otherwise the row with the name of the game.
const Line* MiniGame::FindOwnRow(std::string_view table) const {
  auto* row = session_.Script.FindRow(table, line_.Get(0));
  return row ? row : session_.Script.FindRow(table, line_.Command);
}

void MiniGame::Explain() {
  auto rows = session_.Rules = GetRules();
  if (rows.empty() || session_.Profile.Get(Key::Explained + rows[0]->Arguments[0])) return;
  session_.Stage.SetPerson("");  // the same person may be in the game's own picture
  if (session_.HasScreens) {
    menus_.ShowRules(false);
  } else {
    for (auto* each : rows)
      for (auto& page : SpeechWindow::GetPages(session_.Localize(each->Text))) ShowText("", page);
    session_.Stage.Window.Close();
  }
  session_.Profile.Set(Key::Explained + rows[0]->Arguments[0], 1);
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
  answer = GetFinalAnswer(Outcome::Lost);
  return Outcome::Lost;
}

/// Returns the answer for a game that is over.
MiniGame::Answer MiniGame::GetFinalAnswer(Outcome outcome) const {
  if (outcome == Outcome::Won) return {.Name = "right", .IsRight = true};
  return Find(outcome == Outcome::Lost && FindExactly("lost") ? "lost" : "late");
}

/// Only fingers press the buttons that the front end lays over a game: such a press means that the player uses touch.
void MiniGame::RunPausedFrame() {
  frames_.Next();
  auto stick = frames_.Find<Game::InputPadData>();  // the stick on the screen
  bool isStickTouched = stick && (stick->LeftPadAxisX != 0 || stick->LeftPadAxisY != 0);
  if ((frames_.IsScreenPressed() && !IsBackKey()) || isStickTouched) session_.SwitchToTouch();
}

/// Also ends the game when its time is over, or when a developer wants it to end.
void MiniGame::RunFrame() {
  RunPausedFrame();
  ++frame_;
  if (WantsMenu()) OpenMenu();
  if (auto request = frames_.Find<Game::UpdateFrameRequest>()) {
    if (request->TrialClear) throw Ended{Outcome::Won};
    if (request->TrialDead) throw Ended{Outcome::Lost};
    if (request->TrialTimeOut) throw Ended{Outcome::Late};
  }
  if (GetSeconds() <= 0 || IsWaiting()) return;
  Set(Key::Time, Get(Key::Time) + int(GetPace() * 3));
  if (GetSecondsLeft() <= 0) throw Ended{Outcome::Late};
  if (GetSecondsLeft() == 30 && !std::exchange(isHurrying_, true)) session_.Sounds.PlayGameSound(Sounds::Hurry);
}

/// Without a handbook, the menu is a list of answers, which title 2's games would cover. So they step aside, as they do
/// for a scene.
void MiniGame::OpenMenu() {
  if (session_.IsKa1 || !session_.HasScreens || menus_.HasHandbook()) return menus_.OpenMenu();
  PrepareForScene();
  menus_.OpenMenu();
  session_.Stage.KeepLayer(nullptr);
  Enter();
}

void MiniGame::ShowText(std::string_view person, std::string_view text) {
  auto& window = session_.Stage.Window;
  window.Hide(false);  // the menu may have hidden it
  session_.PlayVoice(person);
  window.Say(session_.GetName(person), text);
  session_.AddToLog({std::string(person), std::string(text)});
  menus_.WaitForReader(text);
}

void MiniGame::ThinkWord(std::string_view name) {
  auto people = Belongings(session_).GetPeople();
  ShowText(people.empty() ? "" : people[0], session_.GetWord(name));
}

/// In games with a time limit, the back key opens the menu, which stops the clock. In a room, the key does nothing
/// here: it also closes whatever is open there, and may be pressed once too often.
bool MiniGame::WantsMenu() const { return frames_.IsPressed(CtrlShowHandbook) || (GetSeconds() > 0 && IsBackKey()); }
bool MiniGame::IsBackKey() const {
  return frames_.IsScreenPressed() && frames_.IsPressed(CtrlMenuBack) && frames_.IsPressed(CtrlLeaveArea);
}

/// One game's screen sends a request of its own instead of the controls. With the skill for a long breath, things that
/// are slowed down also stop in each third frame.
float MiniGame::GetPace() const {
  if (!CanChangePace()) return 1;  // the player may still hold the button that has skipped the story
  auto request = frames_.Find<Game::UpdateAnagramRequest>();
  bool isSlow = frames_.IsHeld(CtrlTrialConcentrate) || (request && request->Concentrate);
  bool isFast = frames_.IsHeld(CtrlTrialSpeedUp) || (request && request->SpeedUp);
  bool standsStill = frame_ % 3 == 0 && (HasSkill("breath") || HasSkill("long-breath"));
  if (isSlow) return standsStill ? 0 : 1 / 3.f;
  return isFast ? 3 : 1;
}

int MiniGame::GetSecondsLeft() const {
  int all = int(GetSeconds() * (HasSkill("slow-watch") ? 1.25f : 1));
  return (all * second - Get(Key::Time) + second - 1) / second;
}
/// Returns how many wrong answers lose the game.
int MiniGame::GetMaxPatience() const { return HasSkill("patient") || HasSkill("spare-wick") ? 6 : 5; }
int MiniGame::GetPatience() const { return GetMaxPatience() - session_.Progress.GetValue(Key::Missed); }

bool MiniGame::HasSkill(const std::string& name) const { return Belongings(session_).HasSkill(name); }

void MiniGame::DrawHeader(Canvas& canvas, Pictures& pictures) const {
  canvas.SetBox(Canvas::Games, 1, headerOrder + 1);
  if (auto question = ToUtf16(session_.Localize(line_.Text)); !question.empty()) {
    float top = GetTop();
    canvas.Draw(pictures.Get("games/ask"), {420, top, 0, 0}, 1, headerOrder);
    canvas.WriteCentred(question, 960, top + (session_.IsKa1 ? 64 : 54), 44, Weight::Regular, pale, 1, Canvas::Games);
  }
  DrawButtonHelp(canvas, pictures, !session_.Localize(line_.Text).empty());
  if (GetSeconds() <= 0 || IsHelpOpen()) return;
  auto time = ToUtf16(fmt::format("{}:{:02}", GetSecondsLeft() / 60, GetSecondsLeft() % 60));
  if (session_.IsKa1) DrawHoop(canvas, pictures, time);
  else DrawLamps(canvas, pictures, time);
}

/// The help takes the question's place. If there is a question, the help is below it in title 1, and at the bottom edge
/// in title 2. It isn't shown while a notice hangs there.
void MiniGame::DrawButtonHelp(Canvas& canvas, Pictures& pictures, bool isLow) const {
  const float signWidth = 56, endsWidth = 180, plateHeight = 84, lampsEnd = 180 + float(GetMaxPatience()) * 54;
  auto* first = GetButtonHelpRow().empty() ? FindOwnRow("hands") : session_.Script.FindRow("hands", GetButtonHelpRow());
  auto& stage = session_.Stage;
  bool isBusy = !arePicturesLoaded_ || stage.Window.IsShown() || stage.Notice.IsShown() || stage.IsCovered();
  if (!session_.Pointer.UsesKeys || !first || isBusy) return;
  std::vector<const Line*> rows;
  for (auto& row : session_.Script.FindNamed("table", "hands")->Options) {
    bool hasButton = session_.HasScreens && row.Arguments.size() > 2;  // the screen shows a button with the same sign
    if (row.Arguments[0] == first->Arguments[0] && !hasButton) rows.push_back(&row);
  }
  if (rows.empty()) return;
  bool isMenuKnown = session_.HasScreens || line_.Command == "open" || rows.back()->Get(1) == "start";
  if (auto* menu = session_.Script.FindRow("hands", "menu"); menu && !isMenuKnown) rows.push_back(menu);
  bool areMany = rows.size() > 5;
  float size = areMany ? 28 : 32, gap = areMany ? 22 : 36, width = -gap;
  auto& plate = pictures.Get("games/ask");
  auto getSign = [&](const Line& row, const char* device) -> auto& {
    return pictures.Get(fmt::format("games/hand-{}{}", row.Get(1), device));
  };
  bool areLoaded = plate.IsReady;
  for (auto* row : rows) {
    width += signWidth + GetWidth(ToUtf16(session_.Localize(row->Text)), size, Weight::Bold) + gap;
    for (auto* device : Pictures::DeviceSuffixes) areLoaded &= getSign(*row, device).IsReady;
  }
  if (!areLoaded) return;
  float offsetY = isLow && session_.IsKa1 ? 88 : 0;
  isLow = isLow && !session_.IsKa1;
  float edge = isLow ? 1080 - stage.GetTop() : GetTop() + offsetY, x = (isLow ? 480 : 960) - width / 2;
  if (!session_.IsKa1 && GetSeconds() > 0)
    x = std::max(x, (isLow ? -60 : lampsEnd) + endsWidth / 2);  // the time stands there
  if (isLow) x = std::max(x, 250.f);                            // a car may wait at the foot of the hill
  float pictureHeight = float(plate.Height);
  canvas.Draw(plate, {x - endsWidth / 2, edge, width + endsWidth, isLow ? -pictureHeight : pictureHeight}, 1,
              headerOrder);
  canvas.SetBox(Canvas::ButtonHelp, 1, headerOrder + 1);
  float middle = isLow ? edge - plateHeight / 2 + 4 : edge + plateHeight / 2 - 4;
  for (auto* row : rows) {
    auto text = ToUtf16(session_.Localize(row->Text));
    for (auto* device : Pictures::DeviceSuffixes)
      canvas.Draw(getSign(*row, device), {x, middle - 24, 0, 0}, 1, headerOrder + 1);
    canvas.Write(text, x + signWidth, middle + 11, size, Weight::Bold, pale, 1, Canvas::ButtonHelp);
    x += signWidth + GetWidth(text, size, Weight::Bold) + gap;
  }
}

bool MiniGame::IsHelpOpen() const { return state_.Ka1HsSystemGuideFra.IsActive || int(state_.Ka2Help.Mode) != 0; }

/// Title 1: the time is a hoop whose stitches disappear clockwise from the top. Patience is a cord with knots.
void MiniGame::DrawHoop(Canvas& canvas, Pictures& pictures, const std::u16string& time) const {
  auto draw = [&](const char* name, float x, float y) {
    canvas.Draw(pictures.Get(name), {x, y, 0, 0}, 1, headerOrder);
  };
  constexpr float x = 168;
  float y = session_.Stage.GetTop() + 132;
  constexpr int stitches = 30;
  draw("games/hoop", x - 80, y - 96);
  int stitchesLeft = int(std::ceil(float(GetSecondsLeft()) / GetSeconds() * stitches));
  for (int i = stitches - stitchesLeft; i < stitches; ++i) {
    float angle = (float(i) + 0.5f) / stitches * 6.2832f;
    draw("games/stitch", x + 55 * std::sin(angle) - 5, y - 55 * std::cos(angle) - 5);
  }
  canvas.WriteCentred(time, x, y + 13, 38, Weight::Bold, pale, 1, Canvas::Games);
  for (int i = 0; i < GetPatience(); ++i) draw("games/knot", GetPatienceX() - 16, y + 98 + float(i) * 44);
}

/// Title 2: patience is a row of lamps, which go out one after the other.
void MiniGame::DrawLamps(Canvas& canvas, Pictures& pictures, const std::u16string& time) const {
  float top = session_.Stage.GetTop();
  auto& rail = pictures.Get("games/rail");  // it begins beyond the screen's edge
  canvas.Draw(rail, {-1000, top + 68, 1300, float(rail.Height)}, 1, headerOrder);
  pictures.Get("games/life-off");  // preloads it
  for (int i = 0; i < GetMaxPatience(); ++i) {
    auto& lamp = pictures.Get(i < GetPatience() ? "games/life" : "games/life-off");
    canvas.Draw(lamp, {66 + float(i) * 54, top + 42, 0, 0}, 1, headerOrder);
  }
  canvas.Write(time, 90 + float(GetMaxPatience()) * 54, top + 86, 44, Weight::Bold, pale, 1, Canvas::Games);
}

// ---- what it remembers

int MiniGame::Get(std::string_view name) const { return session_.Progress.GetValue(keyPrefix_ + std::string(name)); }
void MiniGame::Set(std::string_view name, int value) {
  session_.Progress.Values[keyPrefix_ + std::string(name)] = value;
}

void MiniGame::Forget(std::string_view prefix) {
  std::erase_if(session_.Progress.Values, [&](auto& value) { return value.first.starts_with(prefix); });
}

// ---- pieces

std::vector<std::string_view> MiniGame::GetSubjects(const Line& piece) {
  return {piece.Arguments.begin() + 1, piece.Arguments.begin() + long(piece.FindCondition())};
}

void MiniGame::CheckSubjects(std::string_view table) const {
  auto* rows = session_.Script.FindNamed("table", table);
  if (!rows) line_.Fail(fmt::format("there is no table of {}", table));
  for (auto& piece : line_.Options) {
    if (piece.Arguments[0] == "say") continue;
    for (auto subject : GetSubjects(piece)) {
      bool isKnown = subject == "late" || subject == "lost" ||
                     std::any_of(rows->Options.begin(), rows->Options.end(),
                                 [&](auto& row) { return Matches(subject, row.Arguments[0]); });
      if (!isKnown) piece.Fail(fmt::format("there is no '{}' in the table of {}", subject, table));
    }
  }
}

std::vector<const Line*> MiniGame::GetPieces(std::string_view scene) const {
  std::vector<const Line*> pieces;
  for (auto& piece : line_.Options)
    if (piece.Arguments[0] == scene && session_.Progress.IsAvailable(piece)) pieces.push_back(&piece);
  return pieces;
}

const Line* MiniGame::FindExactly(std::string_view name) const {
  for (auto& piece : line_.Options) {
    if (piece.Arguments[0] == "say" || !session_.Progress.IsAvailable(piece)) continue;
    auto subjects = GetSubjects(piece);
    if (std::any_of(subjects.begin(), subjects.end(), [&](auto& subject) { return Matches(subject, name); }))
      return &piece;
  }
  return nullptr;
}

MiniGame::Answer MiniGame::Find(std::string_view name) const {
  if (auto* piece = FindExactly(name)) return {std::string(name), piece};
  for (auto& piece : line_.Options)
    if (piece.Arguments[0] != "say" && piece.Arguments[0] != "right" && GetSubjects(piece).empty() &&
        session_.Progress.IsAvailable(piece))
      return {std::string(name), &piece};
  return {std::string(name)};
}

}  // namespace Kas::Standin
