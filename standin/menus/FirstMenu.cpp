#include "standin/menus/FirstMenu.h"

#include <algorithm>

#include "protocol/game/Menus.h"
#include "protocol/game/ScriptFlags.h"
#include "standin/Saves.h"
#include "standin/menus/ChestGalleries.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

static constexpr float moveSeconds = 0.4f;  // in which a page opens or closes

// ---- the title

/// The front end's title opens, waits for a tap, and shows its menu.
FrontMenu::Choice FirstMenu::AskAtTitle() {
  constexpr Choice buttons[] = {Choice::Continue, Choice::New, Choice::Memories, Choice::Settings, Choice::Languages};
  auto wait = [&](int step, int frames, auto isOver) {
    Show(Sequence(step));
    for (int i = 0; i != frames; ++i) {
      frames_.Next();
      if (auto view = frames_.Find<Game::TitleViewRequest>(); view && isOver(*view)) return view->ClickedButton;
    }
    return 0;
  };
  if (!std::exchange(isTitleOpen_, true)) {
    bool isTapped = false;  // a tap ends the opening too
    auto takesTap = [&](auto& view) { return isTapped |= view.BackgroundClicked; };
    wait(1, 120, [&](auto& view) { return takesTap(view) || view.FisnishTitleAnimation; });
    if (!isTapped) wait(2, -1, takesTap);
    session_.Sounds.Play(Sounds::Choice);
  }
  wait(3, 10, [](auto&) { return false; });
  constexpr int continueFlag = 1 << Game::SCDATA_STATUS_CONTINUE;
  if (CanContinue()) state_.ScriptData.Status |= continueFlag;
  int button = wait(4, -1, [](auto& view) { return view.ClickedButton > 0; });
  state_.ScriptData.Status &= ~continueFlag;  // in the story it means something else
  session_.Sounds.Play(Sounds::Press);
  return size_t(button) <= std::size(buttons) ? buttons[button - 1] : Choice::New;
}

// ---- the menu behind it

int FirstMenu::WaitForRow(const std::function<bool(int row)>& isLocked) {
  for (;;) {
    frames_.Next();
    if (WantsBack()) return Back;
    for (auto& each : frames_.GetRequests()) {
      auto request = each.As<Game::SequenceViewRequest>();
      if (!request || !request->Enter) continue;
      bool isRefused = isLocked(request->SelectId);
      session_.Sounds.Play(isRefused ? Sounds::Refusal : Sounds::Choice);
      if (!isRefused) return request->SelectId;
    }
  }
}

bool FirstMenu::WantsBack() {
  bool isPressed = frames_.IsPressed(CtrlMenuBack);
  if (isPressed) session_.Sounds.Play(Sounds::Press);
  return isPressed;
}

void FirstMenu::SendRows(Sequence sequence, const std::vector<Row>& rows) {
  Game::SequenceMenuInfo info{.Target = sequence};
  for (size_t i = 0; i < rows.size(); ++i)
    info.Items.push_back({.Id = int(i), .Name = rows[i].Place, .Flag = rows[i].CanEnter});
  session_.FrontEnd.Write(info);
}

FrontMenu::Choice FirstMenu::ShowMain() {
  enum { New, Continue, Chapters, Memories, Settings };
  using Mode = enum Game::Ka1MainMenu::Mode;
  auto& mode = state_.Ka1MainMenu.Mode;
  for (;;) {
    session_.Stage.SetRoom("menu", moveSeconds);
    auto& evening = belongings_.GetPlaceInEvening();
    auto place = evening.empty() ? belongings_.GetLastPlace() : evening;
    bool hasChapters = !belongings_.FindChapterSave(0).empty();
    SendRows(Sequence::MainMenu,
             {{true}, {CanContinue(), belongings_.GetPartName(place)}, {hasChapters}, {true}, {true}});
    Show(Sequence::MainMenu);
    frames_.SetModeAndWait(mode, Mode::ModeMainMenuFrameIn, moveSeconds);
    mode = Mode::ModeMainMenuMain;
    int row = WaitForRow();
    while (row == New && !ConfirmNewStory()) row = WaitForRow();
    frames_.SetModeAndWait(mode, Mode::ModeMainMenuFrameOut, moveSeconds);
    mode = Mode::ModeMainMenuNone;
    if (row == New) return Choice::New;
    if (row == Back) return Choice::Memories;
    if (row == Continue) {
      Show(Sequence::Continue);
      Saves(session_).Load(place);
    }
    if (row == Chapters) ShowChapters();
    if (row == Memories) ChestGalleries(*this, session_, belongings_).Open();
    if (row == Settings) ShowOptions();
  }
}

