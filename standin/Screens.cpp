#include <fmt/format.h>

#include <charconv>
#include <sstream>
#include <utility>

#include "protocol/game/Adventure.h"
#include "protocol/game/System.h"
#include "protocol/game/Textures.h"
#include "protocol/game_ka2/Adventure.h"
#include "standin/Story.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

// ---- speech

void Story::Say(const Line& line) {
  std::string_view speaker;
  if (!line.Arguments.empty()) {
    auto found = people_.find(line.Arguments[0]);
    if (found == people_.end()) line.Refuse(fmt::format("who is '{}'?", line.Arguments[0]));
    auto& person = *found->second;
    speaker = In(person.Text);
    int first = int(person.GetNumber(1, 0)), last = int(person.GetNumber(2, 0));
    if (first > 0 && !IsHeld(CtrlMessSkip)) PlayVoice(first + spoken_++ % (std::max(last - first, 0) + 1));
  }
  constexpr int windowOff = 1 << 4;
  auto& status = state_.ScriptData.Status;
  stage_.Say(speaker, In(line.Text));
  stage_.ShowNext(true);
  float patience = 1.2f + GetWidth(ToUtf16(In(line.Text)), 0.06f, Weight::Regular);  // of the auto mode
  for (int waited = 0;;) {
    Frame();
    if (IsPressed(CtrlHideWindow)) status ^= windowOff;
    stage_.HideWindow(status & windowOff);
    if (status & windowOff) continue;
    if (IsPressed(CtrlMessAuto)) isAuto_ = !isAuto_;
    if (IsPressed(CtrlShowHandbook)) OpenMenu();

    bool wantsOn = IsPressed(CtrlMessNext) || (!hasScreens_ && IsTapped()), skips = IsHeld(CtrlMessSkip);
    if (!stage_.IsWritten()) {
      if (wantsOn || skips) stage_.WriteAll();
      continue;
    }
    ++waited;
    if (wantsOn || (skips && waited > 3) || (isAuto_ && float(waited) > patience * 60)) break;
  }
  stage_.ShowNext(false);
}

// ---- choices

void Story::Choose(const Line& line) {
  std::vector<const Line*> options;
  std::vector<Stage::Row> rows;
  auto getMark = [](const Line& option) { return fmt::format("{}:{}", option.File, option.Number); };
  for (auto& option : line.Options) {
    auto condition = option.Get(1);
    if (option.Arguments.size() > 1 && condition != "if" && condition != "unless")
      option.Refuse("an option holds 'if' or 'unless'");
    if (option.Arguments.size() > 2 && Holds(option, 2) != (condition == "if")) continue;
    options.push_back(&option);
    rows.push_back({ToUtf16(In(option.Text)), values_.contains(getMark(option))});
  }
  if (options.empty()) return;
  auto& option = *options[size_t(Ask(rows))];
  values_[getMark(option)] = 1;
  throw Turn{script_.Find(option.Arguments[0], option)};
}

int Story::Ask(const std::vector<Stage::Row>& rows) { return hasScreens_ ? AskOnScreen(rows) : AskInPicture(rows); }

/// The front end's list goes through modes: open, filled, waiting, taken, closing.
int Story::AskOnScreen(const std::vector<Stage::Row>& rows) {
  auto& mode = state_.ScriptCtr.SelectMode;
  auto& values = state_.ScriptCtr.Choice.Values;
  values.clear();
  for (auto& row : rows) values.push_back({.Name = {row.Text.begin(), row.Text.end()}, .Selected = row.WasTaken});
  if (!isKa1_) return AskOnKa2Screen(int(rows.size()));
  for (mode = 1; mode <= 3; ++mode) Frame();
  int answer = 0;
  while (answer <= 0 || answer > int(rows.size())) {
    Frame();
    for (auto& request : requests_)
      if (auto message = request.As<Game::UpdateMessageRequest>(); message && message->Selected > 0)
        answer = message->Selected;
  }
  mode = 5;
  Frames(0.35f);
  mode = 6;
  Frames(0.2f);
  mode = 0;
  Frame();
  return answer - 1;
}

/// The second title's list counts other modes, and answers in a message of its own.
int Story::AskOnKa2Screen(int count) {
  auto& mode = state_.ScriptCtr.SelectMode;
  for (int next : {1, 2, 4}) mode = next, Frame();
  mode = 5;
  int answer = 0;
  while (answer <= 0 || answer > count) {
    Frame();
    if (auto message = Find<GameKa2::Ka2UpdateSelectRequest>()) answer = message->Select;
  }
  state_.ScriptCtr.SelectPos = answer - 1;
  mode = 6;
  Frames(0.8f);  // it goes by itself after half a second
  mode = 0;
  Frame();
  return answer - 1;
}

int Story::AskInPicture(const std::vector<Stage::Row>& rows) {
  stage_.ShowRows(rows);
  int at = 0, count = int(rows.size()), answer = -1;
  Frames(0.2f);
  while (answer < 0) {
    stage_.Highlight(at);
    Frame();
    if (IsPressed(CtrlMenuUp)) at = (at + count - 1) % count;
    if (IsPressed(CtrlMenuDown)) at = (at + 1) % count;
    if (IsPressed(CtrlMenuEnter)) answer = at;
    if (tap_) answer = stage_.FindRow(tap_->X, tap_->Y);
  }
  stage_.ShowRows({});
  Frame();
  return answer;
}

void Story::OpenMenu() {
  enum { SaveRow, LoadRow, TitleRow };
  std::vector<Stage::Row> rows;
  for (auto* word : {"save", "load", "title", "return"}) rows.push_back({ToUtf16(GetWord(word))});
  int answer = Ask(rows);
  if (answer == SaveRow) Save();
  if (answer == LoadRow) Load();
  if (answer == TitleRow) End({});
}

