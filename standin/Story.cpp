#include "standin/Story.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>
#include <utility>

#include "protocol/game/Adventure.h"
#include "protocol/game/Media.h"
#include "standin/Fields.h"
#include "standin/Saves.h"
#include "standin/games/MiniGame.h"
#include "standin/menus/Belongings.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

const std::map<std::string_view, Story::Command> Story::commands{
    // The way through the script
    {"scene", &Story::Scene},
    {"go", &Story::Go},
    {"call", &Story::Call},
    {"back", &Story::Back},
    {"end", &Story::End},
    {"set", &Story::Set},
    {"gain", &Story::Gain},
    {"if", &Story::If},
    {"unless", &Story::If},
    {"on", &Story::On},
    {"chapter", &Story::Chapter},
    {"autosave", &Story::AutoSave},
    {"title", &Story::Title},
    // Pictures and sounds
    {"room", &Story::Room},
    {"card", &Story::Card},
    {"announce", &Story::Announce},
    {"show", &Story::Person},
    {"hide", &Story::Person},
    {"fade", &Story::Fade},
    {"wait", &Story::Wait},
    {"music", &Story::Music},
    {"sound", &Story::Sound},
    {"voice", &Story::Voice},
    {"movie", &Story::Movie},
    {"send", &Story::Send},
    {"frame", &Story::SetFrame},
    {"draw", &Story::SetRecord},
    {"sprite", &Story::SetRecord},
    {"box", &Story::SetRecord},
    {"letters", &Story::SetRecord},
    {"polygon", &Story::SetRecord},
    {"clear", &Story::SetRecord},
    {"stand", &Story::SetWorld},
    {"touch", &Story::SetWorld},
    {"light", &Story::SetWorld},
    {"play", &Story::SetWorld},
    // Speech and answers
    {"say", &Story::Say},
    {"choose", &Story::Choose},
    {"topics", &Story::Topics},
};

/// Commands that stay in effect, each with the command that ends it. Saves list such lines.
static const std::map<std::string_view, std::string_view> lasting{
    {"on", "ignore"},     {"draw", "clear"},    {"sprite", "clear"}, {"box", "clear"},
    {"letters", "clear"}, {"polygon", "clear"}, {"frame", ""}};

/// Returns the banks of sounds to load. The first two are for menus and games.
static std::set<int> FindBanks(const Script& script) {
  std::set<int> banks{0, 1};
  for (auto& line : script.Lines)
    if (line.Command == "sound" && line.Arguments.size() > 1) banks.insert(int(line.GetNumber(0, 0)));
  return banks;
}

Story::Story(FrontEnd& frontEnd, const Script& script, Profile& profile, const Game::LoadConfigResponse& config,
             Canvas canvas)
    : script_(script),
      session_(frontEnd, script, profile, config, canvas),
      menus_(session_),
      progress_(session_.Progress),
      stage_(session_.Stage),
      frames_(session_.Frames),
      state_(session_.Frames.State) {
  for (auto& line : script_.Lines) stage_.Configure(line);
  for (int bank : FindBanks(script)) frontEnd.Write(Game::AudioSeBankInfo{.PlayNo1 = bank});
  frames_.OnFrameBegin = [this] {
    Saves(session_).UpdateCheckpoint();
    session_.Profile.Write();
  };
  frames_.OnFrameEnd = [this] { React(); };
  stage_.Pictures.OnMissing = [this](auto& name) { ReportMissingPicture(name); };
  session_.PlayLines = [this](auto& lines) { return PlayLines(lines); };
  if (config.DebugStartEnabled) progress_.CurrentLine = FindPart(config.DebugStartChapter, config.DebugStartScene);
}

