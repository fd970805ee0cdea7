#include "standin/menus/SecondMenu.h"

#include "standin/Saves.h"
#include "standin/menus/LostPropertyGalleries.h"

namespace Kas::Standin {

using enum Game::KaCtrl;
using Part = enum GameKa2::Ka2HsSequence::Mode;
using MenuMode = enum GameKa2::Ka2HsMainMenu::Mode;
using enum MenuMode;

static constexpr float moveSeconds = 0.4f;  // in which a page opens or closes

// ---- the title

FrontMenu::Choice SecondMenu::AskAtTitle() {
  constexpr Choice buttons[] = {Choice::New, Choice::Continue, Choice::Memories, Choice::Settings, Choice::Languages};
  using TitleMode = enum GameKa2::Ka2HsTitle::Mode;
  using enum TitleMode;
  auto& mode = state_.Ka2HsTitle.Mode;
  auto setMode = [&](auto next, float seconds) { frames_.SetModeAndWait(mode, next, seconds); };
  state_.Ka2HsSequence.Mode = Part::ESequence_Type_Title;
  if (!std::exchange(isTitleOpen_, true)) {
    setMode(ETitleStateFrameInInit, 0.1f);
    setMode(ETitleStateFramein, moveSeconds);
    mode = ETitleStateWait;
    do frames_.Next();
    while (!frames_.IsPressed(CtrlMenuEnter));
    session_.Sounds.Play(Sounds::Choice);
    setMode(ETitleStateWaitAnimationOutWait, 0.2f);
  }
  setMode(ETitleStateSelectAnimationInWait, 0.1f);
  mode = ETitleStateSelect;
  int button = 0;
  while (button <= 0 || size_t(button) > std::size(buttons)) {
    frames_.Next();
    button = frames_.FindChoice(&GameKa2::Ka2UpdateTitleRequest::Select);
  }
  session_.Sounds.Play(Sounds::Press);
  setMode(ETitleStateSelectAnimationOutWait, 0.2f);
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
    frames_.SetModeAndWait(menu.Mode, next, 0.1f);
  }
}

