#include <fmt/format.h>

#include <charconv>
#include <sstream>
#include <utility>

#include "protocol/game/Adventure.h"
#include "protocol/game/Menus.h"
#include "protocol/game/ScriptFlags.h"
#include "protocol/game/System.h"
#include "protocol/game/Textures.h"
#include "protocol/game_ka2/Adventure.h"
#include "standin/Story.h"

namespace Kas::Standin {

using enum Game::KaCtrl;
using Sequence = Game::SequenceMenuInfo::SequenceMode;

// ---- speech

void Story::Speak(const Line& line) {
  std::string_view speaker;
  if (!line.Arguments.empty()) {
    auto found = people_.find(line.Arguments[0]);
    if (found == people_.end()) line.Refuse(fmt::format("who is '{}'?", line.Arguments[0]));
    auto& person = *found->second;
    speaker = In(person.Text);
    int first = int(person.GetNumber(1, 0)), last = int(person.GetNumber(2, 0));
    if (first > 0 && !IsHeld(CtrlMessSkip)) PlayVoice(first + spoken_++ % (std::max(last - first, 0) + 1));
  }
  if (!stage_.IsWindowShown()) PlaySound(Window);
  stage_.Say(speaker, In(line.Text));
}

void Story::Say(const Line& line) {
  constexpr int windowOff = 1 << Game::SCDATA_STATUS_WINDOW_OFF;
  auto& status = state_.ScriptData.Status;
  Speak(line);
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

static std::string GetMark(const Line& option) { return "taken " + option.Arguments[0]; }

Story::Offer Story::GetOffer(const Line& line) const {
  Offer offer;
  for (auto& option : line.Options) {
    auto condition = option.Get(1);
    if (option.Arguments.size() > 1 && condition != "if" && condition != "unless")
      option.Refuse("an option holds 'if' or 'unless'");
    if (option.Arguments.size() > 2 && Holds(option, 2) != (condition == "if")) continue;
    offer.Options.push_back(&option);
    offer.Rows.push_back({ToUtf16(In(option.Text)), values_.contains(GetMark(option))});
  }
  return offer;
}

void Story::Take(const Line& option) {
  values_[GetMark(option)] = 1;
  throw Turn{script_.Find(option.Arguments[0], option)};
}

void Story::Choose(const Line& line) {
  auto offer = GetOffer(line);
  if (!offer.Options.empty()) Take(*offer.Options[size_t(Ask(offer.Rows))]);
}

/// Offers things to talk about, beside what is being said, until each of them has had its turn.
void Story::Topics(const Line& line) {
  auto offer = GetOffer(line);
  auto talked = std::count_if(offer.Rows.begin(), offer.Rows.end(), [](auto& row) { return row.WasTaken; });
  if (size_t(talked) == offer.Rows.size()) return;
  if (talked == 0) {
    Say(line);
  } else {
    Speak(line);
    stage_.WriteAll();
  }
  int answer;
  while ((answer = AskTopic(offer.Rows)) < 0) OpenMenu();
  calls_.push_back(at_);
  Take(*offer.Options[size_t(answer)]);
}

/// The number of the answer that came with the last frame, or 0.
int Story::FindSelected(size_t count) const {
  for (auto& request : requests_)
    if (auto message = request.As<Game::UpdateMessageRequest>())
      if (message->Selected > 0 && size_t(message->Selected) <= count) return message->Selected;
  return 0;
}

int Story::Ask(const std::vector<Stage::Row>& rows) {
  PlaySound(Window);
  return hasScreens_ ? AskOnScreen(rows) : AskInPicture(rows);
}

/// The front end's list goes through modes: open, filled, waiting, taken, closing.
int Story::AskOnScreen(const std::vector<Stage::Row>& rows) {
  auto& mode = state_.ScriptCtr.SelectMode;
  auto& values = state_.ScriptCtr.Choice.Values;
  values.clear();
  for (auto& row : rows) values.push_back({.Name = {row.Text.begin(), row.Text.end()}, .Selected = row.WasTaken});
  if (!isKa1_) return AskOnKa2Screen(int(rows.size()));
  for (mode = 1; mode <= 3; ++mode) Frame();
  int answer;
  while (!(answer = FindSelected(rows.size()))) Frame();
  PlaySound(Choice);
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
  for (int next : {1, 2, 4}) {
    mode = next;
    Frame();
  }
  mode = 5;
  int answer = 0;
  while (answer <= 0 || answer > count) {
    Frame();
    if (auto message = Find<GameKa2::Ka2UpdateSelectRequest>()) answer = message->Select;
  }
  PlaySound(Choice);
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
    int step = IsPressed(CtrlMenuDown) - IsPressed(CtrlMenuUp);
    if (step != 0) PlaySound(Highlight);
    at = (at + count + step) % count;
    if (IsPressed(CtrlMenuEnter)) answer = at;
    if (tap_) answer = stage_.FindRow(tap_->X, tap_->Y);
  }
  PlaySound(Choice);
  stage_.ShowRows({});
  Frame();
  return answer;
}

/// The list has modes of its own, and the menu can still be opened beside it.
int Story::AskTopic(const std::vector<Stage::Row>& rows) {
  if (!hasScreens_ || !isKa1_) return Ask(rows);
  auto& script = state_.ScriptData;
  script.ReactionTalkValues.clear();
  script.ReActionSelected.clear();
  for (auto& row : rows) {
    script.ReactionTalkValues.push_back({.Name = {row.Text.begin(), row.Text.end()}});
    script.ReActionSelected.push_back(row.WasTaken);
  }
  script.ReActionNowMax = int(rows.size());
  script.ReActionMode = 1;
  int answer;
  while (!(answer = FindSelected(rows.size())) && !IsPressed(CtrlShowHandbook)) Frame();
  if (answer > 0) PlaySound(Choice);
  script.ReActionMode = 2;
  Frames(answer > 0 ? 0.55f : 0.2f);
  script.ReActionMode = script.ReActionNowMax = 0;
  Frame();
  return answer - 1;
}

void Story::OpenMenu() {
  enum { SaveRow, LoadRow, TitleRow };
  std::vector<Stage::Row> rows;
  for (auto* word : {"save", "load", "title", "return"}) rows.push_back({ToUtf16(GetWord(word))});
  AutoSave({});                // so that nobody loses their place
  state_.PbState.Current = 0;  // the handbook's first page
  int answer = Ask(rows);
  state_.PbState.Current = noPage;
  if (answer == SaveRow) Save();
  if (answer == LoadRow) Load();
  if (answer == TitleRow) End({});
}

// ---- the title

void Story::Title(const Line& line) {
  stage_.SetRoom(line.Arguments[0], 0.6f);
  constexpr const char* folders[] = {"jp/", "ch/", "us/"};
  if (line.Arguments.size() > 1) stage_.SetLogo(folders[language_] + line.Arguments[1]);
  state_.Ka2HsSequence.Mode = GameKa2::Ka2HsSequence::Mode::ESequence_Type_Title;
  while (!isStarted_) Frame();  // the front end says when its own start is over
  for (bool isOpen = false;; isOpen = true) {
    constexpr int goOn = 1;
    int button = goOn;
    if (hasScreens_ && isKa1_) button = ShowTitleMenu(isOpen);
    else button += Ask({{ToUtf16(GetWord("continue"))}, {ToUtf16(GetWord("new"))}});
    if (button != goOn) break;
    Load();
  }
  Frames(0.3f);  // the menu goes by itself
  LeaveTitle();
  Frame();
}

void Story::LeaveTitle() {
  stage_.SetLogo("");
  state_.Title.ModeId = 0;
  state_.UpdateSequence.Mode = int(Sequence::NewGame);
  state_.Ka2HsSequence.Mode = GameKa2::Ka2HsSequence::Mode::ESequence_Type_MainScript;
}

/// The front end's title opens, waits for a tap, and shows its menu. The result is the button's number.
int Story::ShowTitleMenu(bool isOpen) {
  auto& mode = state_.Title.ModeId;
  auto wait = [&](int nextMode, int frames, auto isOver) {
    mode = state_.UpdateSequence.Mode = nextMode;  // both count from the title's opening on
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
    PlaySound(Choice);
    wait(3, 10, [](auto&) { return false; });
  }
  int button = wait(4, -1, [](auto& view) { return view.ClickedButton > 0; });
  PlaySound(Press);
  return button;
}

// ---- saves

void Story::Chapter(const Line& line) {
  chapter_ = int(line.GetNumber(0, 0));
  part_ = int(line.GetNumber(1, 0));
}

/// The line that begins a part; the story's first one where there is no such part.
size_t Story::FindPart(int chapter, int part) const {
  auto& lines = script_.Lines;
  auto found = std::find_if(lines.begin(), lines.end(), [&](auto& line) {
    return line.Command == "chapter" && line.GetNumber(0, 0) == float(chapter) && line.GetNumber(1, 0) == float(part);
  });
  return found == lines.end() ? 0 : size_t(found - lines.begin());
}

void Story::AutoSave(const Line&) { frontEnd_.Write(Game::WriteAutoSaveData{.Data = MakeRecord()}); }

template <class M>
M Story::OpenPage(const std::string& url) {
  struct Menu {
    int32_t& State;
    explicit Menu(int32_t& state) : State(state) { State = 1; }
    ~Menu() { State = 0; }  // also when the story goes on elsewhere
  };
  Menu menu(isKa1_ ? state_.ScriptCtr.MenuState : state_.ScriptCtr.Ka2MenuState);
  frontEnd_.Write(Game::BrowserGoto{.Url = url});
  std::shared_ptr<M> answer;
  while (!(answer = Find<M>())) Frame();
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

/// Places are kept as their scene and the lines since, so that a save survives changes elsewhere.
Game::SaveData Story::MakeRecord() const {
  auto getPlace = [this](size_t line) {
    size_t start = std::min(line, script_.Lines.size() - 1);
    while (start > 0 && script_.Lines[start].Command != "scene") --start;
    return std::pair(script_.Lines[start].Get(0), line - start);
  };
  auto [scene, line] = getPlace(at_);
  std::string data = fmt::format("scene {}\nline {}\nchapter {}\npart {}\nroom {}\nperson {}\nmusic {}\n", scene, line,
                                 chapter_, part_, stage_.GetRoom(), stage_.GetPerson(), music_);
  for (auto& [name, value] : values_) data += fmt::format("value {} {}\n", value, name);
  for (size_t call : calls_) {
    auto [caller, after] = getPlace(call);
    data += fmt::format("call {} {}\n", after, caller);
  }
  return {.Data = data, .Chapter = chapter_, .Part = part_, .GameTime = -1};  // no time of day
}

void Story::Restore(const std::string& data) {
  std::map<std::string, std::string> kept;
  std::map<std::string, int, std::less<>> values;
  std::vector<size_t> calls;
  bool isOurs = true;
  auto find = [&](const std::string& scene, const std::string& line) {
    auto found = script_.Scenes.find(scene);
    isOurs &= found != script_.Scenes.end();
    return isOurs ? found->second + size_t(std::max(std::atoi(line.c_str()), 0)) : 0;
  };
  std::istringstream lines(data);
  for (std::string key, text; lines >> key && lines.get() && std::getline(lines, text);) {
    auto name = text.substr(std::min(text.find(' '), text.size() - 1) + 1);  // behind a number
    if (key == "value") values[name] = std::atoi(text.c_str());
    else if (key == "call") calls.push_back(find(name, text));
    else kept[key] = text;
  }
  size_t at = find(kept["scene"], kept["line"]);
  if (!isOurs) {
    frontEnd_.Write(Game::FreeMessage{.Name = "Story", .Message = "this save belongs to another story"});
    return;
  }
  auto number = [&](const char* key) { return std::atoi(kept[key].c_str()); };
  values_ = std::move(values);
  chapter_ = number("chapter");
  part_ = number("part");
  state_.Title.ModeId = 0;
  state_.UpdateSequence.Mode = int(Sequence::LoadGame);
  calls_ = std::move(calls);
  stage_.CloseWindow();
  stage_.SetRoom(kept["room"], 0.6f);
  stage_.SetPerson(kept["person"]);
  if (!kept["music"].empty()) Music({"", 0, "music", {kept["music"]}, {}, {}});
  while (stage_.IsFading()) Frame();
  throw Turn{std::min(at, script_.Lines.size() - 1)};
}

}  // namespace Kas::Standin