void Story::Play() {
  for (auto& at = progress_.CurrentLine;; ++at) try {
      if (std::exchange(isProgressReplaced_, false)) RestoreState();
      if (at >= script_.Lines.size()) End({});
      CheckProgress(script_.Lines[at]);
      Run(script_.Lines[at]);
    } catch (const Jump& jump) {
      state_.ScriptCtr.SelectMode = state_.ScriptData.ReActionMode = state_.ScriptData.ReActionNowMax = 0;
      state_.PbState.Current = Frames::NoPage;
      state_.ScriptCtr.MenuState = session_.IsKa1 ? 0 : Frames::NoPage;
      state_.ScriptCtr.Ka2MenuState = {};
      state_.IsMenuOpend = false;
      stage_.Rows.Close();
      stage_.Hints.SetPicture("");
      stage_.Window.Hide(false);  // an open handbook has hidden it
      isProgressReplaced_ = jump.ReplacesProgress;
      at = jump.To - 1;
    }
}

/// Reports a missing picture at the line that names it. If no line does, it belongs to the core's own screens, which do
/// without it.
void Story::ReportMissingPicture(const std::string& picture) const {
  constexpr std::string_view commands[] = {"room",   "card",  "announce", "show", "stand", "title",
                                           "window", "label", "next",     "rows", "items", "living"};
  auto names = [&](const Line& line) {
    return std::find(std::begin(commands), std::end(commands), line.Command) != std::end(commands) &&
           std::any_of(line.Arguments.begin(), line.Arguments.end(),
                       [&](auto& word) { return picture == word || picture.ends_with("/" + word); });
  };
  auto fail = [&](const Line& line) { line.Fail(fmt::format("there is no picture '{}'", picture)); };
  if (auto& now = script_.Lines[progress_.CurrentLine]; names(now)) fail(now);
  for (auto& line : script_.Lines)
    if (names(line)) fail(line);
}

/// Stops a story that goes in a circle without running a frame, as it would never notice when it has to end.
void Story::CheckProgress(const Line& line) {
  constexpr int maxLines = 100'000;
  if (std::exchange(lastFrame_, frames_.GetNumber()) != frames_.GetNumber()) linesInFrame_ = 0;
  if (++linesInFrame_ > maxLines) line.Fail("the story loops here without showing anything");
}

/// Clears what the former story has set, and restores what this one had set.
void Story::RestoreState() {
  session_.Rules.clear();
  stage_.Records = {};
  stage_.FadeTo(0, 0.6f, {});
  for (size_t at : std::exchange(progress_.Lasting, {}))
    if (lasting.contains(script_.Lines[at].Command)) Run(script_.Lines[at]);  // the story may have changed since then
  ResumeGame();
}

/// Shows a game's screens again after loading a save that was made during one of the game's scenes.
void Story::ResumeGame() {
  if (progress_.Calls.empty()) return;
  size_t at = progress_.Calls.back();
  auto& caller = script_.Lines[at];
  if (!MiniGame::Exists(caller.Command)) return;
  progress_.Calls.pop_back();  // as it was when the game ran
  auto game = MiniGame::Create(menus_, caller);
  session_.Rules = game->GetRules();
  game->PrepareForScene();
  progress_.Calls.push_back(at);
}

void Story::Run(const Line& line) {
  if (auto command = commands.find(line.Command); command != commands.end()) (this->*command->second)(line);
  else if (MiniGame::Exists(line.Command)) {
    MiniGame::Create(menus_, line)->Play();
    savedRoom_.clear();  // saves at the next words, so that nobody has to win it twice
  }
  if (!session_.IsInterlude) KeepLasting(line);
}

void Story::KeepLasting(const Line& line) {
  size_t at = size_t(&line - script_.Lines.data());
  std::erase_if(progress_.Lasting, [&](size_t each) {
    return each == at || lasting.find(script_.Lines[each].Command)->second == line.Command;
  });
  if (lasting.contains(line.Command)) progress_.Lasting.push_back(at);
}

/// Plays lines as an interlude, and then shows person, logo and text again.
bool Story::PlayLines(const std::vector<Line>& lines) {
  bool isComplete = true;
  auto person = stage_.GetPerson(), logo = stage_.GetLogo();
  auto speech = stage_.Window.GetSpeech();
  stage_.SetLogo("");
  {
    Interlude interlude(session_);
    try {
      for (auto& line : lines) Run(line);
    } catch (const Interlude::Cancelled&) {
      isComplete = false;
    } catch (const Jump& jump) {  // from the handbook that opens at the drum or the vending machine
      if (jump.ReplacesProgress) interlude.KeepProgress();
      throw;
    }
    session_.IsCancelled = nullptr;
    stage_.Window.Close();
    while (stage_.Window.IsShown()) frames_.Next();
  }
  stage_.SetPerson(person);
  stage_.SetLogo(logo);
  stage_.Window.SetSpeech(speech);
  return isComplete;
}

