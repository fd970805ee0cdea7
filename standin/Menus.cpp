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

/// The number of the answer that came with the last frame, or 0.
int Menus::FindSelected(size_t count) const {
  for (auto& request : frames_.GetRequests())
    if (auto message = request.As<Game::UpdateMessageRequest>())
      if (message->Selected > 0 && size_t(message->Selected) <= count) return message->Selected;
  return 0;
}

int Menus::Ask(const std::vector<RowList::Row>& rows, int at) {
  session_.Sounds.Play(Sounds::Window);
  return session_.HasScreens ? AskOnScreen(rows) : AskInPicture(rows, RowList::Kind::Answers, Way::None, at);
}

int Menus::AskOpened(const std::vector<RowList::Row>& rows) {
  session_.Sounds.Play(Sounds::Window);
  return session_.HasScreens ? AskOnScreen(rows, true) : AskInPicture(rows, RowList::Kind::Answers, Way::Back);
}

/// In the first title, the window beside it keeps its button for reading on by itself.
void Menus::NextOfQuestion() {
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
  if (!session_.IsKa1) return AskOnKa2Screen(int(rows.size()), canClose ? Way::Back : Way::None);
  for (mode = 1; mode <= 3; ++mode) frames_.Next();
  int answer;
  while (!(answer = FindSelected(rows.size())) && !(canClose && WantsOut(Way::Back))) NextOfQuestion();
  session_.Sounds.Play(Sounds::Choice);
  frames_.Stay(mode, 5, 0.35f);
  frames_.Stay(mode, 6, 0.2f);
  frames_.Stay(mode, 0);
  return answer - 1;
}

/// The second title's list counts other modes, and answers in a message of its own.
int Menus::AskOnKa2Screen(int count, Way out) {
  constexpr int opening = 1, hidingMenu = 2, offering = 4;
  auto& mode = state_.ScriptCtr.SelectMode;
  for (int next : {opening, hidingMenu, offering}) {
    if (next == hidingMenu && out == Way::Menu) continue;
    frames_.Stay(mode, next);
  }
  mode = 5;
  int answer = 0;
  while (answer <= 0 || answer > count) {
    frames_.Next();
    if (WantsOut(out)) {
      answer = 0;
      break;
    }
    if (auto message = frames_.Find<GameKa2::Ka2UpdateSelectRequest>()) answer = message->Select;
  }
  session_.Sounds.Play(Sounds::Choice);
  state_.ScriptCtr.SelectPos = answer - 1;
  mode = 6;
  frames_.Pass(0.8f);  // it goes by itself after half a second
  frames_.Stay(mode, 0);
  return answer - 1;
}

int Menus::AskInPicture(const std::vector<RowList::Row>& rows, RowList::Kind kind, Way out, int at) {
  int answer = ChooseRow(rows, kind, out, at);
  frames_.Next();
  return answer;
}

bool Menus::WantsOut(Way out) const {
  return out != Way::None && frames_.IsPressed(out == Way::Back ? CtrlMenuBack : CtrlShowHandbook);
}

namespace {

/// The way through a list: a row with each press, round its ends, and on to the last one while it's held. Whoever held
/// it before the list came meant something else.
class WayThroughRows {
 public:
  int Follow(const Frames& frames, int at, int count) {  // once for each frame; answers where it leads
    constexpr int delay = 30, pace = 6;                  // frames
    int pressed = frames.IsPressed(CtrlMenuDown) - frames.IsPressed(CtrlMenuUp);
    int held = frames.IsHeld(CtrlMenuDown) - frames.IsHeld(CtrlMenuUp);
    if (pressed != 0 || held != way_) {
      way_ = pressed;
      frames_ = 0;
      return (at + count + pressed) % count;
    }
    bool isDue = ++frames_ >= delay && frames_ % pace == 0;
    return isDue ? std::clamp(at + way_, 0, count - 1) : at;
  }

 private:
  int way_ = 0, frames_ = 0;  // that it has been held
};

}  // namespace