/// Whether a chapter has parts to choose from.
static bool HasParts(const Script& script, int chapter) {
  return std::any_of(script.Lines.begin(), script.Lines.end(), [&](auto& line) {
    return line.Command == "chapter" && int(line.GetNumber(0, 0)) == chapter && line.GetNumber(2, 0) > 0;
  });
}

void FirstMenu::ShowChapters() {
  constexpr int count = 8, partCount = 4;
  using Mode = enum Game::Ka1ChapterSelect::Mode;
  using PartMode = enum Game::Ka1ChapterMenuMain::Mode;
  auto& mode = state_.Ka1ChapterSelect.Mode;
  auto& parts = state_.Ka1ChapterMenuMain;
  std::vector<Row> chapters;
  for (int i = 0; i < count; ++i) chapters.push_back({!belongings_.FindChapterSave(i).empty()});
  SendRows(Sequence::ChapterSelect, chapters);
  Show(Sequence::ChapterSelect);
  frames_.SetModeAndWait(mode, Mode::ModeChapterSelectFrameIn, moveSeconds);
  mode = Mode::ModeChapterSelectMain;
  for (int chapter; (chapter = WaitForRow()) != Back; mode = Mode::ModeChapterSelectMain) {
    if (!HasParts(session_.Script, chapter)) {
      StartChapter(chapter, 0);
      continue;
    }
    mode = Mode::ModeChapterSelectChapterMain;
    parts.Chapter = chapter;
    parts.ClosedParts = 0;
    for (int part = 0; part < partCount; ++part)
      parts.ClosedParts |= belongings_.FindChapterSave(chapter, part).empty() << part;
    frames_.SetModeAndWait(parts.Mode, PartMode::ModeChapterSelectMainIn, moveSeconds);
    parts.Mode = PartMode::ModeChapterSelectMainMain;
    int row = WaitForRow();
    frames_.SetModeAndWait(parts.Mode, PartMode::ModeChapterSelectMainOut, moveSeconds);
    parts.Mode = PartMode::ModeChapterSelectMainInit;
    if (row != Back) StartChapter(chapter, row);
  }
  frames_.SetModeAndWait(mode, Mode::ModeChapterSelectFrameOut, moveSeconds);
  mode = Mode::ModeChapterSelectNone;
}

// ---- windows and options

void FirstMenu::ShowOptions() {
  using Mode = enum Game::Ka1Option::Mode;
  auto& mode = state_.Ka1Option.Mode;
  Show(Sequence::Option);
  frames_.SetModeAndWait(mode, Mode::ModeOptionFrameIn, moveSeconds);
  mode = Mode::ModeOptionMain;
  do frames_.Next();
  while (!frames_.IsPressed(CtrlMenuBack));
  frames_.SetModeAndWait(mode, Mode::ModeOptionFrameOut, moveSeconds);
  mode = Mode::ModeOptionInit;
}

void FirstMenu::ShowLanguages() {
  using Mode = enum Game::Ka1LanguageSelect::Mode;
  auto& mode = state_.Ka1LanguageSelect.Mode;
  Show(Sequence::LanguageSelectTitle);
  mode = Mode::ModeLanguageSelectMain;
  do frames_.Next();
  while (!frames_.IsPressed(CtrlMenuEnter) && !frames_.IsPressed(CtrlMenuBack));
  frames_.SetModeAndWait(mode, Mode::ModeLanguageSelectFrameOut, moveSeconds);
  mode = Mode::ModeLanguageSelectInit;
}

}  // namespace Kas::Standin
