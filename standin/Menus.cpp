#include "standin/Menus.h"

#include <fmt/format.h>

#include <algorithm>

#include "protocol/game/Adventure.h"
#include "protocol/game/Menus.h"
#include "protocol/game/ScriptFlags.h"
#include "protocol/game_ka2/Adventure.h"
#include "standin/Handbook.h"
#include "standin/Notebook.h"
#include "standin/Saves.h"
#include "standin/menus/FrontMenu.h"
#include "standin/menus/PlainBook.h"

namespace Kas::Standin {

using enum Game::KaCtrl;
using Sequence = Game::SequenceMenuInfo::SequenceMode;

Menus::Menus(Session& session) : session_(session), frames_(session.Frames), state_(session.Frames.State) {}

// ---- answers

/// Returns the number of the answer that came with the last frame, from 1, or 0 if there was none.
int Menus::FindSelected(size_t count) const {
  for (auto& request : frames_.GetRequests())
    if (auto message = request.As<Game::UpdateMessageRequest>())
      if (message->Selected > 0 && size_t(message->Selected) <= count) return message->Selected;
  return 0;
}

int Menus::Ask(const std::vector<RowList::Row>& rows, int at) {
  session_.Sounds.Play(Sounds::Window);
  return session_.HasScreens ? AskOnScreen(rows) : AskInDrawnList(rows, RowList::Kind::Answers, Exit::None, at);
}

int Menus::AskClosable(const std::vector<RowList::Row>& rows) {
  session_.Sounds.Play(Sounds::Window);
  return session_.HasScreens ? AskOnScreen(rows, true) : AskInDrawnList(rows, RowList::Kind::Answers, Exit::Back);
}

/// Runs a frame while a question waits. In title 1, the window's button for auto mode works then, too.
void Menus::RunQuestionFrame() {
  frames_.Next();
  if (session_.Stage.Window.IsOpen() && frames_.IsPressed(CtrlMessAuto)) frames_.IsAuto = !frames_.IsAuto;
}

void Menus::SetAnswers(const std::vector<RowList::Row>& rows) {
  auto& values = state_.ScriptCtr.Choice.Values;
  values.clear();
  for (auto& row : rows) values.push_back({.Name = {row.Text.begin(), row.Text.end()}, .Selected = row.WasTaken});
}

/// The front end's list goes through modes: open, filled, waiting, taken, closing.
int Menus::AskOnScreen(const std::vector<RowList::Row>& rows, bool canClose) {
  auto& mode = state_.ScriptCtr.SelectMode;
  SetAnswers(rows);
  if (!session_.IsKa1) return AskOnKa2Screen(int(rows.size()), canClose ? Exit::Back : Exit::None);
  for (mode = 1; mode <= 3; ++mode) frames_.Next();
  int answer;
  while (!(answer = FindSelected(rows.size())) && !(canClose && WantsExit(Exit::Back))) RunQuestionFrame();
  session_.Sounds.Play(Sounds::Choice);
  frames_.SetModeAndWait(mode, 5, 0.35f);
  frames_.SetModeAndWait(mode, 6, 0.2f);
  frames_.SetModeAndWait(mode, 0);
  return answer - 1;
}

/// Title 2's list numbers its modes differently, and answers in a message of its own.
int Menus::AskOnKa2Screen(int count, Exit exit) {
  constexpr int opening = 1, hidingMenu = 2, offering = 4;
  auto& mode = state_.ScriptCtr.SelectMode;
  for (int next : {opening, hidingMenu, offering}) {
    if (next == hidingMenu && exit == Exit::Menu) continue;
    frames_.SetModeAndWait(mode, next);
  }
  mode = 5;
  int answer = 0;
  while (answer <= 0 || answer > count) {
    frames_.Next();
    if (WantsExit(exit)) {
      answer = 0;
      break;
    }
    if (auto message = frames_.Find<GameKa2::Ka2UpdateSelectRequest>()) answer = message->Select;
  }
  session_.Sounds.Play(Sounds::Choice);
  state_.ScriptCtr.SelectPos = answer - 1;
  mode = 6;
  frames_.Wait(0.8f);  // the list closes by itself after half a second
  frames_.SetModeAndWait(mode, 0);
  return answer - 1;
}

int Menus::AskInDrawnList(const std::vector<RowList::Row>& rows, RowList::Kind kind, Exit exit, int at) {
  int answer = ChooseRow(rows, kind, exit, at);
  frames_.Next();
  return answer;
}

bool Menus::WantsExit(Exit exit) const {
  return exit != Exit::None && frames_.IsPressed(exit == Exit::Back ? CtrlMenuBack : CtrlShowHandbook);
}

namespace {

/// Moves through a list. Each press moves by one row, and wraps around at both ends; while a direction is held, it
/// continues, but stops at the end. A direction that was already held when the list opened doesn't count.
class RowStepper {
 public:
  int Update(const Frames& frames, int at, int count) {  // once for each frame; returns the new row
    constexpr int delay = 30, interval = 6;              // frames
    int pressed = frames.IsPressed(CtrlMenuDown) - frames.IsPressed(CtrlMenuUp);
    int held = frames.IsHeld(CtrlMenuDown) - frames.IsHeld(CtrlMenuUp);
    if (pressed != 0 || held != direction_) {
      direction_ = pressed;
      frames_ = 0;
      return (at + count + pressed) % count;
    }
    bool isDue = ++frames_ >= delay && frames_ % interval == 0;
    return isDue ? std::clamp(at + direction_, 0, count - 1) : at;
  }