/// Begins at one of them. A detail is in the window as long as its row is chosen.
int Menus::ChooseRow(const std::vector<RowList::Row>& rows, RowList::Kind kind, Way out, int at) {
  constexpr const char* hints[] = {"hint-choose", "hint-menu", "hint-topic"};
  auto& stage = session_.Stage;
  bool hasDetails = std::any_of(rows.begin(), rows.end(), [](auto& row) { return !row.Detail.empty(); });
  int count = int(rows.size()), answer = -1;
  auto choose = [&](int row) {
    stage.Rows.Highlight(at = row);
    auto& chosen = rows[size_t(at)];
    bool isList = out == Way::Back;
    stage.Hints.Set(isList && chosen.IsToRead   ? "hint-back"
                    : isList && chosen.IsToHear ? "hint-listen"
                                                : hints[int(out)]);
    if (!hasDetails) return;
    stage.Window.Hide(false);
    stage.Window.ShowNext(false);
    stage.Window.Say("", chosen.Detail);
    stage.Window.WriteAll();
  };
  stage.Rows.Show(rows, kind);
  choose(std::clamp(at, 0, count - 1));
  frames_.Pass(0.2f);
  WayThroughRows way;
  while (answer < 0) {
    frames_.Next();
    if (WantsOut(out)) break;
    if (int next = way.Follow(frames_, at, count); next != at) {
      session_.Sounds.Play(Sounds::Highlight);
      choose(next);
    }
    if (frames_.IsPressed(CtrlMenuEnter)) answer = at;
    if (auto& tap = frames_.GetTap()) answer = stage.Rows.Find(*tap);
    if (answer < 0 || !rows[size_t(answer)].IsToRead) continue;
    if (answer != at) choose(answer);
    answer = -1;
  }
  session_.Sounds.Play(answer < 0 ? Sounds::Press : Sounds::Choice);
  if (answer < 0) frames_.EndSkip();  // the press that closes it skips nothing behind it
  stage.Rows.Close();
  stage.Hints.Set("");
  return answer;
}

