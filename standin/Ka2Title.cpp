#include "standin/Ka2Title.h"

#include <algorithm>

#include "protocol/game_ka2/Galleries.h"
#include "protocol/game_ka2/Title.h"

namespace Kas::Standin {

using enum Game::KaCtrl;
using MenuMode = enum GameKa2::Ka2HsMainMenu::Mode;
using enum MenuMode;
using Sequence = enum GameKa2::Ka2HsSequence::Mode;

Ka2Title::Ka2Title(Menus& menus) : TitleMenus(menus) {}

TitleChoice Ka2Title::Show(bool isOpen) {
  enum { FrameIn = 1, Wait = 3, MenuIn = 5, Select, MenuOut };
  enum { NewStory = 1, Continues, Memories, Settings };
  auto& mode = state_.Ka2HsTitle.Mode;
  auto go = [&](int next, float seconds = 0) {
    mode = std::decay_t<decltype(mode)>(next);
    frames_.Pass(seconds);
  };
  if (!isOpen) {
    go(FrameIn, turning);
    go(Wait);
    while (!frames_.IsPressed(CtrlMenuEnter)) frames_.Next();
    session_.Sounds.Play(Sounds::Choice);
  }
  for (;;) {
    state_.Ka2HsSequence.Mode = Sequence::ESequence_Type_Title;
    go(MenuIn, turning);
    go(Select);
    int select = 0;
    while (select == 0) {
      frames_.Next();
      if (auto request = frames_.Find<GameKa2::Ka2UpdateTitleRequest>()) select = request->Select;
    }
    session_.Sounds.Play(Sounds::Press);
    go(MenuOut, turning);
    if (select == NewStory) return TitleChoice::New;
    if (select == Continues) return TitleChoice::Continue;
    if (select == Settings) menus_.ShowOptions();
    if (select != Memories) continue;
    if (auto choice = ShowMenu()) return *choice;
  }
}

// ---- the main menu

void Ka2Title::SetMenu(enum Menu::Mode mode, float seconds) {
  state_.Ka2HsMainMenu.Mode = mode;
  frames_.Pass(seconds);
}

void Ka2Title::Hide() {
  SetMenu(EMainMenuStateFrameOut, turning);
  SetMenu(EMainMenuStateInit, 0.1f);
}

/// A chapter has a flag for each part that was reached.
void Ka2Title::Allow() {
  constexpr int island = 1 << 1, novel = 1 << 2, sketches = 1 << 5, drum = 1 << 8, people = 0b111 << 10,
                partsOfChapter = 3, chapters = 8;
  auto& game = state_.Ka2SystemData.Game;
  game.ModeOpenflg = novel | sketches | drum | people;
  if (session_.Kept.Get("finished") && session_.Script.FindNamed("scene", "Season")) game.ModeOpenflg |= island;
  game.ChapterSelectFlag = 0;
  for (int chapter = 0; chapter < chapters; ++chapter) {
    int parts = std::min(int(GetParts(chapter).size()), partsOfChapter);
    game.ChapterSelectFlag |= ((1 << parts) - 1) << (chapter * partsOfChapter);
  }
  state_.Ka2Savedata.ScrData.resize(1);
  constexpr int hasBegun = 0x80;
  state_.Ka2Savedata.ScrData[0].Status = HasSave() ? hasBegun : 0;
}

std::optional<TitleChoice> Ka2Title::ShowMenu() {
  enum { Continues, Chapters, Island = 3, Novel, LostProperty, Settings };
  auto& menu = state_.Ka2HsMainMenu;
  Allow();
  state_.Ka2HsTitle.Mode = {};
  state_.Ka2HsSequence.Mode = Sequence::ESequence_Type_Progress;
  for (char16_t letter : std::u16string_view(u"fl_in")) menu.FlLabelMenu.push_back(letter);
  menu.FlLabelImage = menu.FlLabelMenu;
  SetMenu(EMainMenuStateFrameInInit, 0.1f);
  SetMenu(EMainMenuStateFrameIn, turning);
  for (;;) {
    SetMenu(EMainMenuStateMainSelectInWait, 0.1f);
    SetMenu(EMainMenuStateMainSelect);
    do {
      frames_.Next();
      auto request = frames_.Find<GameKa2::Ka2UpdateMainMenuRequest>();
      if (request && request->SelectMainMenu > 0)
        menu.MainMenuState = std::decay_t<decltype(menu.MainMenuState)>(request->SelectMainMenu - 1);
      if (!frames_.IsPressed(CtrlMenuBack)) continue;
      SetMenu(EMainMenuStateFrameOut, turning);
      menu = {};
      return {};
    } while (!frames_.IsPressed(CtrlMenuEnter));
    session_.Sounds.Play(Sounds::Choice);
    if (int(menu.MainMenuState) == Novel) Hide();
    switch (int(menu.MainMenuState)) {
      case Continues:
        SetMenu(EMainMenuStateFrameOut, turning);
        return state_.Ka2Savedata.ScrData[0].Status ? TitleChoice::Continue : TitleChoice::New;
      case Chapters:
        ShowChapters();
        break;
      case Island:
        menus_.LeaveTitle();
        throw Turn{session_.Script.Find("Season", session_.Script.Lines[session_.Progress.At])};
      case Novel:
        Play("novel");
        break;
      case LostProperty:
        ShowSpecial();
        break;
      case Settings:
        menus_.ShowOptions();
        break;
    }
  }
}

// ---- chapters

void Ka2Title::ShowChapters() {
  auto& menu = state_.Ka2HsMainMenu;
  SetMenu(EMainMenuStateChapterSelectInWait, 0.1f);
  SetMenu(EMainMenuStateChapterSelect);
  for (frames_.Next(); !frames_.IsPressed(CtrlMenuBack); frames_.Next()) {
    auto request = frames_.Find<GameKa2::Ka2UpdateMainMenuRequest>();
    if (request && request->SelectChapter > 0) menu.ChapterSelectCursor = request->SelectChapter - 1;
    if (!frames_.IsPressed(CtrlMenuEnter)) continue;
    ShowParts(menu.ChapterSelectCursor);
    SetMenu(EMainMenuStateChapterSelect);
  }
}

void Ka2Title::ShowParts(int chapter) {
  if (GetParts(chapter).empty()) return session_.Sounds.Play(0);
  SetMenu(EMainMenuStateChapterPlateSelect);
  for (frames_.Next(); !frames_.IsPressed(CtrlMenuBack); frames_.Next()) {
    auto request = frames_.Find<GameKa2::Ka2UpdateMainMenuRequest>();
    if (!request || request->SelectChapterPlate <= 0) continue;
    session_.Sounds.Play(Sounds::Choice);
    SetMenu(EMainMenuStateFrameOut, turning);
    Begin(chapter, request->SelectChapterPlate);
  }
}

// ---- lost property

void Ka2Title::ShowSpecial() {
  enum { Sketches = 2, CapsuleDrum = 4, People = 6, Friendships, Finest };
  auto& cursor = state_.Ka2HsMainMenu.SpecialSelectCursor;
  for (;;) {
    SetMenu(EMainMenuStateSpecialSelectInWait, 0.1f);
    SetMenu(EMainMenuStateSpecial);
    do {
      frames_.Next();
      auto request = frames_.Find<GameKa2::Ka2UpdateMainMenuRequest>();
      if (request && request->SelectSpecialMenu > 0) cursor = request->SelectSpecialMenu - 1;
      if (frames_.IsPressed(CtrlMenuBack)) return;
    } while (!frames_.IsPressed(CtrlMenuEnter));
    session_.Sounds.Play(Sounds::Choice);
    Hide();
    auto hasLeft = [this]<class Request>() {
      auto request = frames_.Find<Request>();
      return request && request->Exit;
    };
    if (cursor == CapsuleDrum) Play("machine");
    if (cursor == Sketches) ShowSketches();
    if (cursor == People)
      ShowPeople(state_.Ka2CharacterGallery.Active,
                 [&] { return hasLeft.template operator()<GameKa2::Ka2UpdateCharacterGalleryRequest>(); });
    if (cursor == Friendships)
      ShowPeople(state_.Ka2FriendshipGallery.Active,
                 [&] { return hasLeft.template operator()<GameKa2::Ka2UpdateFriendshipGalleryRequest>(); });
    if (cursor == Finest)
      ShowPeople(state_.Ka2UltimateGallery.Active,
                 [&] { return hasLeft.template operator()<GameKa2::Ka2UpdateUltimateGalleryRequest>(); });
  }
}

void Ka2Title::ShowPeople(bool& isActive, const std::function<bool()>& hasLeft) {
  isActive = true;
  do frames_.Next();
  while (!hasLeft() && !frames_.IsPressed(CtrlMenuBack));
  isActive = false;
  frames_.Pass(0.1f);
}

void Ka2Title::ShowSketches() {
  enum { FrameInInit = 1, FrameIn, Select, Check = 5, FrameOut };
  constexpr int seen = 3;
  auto& gallery = state_.Ka2ArtworkGallery;
  auto go = [&](int mode, float seconds = 0) {
    gallery.Mode = std::decay_t<decltype(gallery.Mode)>(mode);
    frames_.Pass(seconds);
  };
  gallery.Items.clear();
  if (auto* rows = session_.Script.FindNamed("table", "sketches"))
    for (auto& row : rows->Options) {
      if (row.Arguments[0].ends_with('.')) continue;
      auto name = ToUtf16(session_.In(row.Text));
      gallery.Items.push_back({.Id = int(gallery.Items.size()), .Name = {name.begin(), name.end()}, .Flag = seen});
    }
  go(FrameInInit, 0.1f);
  go(FrameIn, turning);
  go(Select);
  for (frames_.Next(); !frames_.IsPressed(CtrlMenuBack); frames_.Next()) {
    if (!frames_.IsPressed(CtrlMenuEnter)) continue;
    go(Check, turning);
    while (!frames_.IsPressed(CtrlMenuBack) && !frames_.IsPressed(CtrlMenuEnter) && !frames_.IsPressed(CtrlMessNext))
      frames_.Next();
    go(Select, 0.1f);
  }
  go(FrameOut, turning);
  gallery = {};
  frames_.Next();
}

}  // namespace Kas::Standin