void SecondMenu::Leave() {
  auto& menu = state_.Ka2HsMainMenu;
  menu.FlLabelMenu = menu.FlLabelImage = ToCodes("fl_out");
  frames_.SetModeAndWait(menu.Mode, EMainMenuStateFrameOut, moveSeconds);
  frames_.SetModeAndWait(menu.Mode, EMainMenuStateInit);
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

/// Returns a bit for each entry, as the front end numbers them. Entries that would give the story away are only open
/// after an ending.
int SecondMenu::GetOpenEntries() const {
  enum { Pomeli, Camp, Novel, Evenings, Films, Sketches, Music, Drum = 8, Machine, People, Friendships, Finest };
  int open = 1 << Evenings | 1 << Films | 1 << Sketches | 1 << Music | 1 << People | 1 << Finest;
  if (HasPage("pomeli")) open |= 1 << Pomeli;
  if (HasPage("drum")) open |= 1 << Drum;
  if (HasPage("machine")) open |= 1 << Machine;
  if (!belongings_.HasSeenEnding()) return open;
  open |= 1 << Friendships;
  if (HasPage("season")) open |= 1 << Camp;
  if (HasPage("novel")) open |= 1 << Novel;
  return open;
}

FrontMenu::Choice SecondMenu::ShowMain() {
  enum { Story, Chapters, Pomeli, Camp, Novel, Special, Settings };
  constexpr std::string_view pages[] = {"pomeli", "season", "novel"};
  auto& menu = state_.Ka2HsMainMenu;
  auto& open = state_.Ka2SystemData.Game.ModeOpenflg;
  open = GetOpenEntries();
  state_.Ka2Progress.OldMode = {};  // so that the menu opens at its first page
  int chosen = Story;
  for (Enter();;) {
    menu.MainMenuState = decltype(menu.MainMenuState)(chosen);
    frames_.SetModeAndWait(menu.Mode, EMainMenuStateMainSelectInWait);
    int entry = Choose(EMainMenuStateMainSelect, &Request::SelectMainMenu, chosen,
                       [&](int cursor) { menu.MainMenuState = decltype(menu.MainMenuState)(cursor); });
    bool isPage = entry >= Pomeli && entry <= Novel;
    if ((isPage && !(open >> (entry - Pomeli) & 1)) || (entry == Chapters && belongings_.FindChapterSave(0).empty())) {
      session_.Sounds.Play(Sounds::Refusal);
      continue;
    }
    if (entry != Back) session_.Sounds.Play(Sounds::Choice);
    if (entry == Chapters) ShowChapters();
    if (entry == Special) ShowLostProperty();
    if (entry == Settings) {
      menu.Mode = EMainMenuStateOption;  // otherwise, keys would also reach the buttons behind the options
      ShowOptions();
    }
    auto& place = belongings_.GetPlaceInEvening();
    bool begins = entry == Story && place.empty() && !belongings_.HasSaves();
    if (entry == Story && !begins) Saves(session_).Load(place);
    if (isPage) {
      Leave();
      if (entry == Camp) PlayScene("season");
      PlayPage(entry == Pomeli ? ChooseSideGame() : pages[entry - Pomeli]);
      Enter();
    }
    if (entry != Back && !begins) continue;
    Leave();
    return begins ? Choice::New : Choice::Memories;
  }
}

/// Asks which game to play, since the lamp moth and the paper conductor share an entry. The last answer isn't a game,
/// and leads back to the menu.
std::string_view SecondMenu::ChooseSideGame() {
  const std::vector<std::string_view> games{"pomeli", "paper", "leave-game"};
  session_.Stage.SetRoom("hill", moveSeconds);
  int chosen = menus_.AskClosable(menus_.GetRows(games));
  return chosen < 0 ? games.back() : games[size_t(chosen)];
}

void SecondMenu::ShowChapters() {
  auto& menu = state_.Ka2HsMainMenu;
  for (int chosen = 0;;) {
    menu.ChapterSelectCursor = chosen;
    frames_.SetModeAndWait(menu.Mode, EMainMenuStateChapterSelectInWait);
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
  for (LostPropertyGalleries galleries(*this, session_, belongings_);;) {
    menu.SpecialSelectCursor = chosen;
    frames_.SetModeAndWait(menu.Mode, EMainMenuStateSpecialSelectInWait);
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
    galleries.Show(entry);
    Enter();
  }
}

// ---- windows and options

void SecondMenu::OpenWindow(const std::string& text, int tokens, bool isQuestion) {
  using WindowMode = enum GameKa2::Ka2CheckWindow::Mode;
  using enum WindowMode;
  using Kind = enum GameKa2::Ka2CheckWindow::Type;
  using enum Kind;
  constexpr float lineWidth = 22;  // in full-width characters
  auto& window = state_.Ka2CheckWindow;
  if (isQuestion) window.Type = tokens > 0 ? ECheckWindowTypeYesAndNoMedal : ECheckWindowTypeYesAndNo;
  else window.Type = ECheckWindowTypeOkMedal;
  window.Codes = ToCodes(text);
  window.Line = int(BreakLines(ToUtf16(text), 1, Weight::Regular, lineWidth).size());
  window.IsCenter = true;
  window.DispMedal = tokens;
  frames_.SetModeAndWait(window.Mode, ECheckWindowStateFrameIn);
  frames_.SetModeAndWait(window.Mode, ECheckWindowStateFrameInWait, moveSeconds);
  frames_.SetModeAndWait(window.Mode, ECheckWindowStateMain);
}

void SecondMenu::CloseWindow() {
  auto& window = state_.Ka2CheckWindow;
  frames_.SetModeAndWait(window.Mode, decltype(window.Mode)::ECheckWindowStateFrameOut, moveSeconds);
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
  session_.Stage.SetLogo("");  // the button that leads back is there
  frames_.SetModeAndWait(languages.Mode, StsIn, moveSeconds);
  languages.Mode = StsMain;
  do {
    frames_.Next();
    if (int voices = frames_.FindChoice(&GameKa2::Ka2UpdateSelectLanguageRequest::Select))
      languages.CurrentSelect = voices - 1;
  } while (!frames_.IsPressed(CtrlMenuEnter) && !frames_.IsPressed(CtrlMenuBack));
  languages.Mode = StsOutBl;
  session_.Stage.SetLogo(logo);
  frames_.Wait(moveSeconds);
  frames_.SetModeAndWait(languages.Mode, StsNon);
}

}  // namespace Kas::Standin