void Story::React() {
  session_.UpdatePointer();
  if (session_.IsInterlude && session_.IsCancelled && session_.IsCancelled()) throw Interlude::Cancelled();
  if (auto menu = frames_.Find<Game::SelectMenuRequest>(); menu && menu->Mode == Game::SelectMenuRequest::Mode::Scene) {
    frames_.CloseHandbook();
    menus_.LeaveTitle();
    size_t part = FindPart(menu->Chapter, menu->Scene);
    if (part == 0) session_.Restart();
    progress_ = {};
    throw Jump{part, true};
  }
  for (size_t at : progress_.Lasting)
    if (auto& line = script_.Lines[at]; line.Command == "on" && IsTriggered(line))
      throw Jump{script_.Find(line.Arguments.back(), line)};
}

// ---- the way through the script

/// Whether a scene opens a page about somebody in the handbook.
bool Story::UnlocksPersonPage(std::string_view scene) const {
  auto* people = script_.FindNamed("table", "people");
  return people &&
         std::any_of(people->Options.begin(), people->Options.end(), [&](auto& row) { return row.Get(1) == scene; });
}

void Story::Scene(const Line& line) {
  auto& profile = session_.Profile;
  auto key = Key::Played + line.Arguments[0];
  profile.Set(key, 1);
  if (UnlocksPersonPage(line.Arguments[0])) progress_.Values[key] = 1;
  profile.Set(Key::Scenes, profile.Get(Key::Scenes) + 1);
}
void Story::Go(const Line& line) { throw Jump{script_.Find(line.Arguments[0], line)}; }
void Story::Call(const Line& line) { session_.Call(line.Arguments[0], line, progress_.CurrentLine + 1); }

void Story::Back(const Line& line) {
  if (progress_.Calls.empty()) line.Fail("there is no 'call' to return from");
  size_t to = progress_.Calls.back();
  progress_.Calls.pop_back();
  throw Jump{to};
}

/// Ends the story, so that there is nothing left to continue. `end aside` only ends something that isn't part of the
/// evening, such as the camp: the evening can still be continued.
void Story::End(const Line& line) {
  if (line.Get(0) != "aside") {
    session_.Profile.SetNewestSave("");
    session_.Profile.Set(Key::Finished, 1);
  }
  session_.Restart();
}

void Story::Set(const Line& line) { progress_.Values[line.Arguments[0]] = int(line.GetNumber(1, 1)); }

/// Gives the player a clue, which the handbook lists from now on.
void Story::Gain(const Line& line) {
  auto& name = line.Arguments[0];
  if (progress_.GetValue(name)) return;
  progress_.Values[name] = 1;
  if (session_.IsInterlude) return;  // it was learned long ago
  session_.Sounds.PlayGameSound(Sounds::Gained);
  auto* row = script_.FindRow("clues", name);
  auto picture = session_.IsKa1 ? fmt::format("spool-{}", script_.GetRowIndex("clues", *row)) : "on-" + name;
  stage_.Notice.Show(session_.Localize(row->Text), "games/" + picture, !stage_.GetPerson().empty());
}

void Story::If(const Line& line) {
  bool holds = progress_.IsConditionMet(line, 0, line.Arguments.size() - 2);
  if (holds == (line.Command == "if")) throw Jump{script_.Find(line.Arguments.back(), line)};
}

/// Only checks the line: React evaluates it in each frame.
void Story::On(const Line& line) { IsTriggered(line); }