void Menus::Browse(const std::function<Entries()>& list, int at, bool canClose) {
  session_.Stage.Window.WriteAll();  // it would go on behind the list, and once more after it
  auto speech = session_.Stage.Window.GetSpeech();
  for (bool isOver = false; !isOver;) {
    auto entries = list();
    if (entries.empty()) break;
    std::vector<RowList::Row> rows;
    for (auto& entry : entries) {
      rows.push_back(entry.Row);
      rows.back().IsToRead = !entry.Open;
    }
    int chosen = ChooseRow(rows, RowList::Kind::Answers, canClose ? Way::Back : Way::Menu, at);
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

/// The list has modes of its own, and the menu can still be opened beside it.
int Menus::AskTopic(const std::vector<RowList::Row>& rows) {
  if (!session_.HasScreens) {  // begins at the next new one
    auto next = std::find_if(rows.begin(), rows.end(), [](auto& row) { return !row.WasTaken; });
    session_.Sounds.Play(Sounds::Window);
    return AskInPicture(rows, RowList::Kind::Answers, Way::Menu, int(next - rows.begin()));
  }
  if (!session_.IsKa1) {
    SetAnswers(rows);
    session_.Sounds.Play(Sounds::Window);
    return AskOnKa2Screen(int(rows.size()), Way::Menu);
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
  while (!(answer = FindSelected(rows.size())) && !frames_.IsPressed(CtrlShowHandbook)) NextOfQuestion();
  if (answer > 0) session_.Sounds.Play(Sounds::Choice);
  frames_.Stay(script.ReActionMode, 2, answer > 0 ? 0.55f : 0.2f);
  script.ReActionMode = script.ReActionNowMax = 0;
  frames_.Next();
  return answer - 1;
}

/// The story has tables for its pages.
bool Menus::HasHandbook() const { return session_.Script.FindNamed("handbook", ""); }

void Menus::OpenHandbook(BookPage page) {
  constexpr Handbook::Page pages[] = {Handbook::Page::Top, Handbook::Page::Backlog, Handbook::Page::Map};
  constexpr Notebook::Page ka2Pages[] = {Notebook::Page::Top, Notebook::Page::BackLog, Notebook::Page::Map};
  if (!HasHandbook()) return;
  auto kept = session_.Stage.GetKept();  // what the room shows is there again afterwards
  if (!session_.HasScreens) OpenPlainBook(page);
  else if (session_.IsKa1) Handbook(*this).Open(pages[int(page)]);
  else Notebook(*this).Open(ka2Pages[int(page)]);
  session_.Stage.Keep(std::move(kept));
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
  int patience = GetReadingTime(text);
  auto& window = session_.Stage.Window;
  window.ShowNext(true);
  // Frames. A finger counts as it lifts, and may have come while the last letters did. Whoever presses because they are
  // there takes longer.
  constexpr int touch = 20;
  bool isCutShort = true;  // or there at once
  for (int waited = 0;;) {
    frames_.Next();
    if (IsTextHidden()) continue;
    if (frames_.IsPressed(CtrlMessAuto)) frames_.IsAuto = !frames_.IsAuto;
    if (WantsMenu()) OpenMenu();
    if (frames_.IsPressed(CtrlSelect)) OpenLog();

    bool wantsOn = frames_.IsPressed(CtrlMessNext) || (!session_.HasScreens && frames_.GetTap());
    bool skips = wasRead && frames_.IsSkipping() && !lowerButton_.IsShort();
    if (!window.IsWritten()) {
      isCutShort = wantsOn || skips;
      if (isCutShort) window.WriteAll();
      continue;
    }
    ++waited;
    wantsOn &= isCutShort || waited > touch || !frames_.IsScreenPressed();
    if (wantsOn || (skips && waited > 20) || (frames_.IsAuto && waited > patience)) break;
  }
  window.ShowNext(false);
}

/// The lower button skips while it's held. Only where it leads back to the lists of a controller, a short press counts.
bool Menus::WantsMenu() {
  lowerButton_.Follow(frames_);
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
  for (auto* name : {session_.Hand.IsSteering ? "reading" : "story", "story"})  // by keys or a pad, or by touch
    if (auto* reading = session_.Script.FindRow("help", name)) return {reading};
  return {};
}

std::string Menus::GetRules() const {
  std::string text;
  for (auto* row : GetRuleRows()) text += (text.empty() ? "" : "\n") + std::string(session_.In(row->Text));
  return text;
}

void Menus::ShowRules(bool isAsked) {
  auto text = GetRules();
  if (!session_.HasScreens) {
    for (auto& page : SpeechWindow::GetPages(text)) Tell(page);
    return;
  }
  auto read = [&] {
    auto isRead = [this] {
      constexpr Game::KaCtrl ends[] = {CtrlPause, CtrlMenuEnter, CtrlMenuBack, CtrlShowHandbook};
      return std::ranges::any_of(ends, [this](auto control) { return frames_.IsPressed(control); });
    };
    isAsked ? frames_.Pass(0.2f) : frames_.PassStrayTaps();
    do frames_.Next();
    while (!isRead());
  };
  if (!session_.IsKa1) {
    auto& mode = state_.Ka2Help.Mode;
    using Mode = std::decay_t<decltype(mode)>;
    session_.FrontEnd.Write(GameKa2::Ka2HelpInfo{.Message = text});
    frames_.Stay(mode, Mode::HelpFrameIn);
    mode = Mode::HelpMain;
    read();
    frames_.Stay(mode, Mode::HelpFrameOut, 0.3f);
    mode = {};
    return frames_.Next();
  }
  auto& guide = state_.Ka1HsSystemGuideFra;
  using Mode = decltype(guide.Mode);
  session_.FrontEnd.Write(Game::HelpInfo{.Message = text});
  guide.IsActive = true;
  guide.Mode = Mode::SgModeSystem;
  read();
  frames_.Stay(guide.Mode, Mode::SgModeClose, 0.3f);
  guide = {};
  frames_.Next();
}

void Menus::Tell(const std::string& text) {
  Browse([&] { return Entries{{MakeRow(session_.GetWord("back"), text), [] { return true; }}}; });
}

/// Latin sentences have one; of the others, only what asks in Japanese.
std::string_view Menus::GetSpaceBehind(std::string_view sentence) const {
  if (!sentence.empty() && uint8_t(sentence.back()) < 0x80) return " ";
  constexpr int japanese = 0;
  return session_.Language == japanese && sentence.ends_with("？") ? "　" : "";
}

bool Menus::WantsToPay(std::string_view what, std::string_view question, int price) {
  int coins = Belongings(session_).GetCoins();
  auto getText = [&](std::string_view word) {
    auto sentence = session_.GetWord(word, price);
    return fmt::format("{}\n{}{}{}", what, sentence, GetSpaceBehind(sentence), session_.GetWord("purse", coins));
  };
  if (coins >= price) return Confirm(getText(question));
  session_.Sounds.Play(Sounds::Refusal);
  Tell(getText("too-few"));
  return false;
}

bool Menus::Confirm(const std::string& text) {
  if (!session_.HasScreens) {
    bool isYes = false;
    auto getAnswers = [&] {
      auto answer = [&](const char* word, bool is) {
        return Entry{MakeRow(session_.GetWord(word), text), [&isYes, is] { return isYes = is, true; }};
      };
      return Entries{answer("yes", true), answer("no", false)};
    };
    Browse(getAnswers, 1);
    return isYes;
  }
  using Mode = enum Game::Ka1SystemDialog::Mode;
  auto& mode = state_.Ka1SystemDialog.Mode;
  session_.FrontEnd.Write(Game::SystemDialogInfo{.Message = text});
  frames_.Stay(mode, Mode::ModeSystemDialogFrameIn, 0.2f);
  mode = Mode::ModeSystemDialogMain;
  do frames_.Next();
  while (!frames_.IsPressed(CtrlMenuEnter) && !frames_.IsPressed(CtrlMenuBack));
  bool isYes = frames_.IsPressed(CtrlMenuEnter);
  frames_.Stay(mode, Mode::ModeSystemDialogFrameOut, 0.2f);
  mode = Mode::ModeSystemDialogInit;
  return isYes;
}

/// The player's directions and answers belong to it until it is closed.
void Menus::OpenOwnPage(const std::string& url) {
  session_.FrontEnd.Write(Game::BrowserGoto{.Url = url});
  frames_.Next();
}

void Menus::ShowOptions(float moving) {
  auto& mode = state_.Ka2PbOption.Mode;
  using Mode = std::decay_t<decltype(mode)>;
  frames_.Stay(mode, Mode::OptionLoading, moving);
  mode = Mode::OptionMain;
  do frames_.Next();
  while (!frames_.IsPressed(CtrlMenuBack));
  frames_.Stay(mode, Mode::OptionFrameOut, moving);
  frames_.Stay(mode, {});
}

std::vector<RowList::Row> Menus::GetRows(const std::vector<std::string_view>& words) const {
  std::vector<RowList::Row> rows;
  for (auto word : words) rows.push_back(MakeRow(session_.GetWord(word)));
  return rows;
}

void Menus::OpenMenu() {
  if (session_.IsInterlude) throw Interlude::Enough();
  enum { SaveRow, LoadRow, TitleRow };
  Saves saves(session_);
  saves.AutoSave();  // so that nobody loses their place
  if (HasHandbook()) return OpenHandbook(BookPage::Top);
  state_.IsMenuOpend = true;
  CoverScope cover(session_.Stage, !session_.HasScreens);
  int answer = AskOpened(GetRows({"save", "load", "title", "return"}));
  if (answer == SaveRow) saves.Save();
  if (answer == LoadRow) saves.Load();
  state_.IsMenuOpend = false;
  if (answer == TitleRow) session_.Restart();
}

// ---- the title

void Menus::ShowTitle() {
  state_.Ka2HsSequence.Mode = GameKa2::Ka2HsSequence::Mode::ESequence_Type_Title;
  while (!frames_.HasStarted()) frames_.Next();
  if (!session_.Title) session_.Title = FrontMenu::Create(*this);
  session_.Title->Run();
  session_.Stage.SetLogo("");
  frames_.Pass(0.45f);  // the menu goes by itself, and no save shows the logo
  LeaveTitle();
  frames_.Next();
}

void Menus::LeaveTitle() {
  session_.Stage.SetLogo("");
  session_.Log.clear();  // scenes that were seen again there
  frames_.Reset();
  state_.UpdateSequence.Mode = int(Sequence::NewGame);
}

}  // namespace Kas::Standin
