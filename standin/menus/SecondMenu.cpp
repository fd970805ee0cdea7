#include "standin/menus/SecondMenu.h"

#include "standin/Saves.h"
#include "standin/menus/LostProperty.h"

namespace Kas::Standin {

using enum Game::KaCtrl;
using Part = enum GameKa2::Ka2HsSequence::Mode;
using MenuMode = enum GameKa2::Ka2HsMainMenu::Mode;
using enum MenuMode;

static constexpr float moving = 0.4f;  // seconds in which a page comes, or goes

// ---- the title

FrontMenu::Choice SecondMenu::AskAtTitle() {
  constexpr Choice buttons[] = {Choice::New, Choice::Continue, Choice::Memories, Choice::Settings, Choice::Languages};
  using TitleMode = enum GameKa2::Ka2HsTitle::Mode;
  using enum TitleMode;
  auto& mode = state_.Ka2HsTitle.Mode;
  auto go = [&](auto next, float seconds) { frames_.Stay(mode, next, seconds); };
  state_.Ka2HsSequence.Mode = Part::ESequence_Type_Title;
  if (!std::exchange(isTitleOpen_, true)) {
    go(ETitleStateFrameInInit, 0.1f);
    go(ETitleStateFramein, moving);
    mode = ETitleStateWait;
    do frames_.Next();
    while (!frames_.IsPressed(CtrlMenuEnter));
    session_.Sounds.Play(Sounds::Choice);
    go(ETitleStateWaitAnimationOutWait, 0.2f);
  }
  go(ETitleStateSelectAnimationInWait, 0.1f);
  mode = ETitleStateSelect;
  int button = 0;
  while (button <= 0 || size_t(button) > std::size(buttons)) {
    frames_.Next();
    button = frames_.FindChoice(&GameKa2::Ka2UpdateTitleRequest::Select);
  }
  session_.Sounds.Play(Sounds::Press);
  go(ETitleStateSelectAnimationOutWait, 0.2f);
  mode = ETitleStateInit;
  return buttons[button - 1];
}

// ---- the menu behind it

static std::vector<int32_t> ToCodes(std::string_view text) {
  auto codes = ToUtf16(text);
  return {codes.begin(), codes.end()};
}

void SecondMenu::Enter() {
  session_.Stage.SetRoom("menu", 0.2f);
  session_.Stage.SetLogo("");
  state_.Ka2HsSequence.Mode = Part::ESequence_Type_MainScript;
  auto& menu = state_.Ka2HsMainMenu;
  menu.FlLabelMenu = menu.FlLabelImage = ToCodes("fl_in");
  for (auto next : {EMainMenuStateFrameInInit, EMainMenuStateFrameIn}) {
    frames_.Stay(menu.Mode, next, 0.1f);
  }
}

void SecondMenu::Leave() {
  auto& menu = state_.Ka2HsMainMenu;
  menu.FlLabelMenu = menu.FlLabelImage = ToCodes("fl_out");
  frames_.Stay(menu.Mode, EMainMenuStateFrameOut, moving);
  frames_.Stay(menu.Mode, EMainMenuStateInit);
}

int SecondMenu::Choose(Mode page, int32_t Request::*selection, int& cursor,
                       const std::function<void(int cursor)>& show) {
  state_.Ka2HsMainMenu.Mode = page;
  for (;;) {
    frames_.Next();
    if (frames_.IsPressed(CtrlMenuBack)) {
      session_.Sounds.Play(Sounds::Press);
      return Back;
    }
    if (frames_.IsPressed(CtrlMenuEnter)) return cursor;
    int selected = frames_.FindChoice(selection);
    if (selected <= 0) continue;
    bool isNew = std::exchange(cursor, selected - 1) != cursor;
    if (isNew && !frames_.FindChoice(&Request::NoSelectSe)) session_.Sounds.Play(Sounds::Highlight);
    show(cursor);
  }
}

/// Bits, as the front end counts them. What shows everybody, or tells what an ending has told, opens after one.
int SecondMenu::GetOpenEntries() const {
  enum { Pomeli, Season, Novel, Evenings, Films, Sketches, Music, Drum = 8, Machine, People, Friendships, Finest };
  int open = 1 << Evenings | 1 << Films | 1 << Sketches | 1 << Music | 1 << People | 1 << Finest;
  if (HasPage("pomeli")) open |= 1 << Pomeli;
  if (HasPage("drum")) open |= 1 << Drum;
  if (HasPage("machine")) open |= 1 << Machine;
  if (!belongings_.HasSeenEnding()) return open;
  open |= 1 << Friendships;
  if (HasPage("season")) open |= 1 << Season;
  if (HasPage("novel")) open |= 1 << Novel;
  return open;
}

FrontMenu::Choice SecondMenu::ShowMain() {
  enum { Story, Chapters, Pomeli, Season, Novel, Special, Settings };
  constexpr std::string_view pages[] = {"pomeli", "season", "novel"};
  auto& menu = state_.Ka2HsMainMenu;
  auto& open = state_.Ka2SystemData.Game.ModeOpenflg;
  open = GetOpenEntries();
  state_.Ka2Progress.OldMode = {};  // so that the menu opens at its first page
  int chosen = Story;
  for (Enter();;) {
    menu.MainMenuState = decltype(menu.MainMenuState)(chosen);
    frames_.Stay(menu.Mode, EMainMenuStateMainSelectInWait);
    int entry = Choose(EMainMenuStateMainSelect, &Request::SelectMainMenu, chosen,
                       [&](int cursor) { menu.MainMenuState = decltype(menu.MainMenuState)(cursor); });
    bool isPage = entry >= Pomeli && entry <= Novel;
    if ((isPage && !(open >> (entry - Pomeli) & 1)) || (entry == Chapters && belongings_.FindChapter(0).empty())) {
      session_.Sounds.Play(Sounds::Refusal);
      continue;
    }
    if (entry != Back) session_.Sounds.Play(Sounds::Choice);
    if (entry == Chapters) ShowChapters();
    if (entry == Special) ShowLostProperty();
    if (entry == Settings) {
      menu.Mode = EMainMenuStateOption;  // or keys would reach the buttons that lie below
      ShowOptions();
    }
    auto& place = belongings_.GetPlaceInEvening();
    bool begins = entry == Story && place.empty() && !belongings_.HasSaves();
    if (entry == Story && !begins) Saves(session_).Load(place);
    if (isPage) {
      Leave();
      if (entry == Season) PlayScene("season");
      PlayPage(entry == Pomeli ? ChooseSideGame() : pages[entry - Pomeli]);
      Enter();
    }
    if (entry != Back && !begins) continue;
    Leave();
    return begins ? Choice::New : Choice::Memories;
  }
}

/// The lamp moth shares its entry with the paper conductor. No page is called like the last word.
std::string_view SecondMenu::ChooseSideGame() {
  const std::vector<std::string_view> games{"pomeli", "paper", "leave-game"};
  session_.Stage.SetRoom("hill", moving);
  int chosen = menus_.AskOpened(menus_.GetRows(games));
  return chosen < 0 ? games.back() : games[size_t(chosen)];
}

void SecondMenu::ShowChapters() {
  auto& menu = state_.Ka2HsMainMenu;
  for (int chosen = 0;;) {
    menu.ChapterSelectCursor = chosen;
    frames_.Stay(menu.Mode, EMainMenuStateChapterSelectInWait);
    int chapter = Choose(EMainMenuStateChapterSelect, &Request::SelectChapter, chosen,
                         [&](int cursor) { menu.ChapterSelectCursor = cursor; });
    if (chapter == Back) return;
    session_.Sounds.Play(Sounds::Choice);
    menu.Mode = EMainMenuStateChapterPlateSelect;
    int part = 0;
    do {
      frames_.Next();
      part = frames_.FindChoice(&Request::SelectChapterPlate);
    } while (part <= 0 && !frames_.IsPressed(CtrlMenuBack));
    if (part > 0) StartChapter(chapter, part - 1);
  }
}

void SecondMenu::ShowLostProperty() {
  constexpr int drum = 4, machine = 5, friendships = 7;
  auto& menu = state_.Ka2HsMainMenu;
  int chosen = 0;
  for (LostProperty office(*this, session_, belongings_);;) {
    menu.SpecialSelectCursor = chosen;
    frames_.Stay(menu.Mode, EMainMenuStateSpecialSelectInWait);
    int entry = Choose(EMainMenuStateSpecial, &Request::SelectSpecialMenu, chosen,
                       [&](int cursor) { menu.SpecialSelectCursor = cursor; });
    if (entry == Back) return;
    if ((entry == friendships && !belongings_.HasSeenEnding()) || (entry == drum && !HasPage("drum")) ||
        (entry == machine && !HasPage("machine"))) {
      session_.Sounds.Play(Sounds::Refusal);
      continue;
    }
    session_.Sounds.Play(Sounds::Choice);
    Leave();
    if (entry == drum) menu.Mode = EMainMenuStateLotterbox;
    if (entry == machine) menu.Mode = EMainMenuStateVendingMachine;
    office.Show(entry);
    Enter();
  }
}

// ---- windows and options

void SecondMenu::OpenWindow(const std::string& text, int tokens, bool isQuestion) {
  using WindowMode = enum GameKa2::Ka2CheckWindow::Mode;
  using enum WindowMode;
  using Kind = enum GameKa2::Ka2CheckWindow::Type;
  using enum Kind;
  constexpr float lineWidth = 22;  // full characters
  auto& window = state_.Ka2CheckWindow;
  if (isQuestion) window.Type = tokens > 0 ? ECheckWindowTypeYesAndNoMedal : ECheckWindowTypeYesAndNo;
  else window.Type = ECheckWindowTypeOkMedal;
  window.Codes = ToCodes(text);
  window.Line = int(BreakLines(ToUtf16(text), 1, Weight::Regular, lineWidth).size());
  window.IsCenter = true;
  window.DispMedal = tokens;
  frames_.Stay(window.Mode, ECheckWindowStateFrameIn);
  frames_.Stay(window.Mode, ECheckWindowStateFrameInWait, moving);
  frames_.Stay(window.Mode, ECheckWindowStateMain);
}

void SecondMenu::CloseWindow() {
  auto& window = state_.Ka2CheckWindow;
  frames_.Stay(window.Mode, decltype(window.Mode)::ECheckWindowStateFrameOut, moving);
  window = {};
}

bool SecondMenu::Ask(const std::string& text, int tokens) {
  enum { Nothing, Yes, No };
  OpenWindow(text, tokens, true);
  int answer = Nothing;
  while (answer == Nothing) {
    frames_.Next();
    answer = frames_.FindChoice(&GameKa2::Ka2UpdateCheckWindowRequest::Select);
    if (frames_.IsPressed(CtrlMenuBack)) answer = No;
  }
  session_.Sounds.Play(answer == Yes ? Sounds::Choice : Sounds::Press);
  CloseWindow();
  return answer == Yes;
}

void SecondMenu::Refuse(const std::string& text, int tokens) {
  session_.Sounds.Play(Sounds::Refusal);
  OpenWindow(text, tokens, false);
  while (!frames_.IsPressed(CtrlMenuEnter) && !frames_.IsPressed(CtrlMenuBack)) frames_.Next();
  CloseWindow();
}

void SecondMenu::ShowLanguages() {
  using LanguageMode = enum GameKa2::Ka2SelectLanguage::Mode;
  using enum LanguageMode;
  auto& languages = state_.Ka2SelectLanguage;
  auto logo = session_.Stage.GetLogo();
  session_.Stage.SetLogo("");  // the way back lies there
  frames_.Stay(languages.Mode, StsIn, moving);
  languages.Mode = StsMain;
  do {
    frames_.Next();
    if (int voices = frames_.FindChoice(&GameKa2::Ka2UpdateSelectLanguageRequest::Select))
      languages.CurrentSelect = voices - 1;
  } while (!frames_.IsPressed(CtrlMenuEnter) && !frames_.IsPressed(CtrlMenuBack));
  languages.Mode = StsOutBl;
  session_.Stage.SetLogo(logo);
  frames_.Pass(moving);
  frames_.Stay(languages.Mode, StsNon);
}

}  // namespace Kas::Standin