/// Whether the last frame brought what `on control 41 SCENE` or `on request Game.SystemRequest SCENE` waits for.
bool Story::IsTriggered(const Line& line) const {
  if (line.Arguments[0] == "control") {
    int control = int(line.GetNumber(1, 0));
    if (control < 0 || control >= int(CtrlCount)) line.Fail(fmt::format("there is no control {}", control));
    return frames_.IsPressed(Game::KaCtrl(control));
  }
  if (line.Arguments[0] != "request") line.Fail("'on' is followed by 'control' or 'request'");
  auto* type = MessageType::Find(line.Arguments[1]);
  if (!type) line.Fail(fmt::format("no message is called '{}'", line.Arguments[1]));
  auto requests = frames_.GetRequests();
  return std::any_of(requests.begin(), requests.end(), [=](auto& request) { return &request.GetType() == type; });
}

void Story::Chapter(const Line& line) {
  progress_.Chapter = int(line.GetNumber(0, 0));
  progress_.Part = int(line.GetNumber(1, 0));
  session_.FetchContent(progress_.Chapter);
  if (session_.IsInterlude) return;
  session_.Profile.Set(fmt::format("{}{} {}", Key::Reached, progress_.Chapter, progress_.Part), 1);
  auto start = progress_;
  start.Room = start.Person = "";  // the chapter begins with its own
  start.World.clear();
  start.Music = session_.Sounds.GetMusic();
  session_.Profile.SetSave(Belongings::GetSaveName(line), start.Write(script_));
}

/// Returns the line that begins a part; the story's first one if there is no such part.
size_t Story::FindPart(int chapter, int part) const {
  auto& lines = script_.Lines;
  auto found = std::find_if(lines.begin(), lines.end(), [&](auto& line) {
    return line.Command == "chapter" && line.GetNumber(0, 0) == float(chapter) && line.GetNumber(1, 0) == float(part);
  });
  return found == lines.end() ? 0 : size_t(found - lines.begin());
}

void Story::AutoSave(const Line& line) {
  Saves(session_).AutoSave();
  if (!line.Arguments.empty() && !session_.IsInterlude)
    stage_.Notice.Show(line.Arguments[0], !stage_.GetPerson().empty());
}

void Story::Title(const Line& line) {
  stage_.SetRoom(line.Arguments[0], 0.6f);
  bool hasScreen = session_.HasScreens && session_.IsKa1;
  if (line.Arguments.size() > 1 && !hasScreen)
    stage_.SetLogo(std::string(session_.GetLanguageFolder()) + line.Arguments[1]);
  menus_.ShowTitle();
  savedRoom_.clear();  // of the story that was left
  progress_.Values[Key::KnowsScenes] = 1;
  progress_.Values[Key::Finished] = session_.Profile.Get(Key::Finished);
  progress_.Values[Key::HasBegun] = !session_.Profile.GetNewestSave().empty();
}

// ---- what is seen and heard

void Story::Room(const Line& line) { ChangeRoom(line.Arguments[0], line.GetNumber(1, 0.6f)); }

void Story::ChangeRoom(const std::string& room, float seconds) {
  stage_.SetPerson("");
  stage_.Window.Close();
  while (stage_.Window.IsShown()) frames_.Next();
  stage_.SetRoom(room, seconds);
  while (stage_.IsFading()) frames_.Next();
}

/// Shows an ending's card, with a mark for each ending that shows whether it was seen.
void Story::Card(const Line& line) {
  // A save may be older than the first ending, so this brings Finished up to date. A player who continues at this very
  // card keeps the old value, so that the story still tells them what is new.
  if (session_.Checkpoint.CurrentLine != progress_.CurrentLine)
    progress_.Values[Key::Finished] = session_.Profile.Get(Key::Finished);
  session_.Profile.Set(Key::EndingCard + line.Arguments[0], 1);
  session_.Profile.Set(Key::Finished, 1);
  std::vector<std::string> marks;
  for (auto& other : session_.Script.Lines)
    if (other.Command == "card")
      marks.push_back(session_.Profile.Get(Key::EndingCard + other.Arguments[0]) ? "ending-seen" : "ending-unseen");
  ChangeRoom(std::string(session_.GetLanguageFolder()) + line.Arguments[0], 0.36f);
  LayerScope layer(stage_, [&marks](Canvas& canvas, Pictures& pictures) {
    constexpr float right = 1350, top = 740, step = 60;
    for (size_t i = 0; i < marks.size(); ++i)
      canvas.Draw(pictures.Get(marks[i]), {right - step * float(marks.size() - i), top, 0, 0}, 1, Stage::LayerOrder);
  });
  WaitForTap();
}