 private:
  int direction_ = 0, frames_ = 0;  // the direction, and how long it has been held
};

}  // namespace

/// Lets the player choose a row, beginning at row `at`. Meanwhile, the window shows the selected row's detail.
int Menus::ChooseRow(const std::vector<RowList::Row>& rows, RowList::Kind kind, Exit exit, int at) {
  constexpr const char* hints[] = {"hint-choose", "hint-menu", "hint-topic"};
  auto& stage = session_.Stage;
  bool hasDetails = std::any_of(rows.begin(), rows.end(), [](auto& row) { return !row.Detail.empty(); });
  int count = int(rows.size()), answer = -1;
  auto select = [&](int row) {
    stage.Rows.Highlight(at = row);
    auto& selected = rows[size_t(at)];
    bool isList = exit == Exit::Back;
    stage.Hints.SetPicture(isList && selected.IsTextOnly ? "hint-back"
                           : isList && selected.HasVoice ? "hint-listen"
                                                         : hints[int(exit)]);
    if (!hasDetails) return;
    stage.Window.Hide(false);
    stage.Window.ShowNextMark(false);
    stage.Window.Say("", selected.Detail);
    stage.Window.WriteAll();
  };
  stage.Rows.Show(rows, kind);
  select(std::clamp(at, 0, count - 1));
  frames_.Wait(0.2f);
  RowStepper stepper;
  while (answer < 0) {
    frames_.Next();
    if (WantsExit(exit)) break;
    if (int next = stepper.Update(frames_, at, count); next != at) {
      session_.Sounds.Play(Sounds::Highlight);
      select(next);
    }
    if (frames_.IsPressed(CtrlMenuEnter)) answer = at;
    if (auto& tap = frames_.GetTap()) answer = stage.Rows.Find(*tap);
    if (answer < 0 || !rows[size_t(answer)].IsTextOnly) continue;
    if (answer != at) select(answer);
    answer = -1;
  }
  session_.Sounds.Play(answer < 0 ? Sounds::Press : Sounds::Choice);
  if (answer < 0) frames_.EndSkip();  // the press that closes the list must not skip text
  stage.Rows.Close();
  stage.Hints.SetPicture("");
  return answer;
}

void Menus::Browse(const std::function<Entries()>& list, int at, bool canClose) {
  session_.Stage.Window.WriteAll();  // otherwise, writing would continue behind the list, and again after it
  auto speech = session_.Stage.Window.GetSpeech();
  for (bool isOver = false; !isOver;) {
    auto entries = list();
    if (entries.empty()) break;
    std::vector<RowList::Row> rows;
    for (auto& entry : entries) {
      rows.push_back(entry.Row);
      rows.back().IsTextOnly = !entry.Open;
    }
    int chosen = ChooseRow(rows, RowList::Kind::Answers, canClose ? Exit::Back : Exit::Menu, at);
    if (chosen < 0 && canClose) break;
    if (chosen < 0) {
      OpenMenu();
      continue;
    }
    at = chosen;
    isOver = entries[size_t(at)].Open();
  }
  session_.Stage.Window.SetSpeech(speech);
  frames_.Next();
}

/// The list of topics has its own modes, and the player can open the menu meanwhile.
int Menus::AskTopic(const std::vector<RowList::Row>& rows) {
  if (!session_.HasScreens) {  // begins at the first topic that is new
    auto next = std::find_if(rows.begin(), rows.end(), [](auto& row) { return !row.WasTaken; });
    session_.Sounds.Play(Sounds::Window);
    return AskInDrawnList(rows, RowList::Kind::Answers, Exit::Menu, int(next - rows.begin()));
  }
  if (!session_.IsKa1) {
    SetAnswers(rows);
    session_.Sounds.Play(Sounds::Window);
    return AskOnKa2Screen(int(rows.size()), Exit::Menu);
  }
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
  while (!(answer = FindSelected(rows.size())) && !frames_.IsPressed(CtrlShowHandbook)) RunQuestionFrame();
  if (answer > 0) session_.Sounds.Play(Sounds::Choice);
  frames_.SetModeAndWait(script.ReActionMode, 2, answer > 0 ? 0.55f : 0.2f);
  script.ReActionMode = script.ReActionNowMax = 0;
  frames_.Next();
  return answer - 1;
}

bool Menus::HasHandbook() const { return session_.Script.FindNamed("handbook", ""); }

void Menus::OpenHandbook(BookPage page) {
  constexpr Handbook::Page pages[] = {Handbook::Page::Top, Handbook::Page::Backlog, Handbook::Page::Map};
  constexpr Notebook::Page ka2Pages[] = {Notebook::Page::Top, Notebook::Page::BackLog, Notebook::Page::Map};
  if (!HasHandbook()) return;
  auto keptLayer = session_.Stage.GetKeptLayer();  // the book's pages replace this layer, so it is restored afterwards
  if (!session_.HasScreens) OpenPlainBook(page);
  else if (session_.IsKa1) Handbook(*this).Open(pages[int(page)]);
  else Notebook(*this).Open(ka2Pages[int(page)]);
  session_.Stage.KeepLayer(std::move(keptLayer));
}
void Menus::OpenPlainBook(BookPage page) {
  PlainBook book(*this);
  if (page == BookPage::Top) book.Open();
  if (page == BookPage::Log) book.OpenLog();
  if (page == BookPage::Map) book.OpenMap();
}
void Menus::OpenMachinesMenu() {
  if (session_.HasScreens && HasHandbook()) OpenHandbook(BookPage::Top);
  else OpenMenu();
}
void Menus::OpenLog() { OpenHandbook(BookPage::Log); }
void Menus::OpenMap() { OpenHandbook(BookPage::Map); }

void Menus::WaitForReader(std::string_view text, bool wasRead) {
  int readingTime = GetReadingTime(text);
  auto& window = session_.Stage.Window;
  window.ShowNextMark(true);
  // A tap counts when the finger lifts, so it may have begun while the text was still being written. Only a tap that
  // comes later than this is meant for the finished text.
  constexpr int touchFrames = 20;
  bool isCutShort = true;  // the player has completed the text, or it was complete at once
  for (int waited = 0;;) {
    frames_.Next();
    if (IsTextHidden()) continue;
    if (frames_.IsPressed(CtrlMessAuto)) frames_.IsAuto = !frames_.IsAuto;
    if (WantsMenu()) OpenMenu();
    if (frames_.IsPressed(CtrlSelect)) OpenLog();

    bool wantsNext = frames_.IsPressed(CtrlMessNext) || (!session_.HasScreens && frames_.GetTap());
    bool skips = wasRead && frames_.IsSkipping() && !lowerButton_.IsShort();
    if (!window.IsWritten()) {
      isCutShort = wantsNext || skips;
      if (isCutShort) window.WriteAll();
      continue;
    }
    ++waited;
    wantsNext &= isCutShort || waited > touchFrames || !frames_.IsScreenPressed();
    if (wantsNext || (skips && waited > 20) || (frames_.IsAuto && waited > readingTime)) break;
  }
  window.ShowNextMark(false);
}

/// While the lower button is held, it skips text. A short press only counts in an interlude without the front end's
/// screens, where it leads back to the list.
bool Menus::WantsMenu() {
  lowerButton_.Update(frames_);
  bool leadsBack = session_.IsInterlude && !session_.HasScreens;
  return frames_.IsPressed(CtrlShowHandbook) || (leadsBack && lowerButton_.WasShort());
}

bool Menus::IsTextHidden() {
  constexpr int windowOff = 1 << Game::SCDATA_STATUS_WINDOW_OFF;
  auto& status = state_.ScriptData.Status;
  bool wasHidden = status & windowOff;
  bool wantsText = wasHidden && (frames_.IsPressed(CtrlMessNext) || frames_.IsPressed(CtrlMenuBack));
  if (wantsText || frames_.IsPressed(CtrlHideWindow)) status ^= windowOff;
  session_.Stage.Window.Hide(status & windowOff);
  return wasHidden || status & windowOff;
}

std::vector<const Line*> Menus::GetRuleRows() const {
  if (!session_.Rules.empty()) return session_.Rules;
  for (auto* name : {session_.Pointer.UsesKeys ? "reading" : "story", "story"})  // for keys or a pad, or for touch
    if (auto* reading = session_.Script.FindRow("help", name)) return {reading};
  return {};
}

std::string Menus::GetRules() const {
  std::string text;
  for (auto* row : GetRuleRows()) text += (text.empty() ? "" : "\n") + std::string(session_.Localize(row->Text));
  return text;
}

void Menus::ShowRules(bool isAsked) {
  auto text = GetRules();
  if (!session_.HasScreens) {
    for (auto& page : SpeechWindow::GetPages(text)) ShowText(page);
    return;
  }
  auto waitUntilRead = [&] {
    auto isClosed = [this] {
      constexpr Game::KaCtrl closingControls[] = {CtrlPause, CtrlMenuEnter, CtrlMenuBack, CtrlShowHandbook};
      return std::ranges::any_of(closingControls, [this](auto control) { return frames_.IsPressed(control); });
    };
    isAsked ? frames_.Wait(0.2f) : frames_.IgnoreStrayTaps();
    do frames_.Next();
    while (!isClosed());
  };
  if (!session_.IsKa1) {
    auto& mode = state_.Ka2Help.Mode;
    using Mode = std::decay_t<decltype(mode)>;
    session_.FrontEnd.Write(GameKa2::Ka2HelpInfo{.Message = text});
    frames_.SetModeAndWait(mode, Mode::HelpFrameIn);
    mode = Mode::HelpMain;
    waitUntilRead();
    frames_.SetModeAndWait(mode, Mode::HelpFrameOut, 0.3f);
    mode = {};
    return frames_.Next();
  }
  auto& guide = state_.Ka1HsSystemGuideFra;
  using Mode = decltype(guide.Mode);
  session_.FrontEnd.Write(Game::HelpInfo{.Message = text});
  guide.IsActive = true;
  guide.Mode = Mode::SgModeSystem;
  waitUntilRead();
  frames_.SetModeAndWait(guide.Mode, Mode::SgModeClose, 0.3f);
  guide = {};
  frames_.Next();
}

void Menus::ShowText(const std::string& text) {
  Browse([&] { return Entries{{MakeRow(session_.GetWord("back"), text), [] { return true; }}}; });
}

/// Returns what separates a sentence from the next one: a space in Latin script, in Japanese only after a question
/// mark, in Chinese never.
std::string_view Menus::GetSpaceAfter(std::string_view sentence) const {
  if (!sentence.empty() && uint8_t(sentence.back()) < 0x80) return " ";
  constexpr int japanese = 0;
  return session_.Language == japanese && sentence.ends_with("？") ? "　" : "";
}

bool Menus::ConfirmPurchase(std::string_view name, std::string_view question, int price) {
  int coins = Belongings(session_).GetCoins();
  auto getText = [&](std::string_view word) {
    auto sentence = session_.GetWord(word, price);
    return fmt::format("{}\n{}{}{}", name, sentence, GetSpaceAfter(sentence), session_.GetWord("purse", coins));
  };
  if (coins >= price) return Confirm(getText(question));
  session_.Sounds.Play(Sounds::Refusal);
  ShowText(getText("too-few"));
  return false;
}

bool Menus::Confirm(const std::string& text) {
  if (!session_.HasScreens) {
    bool isYes = false;
    auto getAnswers = [&] {
      auto makeAnswer = [&](const char* word, bool isAccepting) {
        return Entry{MakeRow(session_.GetWord(word), text),
                     [&isYes, isAccepting] { return isYes = isAccepting, true; }};
      };
      return Entries{makeAnswer("yes", true), makeAnswer("no", false)};
    };
    Browse(getAnswers, 1);
    return isYes;
  }
  using Mode = enum Game::Ka1SystemDialog::Mode;
  auto& mode = state_.Ka1SystemDialog.Mode;
  session_.FrontEnd.Write(Game::SystemDialogInfo{.Message = text});
  frames_.SetModeAndWait(mode, Mode::ModeSystemDialogFrameIn, 0.2f);
  mode = Mode::ModeSystemDialogMain;
  do frames_.Next();
  while (!frames_.IsPressed(CtrlMenuEnter) && !frames_.IsPressed(CtrlMenuBack));
  bool isYes = frames_.IsPressed(CtrlMenuEnter);
  frames_.SetModeAndWait(mode, Mode::ModeSystemDialogFrameOut, 0.2f);
  mode = Mode::ModeSystemDialogInit;
  return isYes;
}

/// The front end's page takes the player's input until it is closed.
void Menus::OpenOwnPage(const std::string& url) {
  session_.FrontEnd.Write(Game::BrowserGoto{.Url = url});
  frames_.Next();
}

void Menus::ShowOptions(float transitionSeconds) {
  auto& mode = state_.Ka2PbOption.Mode;
  using Mode = std::decay_t<decltype(mode)>;
  frames_.SetModeAndWait(mode, Mode::OptionLoading, transitionSeconds);
  mode = Mode::OptionMain;
  do frames_.Next();
  while (!frames_.IsPressed(CtrlMenuBack));
  frames_.SetModeAndWait(mode, Mode::OptionFrameOut, transitionSeconds);
  frames_.SetModeAndWait(mode, {});
}

std::vector<RowList::Row> Menus::GetRows(const std::vector<std::string_view>& words) const {
  std::vector<RowList::Row> rows;
  for (auto word : words) rows.push_back(MakeRow(session_.GetWord(word)));
  return rows;
}

void Menus::OpenMenu() {
  if (session_.IsInterlude) throw Interlude::Cancelled();
  enum { SaveRow, LoadRow, TitleRow };
  Saves saves(session_);
  saves.AutoSave();  // so that nobody loses their place
  if (HasHandbook()) return OpenHandbook(BookPage::Top);
  state_.IsMenuOpend = true;
  CoverScope cover(session_.Stage, !session_.HasScreens);
  int answer = AskClosable(GetRows({"save", "load", "title", "return"}));
  if (answer == SaveRow) saves.Save();
  if (answer == LoadRow) saves.Load();
  state_.IsMenuOpend = false;
  if (answer == TitleRow) session_.Restart();
}

// ---- the title

void Menus::ShowTitle() {
  state_.Ka2HsSequence.Mode = GameKa2::Ka2HsSequence::Mode::ESequence_Type_Title;
  while (!frames_.HasStarted()) frames_.Next();
  if (!session_.TitleMenu) session_.TitleMenu = FrontMenu::Create(*this);
  session_.TitleMenu->Run();
  session_.Stage.SetLogo("");
  frames_.Wait(0.45f);  // until the menu has closed and the logo is gone, which no save should show
  LeaveTitle();
  frames_.Next();
}

void Menus::LeaveTitle() {
  session_.Stage.SetLogo("");
  session_.Log.clear();  // of scenes that were replayed at the title
  frames_.Reset();
  state_.UpdateSequence.Mode = int(Sequence::NewGame);
}

}  // namespace Kas::Standin