// ---- the title

void Story::Title(const Line& line) {
  stage_.SetRoom(line.Arguments[0], 0.6f);
  auto& sequence = state_.Ka2HsSequence.Mode;
  sequence = GameKa2::Ka2HsSequence::Mode::ESequence_Type_Title;
  while (!isStarted_) Frame();  // the front end says when its own start is over
  for (bool isOpen = false;; isOpen = true) {
    constexpr int goOn = 1;
    int button = goOn;
    if (hasScreens_ && isKa1_) button = ShowTitleMenu(isOpen);
    else button += Ask({{ToUtf16(GetWord("continue"))}, {ToUtf16(GetWord("new"))}});
    if (button != goOn) break;
    Load();
  }
  state_.Title.ModeId = 0;
  sequence = GameKa2::Ka2HsSequence::Mode::ESequence_Type_MainScript;
  Frames(0.3f);
}

/// The front end's title opens, waits for a tap, and shows its menu. The result is the button's number.
int Story::ShowTitleMenu(bool isOpen) {
  auto& mode = state_.Title.ModeId;
  auto wait = [&](int nextMode, int frames, auto isOver) {
    mode = nextMode;
    for (int i = 0; i != frames; ++i) {
      Frame();
      if (auto view = Find<Game::TitleViewRequest>(); view && isOver(*view)) return view->ClickedButton;
    }
    return 0;
  };
  if (!isOpen) {
    bool isTapped = false;  // a tap ends the opening too
    auto takesTap = [&](auto& view) { return isTapped |= view.BackgroundClicked || IsPressed(CtrlMenuEnter); };
    wait(1, 120, [&](auto& view) { return takesTap(view) || view.FisnishTitleAnimation; });
    if (!isTapped) wait(2, -1, takesTap);
    wait(3, 10, [](auto&) { return false; });
  }
  return wait(4, -1, [](auto& view) { return view.ClickedButton > 0; });
}

// ---- saves

void Story::Chapter(const Line& line) {
  chapter_ = int(line.GetNumber(0, 0));
  part_ = int(line.GetNumber(1, 0));
}

void Story::AutoSave(const Line&) { frontEnd_.Write(Game::WriteAutoSaveData{.Data = MakeRecord()}); }

template <class M>
M Story::OpenPage(const std::string& url) {
  int before = std::exchange(state_.ScriptCtr.MenuState, 1);
  frontEnd_.Write(Game::BrowserGoto{.Url = url});
  std::shared_ptr<M> answer;
  while (!(answer = Find<M>())) Frame();
  state_.ScriptCtr.MenuState = before;
  requests_.clear();
  return *answer;
}

void Story::Save() {
  constexpr int capture = 900;
  frontEnd_.Ask<Game::CreateScreenCaptureResult>(Game::CreateScreenCapture{.TexNo = capture});
  Frame();
  frontEnd_.Write(Game::ScreenCapture{.TexNo = capture});
  Frame();
  auto answer = OpenPage<Game::SaveDataSelectRequest>("SaveDataSelectPage?mode=save");
  if (answer.Selected)
    frontEnd_.Write(
        Game::WriteSaveData{.SlotNumber = answer.SlotNumber, .Data = MakeRecord(), .CaptureTexNo = capture});
  Frame();
  frontEnd_.Ask<Game::UnloadTextureResult>(Game::UnloadTexture{.TexNo = capture});
}

void Story::Load() {
  auto answer = OpenPage<Game::SaveDataSelectRequest>("SaveDataSelectPage");
  if (answer.Selected) Restore(answer.Data);
}

/// The place in the story is kept as its scene and the lines since, so that a save survives changes elsewhere.
Game::SaveData Story::MakeRecord() const {
  size_t start = at_;
  while (start > 0 && script_.Lines[start].Command != "scene") --start;
  std::string data =
      fmt::format("scene {}\nline {}\nchapter {}\npart {}\nroom {}\nperson {}\nmusic {}\n", script_.Lines[start].Get(0),
                  at_ - start, chapter_, part_, stage_.GetRoom(), stage_.GetPerson(), music_);
  for (auto& [name, value] : values_) data += fmt::format("value {} {}\n", value, name);
  return {.Data = data, .Chapter = chapter_, .Part = part_, .GameTime = -1};  // no time of day
}

void Story::Restore(const std::string& data) {
  std::map<std::string, std::string> kept;
  std::map<std::string, int, std::less<>> values;
  std::istringstream lines(data);
  for (std::string key, text; lines >> key && lines.get() && std::getline(lines, text);) {
    if (key != "value") kept[key] = text;
    else values[text.substr(std::min(text.find(' '), text.size() - 1) + 1)] = std::atoi(text.c_str());
  }
  auto scene = script_.Scenes.find(kept["scene"]);
  if (scene == script_.Scenes.end()) {
    frontEnd_.Write(Game::FreeMessage{.Name = "Story", .Message = "this save belongs to another story"});
    return;
  }
  auto number = [&](const char* key) { return std::atoi(kept[key].c_str()); };
  values_ = std::move(values);
  chapter_ = number("chapter");
  part_ = number("part");
  state_.Title.ModeId = 0;
  calls_.clear();
  stage_.CloseWindow();
  stage_.SetRoom(kept["room"], 0.6f);
  stage_.SetPerson(kept["person"]);
  if (!kept["music"].empty()) Music({"", 0, "music", {kept["music"]}, {}, {}});
  while (stage_.IsFading()) Frame();
  throw Turn{std::min(scene->second + size_t(std::max(number("line"), 0)), script_.Lines.size() - 1)};
}

}  // namespace Kas::Standin