/// Shows a chapter's card over the room for a while, or until a tap. It stops skipping.
void Story::Announce(const Line& line) {
  if (session_.IsInterlude) return;
  constexpr int shownFrames = 170;
  frames_.EndSkip();
  session_.Sounds.Play(Sounds::Window);
  stage_.ShowCard(std::string(session_.GetLanguageFolder()) + line.Arguments[0]);
  for (int waited = 0; waited < shownFrames; ++waited) {
    frames_.Next();
    if (frames_.IsPressed(CtrlMessNext) || frames_.GetTap()) break;
  }
  stage_.CloseCard();
  while (stage_.IsCardShown()) frames_.Next();
}

void Story::Person(const Line& line) { stage_.SetPerson(std::string(line.Get(0))); }

void Story::Fade(const Line& line) {
  bool isOut = line.Arguments[0] == "out";
  if (isOut) stage_.Window.Close();  // its small buttons would be visible over the dark picture
  stage_.FadeTo(isOut, line.GetNumber(1, 0.6f), Rgb::Read(line, 2, "#000000"));
  while (stage_.IsFading()) frames_.Next();
}

/// Waits some seconds, or for a tap: for that, it closes the window, so that the whole picture can be seen.
void Story::Wait(const Line& line) { line.Arguments[0] == "tap" ? WaitForTap() : frames_.Wait(line.GetNumber(0, 0)); }

void Story::WaitForTap() {
  constexpr int autoFrames = 240, framesWithoutMark = 90;
  stage_.Window.Close();
  int waited = 0;
  do {
    frames_.Next();
    if (menus_.WantsMenu()) menus_.OpenMenu();
    stage_.Window.ShowNextMark(++waited > framesWithoutMark);
  } while (!frames_.IsPressed(CtrlMessNext) && !frames_.GetTap() && !(frames_.IsAuto && waited > autoFrames));
  stage_.Window.ShowNextMark(false);
}

void Story::Music(const Line& line) {
  if (line.Arguments[0] != "off") session_.Profile.Set(Key::PlayedMusic + std::string(line.Get(0)), 1);
  session_.Sounds.SetMusic(line.Arguments[0]);
}

void Story::Sound(const Line& line) {
  bool hasBank = line.Arguments.size() > 1;
  session_.Sounds.Play(int(line.GetNumber(hasBank, 0)), hasBank ? int(line.GetNumber(0, 0)) : 0);
}

void Story::Voice(const Line& line) { session_.Sounds.PlayVoice(int(line.GetNumber(0, 0))); }

void Story::Movie(const Line& line) {
  stage_.Window.Close();  // its buttons would cover the movie
  session_.PlayMovie(int(line.GetNumber(0, 0)));
}

void Story::Send(const Line& line) {
  auto message = line.ReadMessage();
  session_.FrontEnd.Write(message.GetType(), message.Get());
}

/// `frame ScriptCtr.ShowCurtain=true` holds for each frame from now on.
void Story::SetFrame(const Line& line) {
  line.ReadFields(0, [&](auto name, auto value) { SetField(state_.GetMessageType(), &state_, name, value); });
}

/// `sprite 3 AlphaMode=2` and the like: records as the core writes them.
void Story::SetRecord(const Line& line) { stage_.Records.Execute(line, session_.Localize(line.Text)); }

void Story::SetWorld(const Line& line) { stage_.World.Execute(line); }

// ---- what is said and answered

void Story::Speak(const Line& line) {
  std::string_view speaker;
  if (!line.Arguments.empty()) {
    speaker = session_.GetName(line.Arguments[0]);
    if (!frames_.IsHeld(CtrlMessSkip)) session_.PlayVoice(line.Arguments[0]);
  }
  if (!stage_.Window.IsShown()) session_.Sounds.Play(Sounds::Window);
  stage_.Window.Say(speaker, session_.Localize(line.Text));
  session_.AddToLog(line);
}

std::string Story::GetReadKey() const {
  auto [scene, line] = script_.GetPlace(progress_.CurrentLine);
  return fmt::format("{}{}+{}", Key::WasRead, scene, line);
}

/// Says something, and waits until the player has read it. Before that, saves in each new room and after each game, so
/// that the save's picture shows the place that it leads to.
void Story::Say(const Line& line) {
  if (std::exchange(savedRoom_, stage_.GetRoom()) != stage_.GetRoom()) Saves(session_).AutoSave();
  Speak(line);
  menus_.WaitForReader(session_.Localize(line.Text), session_.Profile.Get(GetReadKey()));
  session_.Profile.Set(GetReadKey(), 1);
}

static std::string GetTakenKey(const Line& option) { return Key::Taken + option.Arguments[0]; }

Story::Offer Story::GetOffer(const Line& line) const {
  Offer offer;
  for (auto& option : line.Options) {
    if (!progress_.IsAvailable(option)) continue;
    offer.Options.push_back(&option);
    offer.Rows.push_back({ToUtf16(session_.Localize(option.Text)), progress_.GetValue(GetTakenKey(option)) != 0});
  }
  return offer;
}

void Story::Take(const Line& option) {
  progress_.Values[GetTakenKey(option)] = 1;
  throw Jump{script_.Find(option.Arguments[0], option)};
}

/// Returns the line that the answers are about, if it was said right before them.
const Line* Story::FindSpokenQuestion() const {
  constexpr std::string_view invisible[] = {"scene", "gain", "set", "if", "unless", "autosave"};
  for (size_t at = progress_.CurrentLine; at-- > 0;) {
    auto& line = script_.Lines[at];
    if (line.Command == "say") return &line;
    if (std::find(std::begin(invisible), std::end(invisible), line.Command) == std::end(invisible)) return nullptr;
  }
  return nullptr;
}

/// Asks a question. If the window isn't open, as after loading a save, it first shows again what was said before.
void Story::Choose(const Line& line) {
  auto offer = GetOffer(line);
  if (offer.Options.empty()) return;
  if (auto* words = stage_.Window.IsOpen() ? nullptr : FindSpokenQuestion()) {
    Speak(*words);
    stage_.Window.WriteAll();
  }
  Saves(session_).AutoSave();
  // The back button takes the option `Return`, if there is one.
  auto back = std::find_if(offer.Options.begin(), offer.Options.end(),
                           [](auto* option) { return option->Arguments[0] == "Return"; });
  bool canGoBack = back != offer.Options.end();
  bool keepsMenu = line.Get(0) == "menu" && stage_.Window.IsOpen();
  int answer = canGoBack   ? menus_.AskClosable(offer.Rows)
               : keepsMenu ? AskWithMenu(offer.Rows)
                           : menus_.Ask(offer.Rows);
  Take(answer < 0 ? **back : *offer.Options[size_t(answer)]);
}

/// Asks a question, but lets the player open the menu: before an answer that can't be taken back, they may want to
/// save, or to read again what was said.
int Story::AskWithMenu(const std::vector<RowList::Row>& rows) {
  for (;;) {
    int answer = menus_.AskTopic(rows);
    if (answer >= 0) return answer;
    menus_.OpenMenu();
    while (menus_.IsTextHidden()) frames_.Next();
  }
}

/// Offers things to talk about while a text is shown, until the player has chosen each of them.
void Story::Topics(const Line& line) {
  auto offer = GetOffer(line);
  auto takenCount = std::count_if(offer.Rows.begin(), offer.Rows.end(), [](auto& row) { return row.WasTaken; });
  if (size_t(takenCount) == offer.Rows.size()) return;
  if (takenCount == 0) {
    Say(line);
  } else {
    Speak(line);
    stage_.Window.WriteAll();
  }
  Saves(session_).AutoSave();
  int answer = AskWithMenu(offer.Rows);
  progress_.Calls.push_back(progress_.CurrentLine);
  Take(*offer.Options[size_t(answer)]);
}

}  // namespace Kas::Standin
