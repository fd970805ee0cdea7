#include <algorithm>

#include "standin/BookTables.h"
#include "standin/HeldButton.h"
#include "standin/games/OpenPage.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// What the conductor's notebook knows of people.
struct KnownPeople : BookTables {
  using BookTables::BookTables;
  using BookTables::GetAnswers;
  using BookTables::GetPages;
  using BookTables::GetPeople;
};

/// The Four-Second Passenger's book: the same evening, told from the other car. A bookmark lies where it was closed.
class Novel : public OpenPage {
 public:
  Novel(Menus& menus, const Line& line) : OpenPage(menus, line), pages_(GetRows("novel")) {}

 private:
  static constexpr float moving = 0.4f;  // seconds in which a page comes, or goes
  enum { Reading = 100, Ended = 200, Closing = 201 };
  enum { Away, New, Continue, People };  // what one can do at the title

  void Enter() override;
  Answer Ask() override;
  void Leave() override;
  void Draw(Canvas& canvas, Pictures& pictures) override;
  void DrawBook(Canvas& canvas, Pictures& pictures) const;
  void DrawPerson(Canvas& canvas, Pictures& pictures) const;

  int AskAtTitle();
  void Read();
  void Turn(int step);
  bool WantsToClose();
  bool OpenMenu();  // false: the book is closed
  void ShowPeople();
  int GetBookmark() const { return session_.Kept.Get(Key::Bookmark); }  // 0: there is none
  void SetBookmark(int page);

  std::vector<const Line*> pages_;
  int page_ = 0;  // that is read, from 1 on
  bool hasEnded_ = false;
  std::string person_;  // who is shown instead
  HeldButton lowerButton_{CtrlCross};
  HeldButton skip_{CtrlMessSkip};  // also by a finger that stays; turns pages while it's held
};

void Novel::Enter() {
  session_.Stage.SetPerson("");
  state_.Ka2HsSequence.Mode = decltype(state_.Ka2HsSequence.Mode)::ESequence_Type_NovelScript;
}

void Novel::Leave() {
  state_.Ka2HsSequence.Mode = decltype(state_.Ka2HsSequence.Mode)::ESequence_Type_MainScript;
  state_.Ka2NovelTitle = {};
  state_.Ka2Novel = {};
  state_.Ka2NovelMenu = {};
  state_.Ka2NovelChara = {};
  frames_.Next();
}

void Novel::SetBookmark(int page) {
  session_.Kept.Set(Key::Bookmark, page);
  state_.Ka2Savedata.Ka2BookmarkData.NovelContinue = page > 0;
}

// ---- its first page

MiniGame::Answer Novel::Ask() {
  if (pages_.empty()) return Leaves();
  if (int page = session_.Kept.Get(Key::OpenPage)) SetBookmark(page);  // the book was closed together with the program
  if (!session_.HasScreens) {                                          // the book opens where it was closed
    page_ = std::clamp(GetBookmark(), 1, int(pages_.size()));
    Read();
    return Leaves();
  }
  for (;;) {
    int choice = AskAtTitle();
    if (choice == Away) return Leaves();
    if (choice == People) {
      ShowPeople();
      continue;
    }
    page_ = choice == Continue ? std::clamp(GetBookmark(), 1, int(pages_.size())) : 1;
    Read();
  }
}

int Novel::AskAtTitle() {
  using Mode = enum GameKa2::Ka2NovelTitle::Mode;
  auto& mode = state_.Ka2NovelTitle.Mode;
  SetBookmark(GetBookmark());
  frames_.Stay(mode, Mode::ENovelTitleStateFrameInInit);
  frames_.Stay(mode, Mode::ENovelTitleStateFrameIn, moving);
  mode = Mode::ENovelTitleStateSelect;
  int choice = 0;
  while (choice <= 0 && !frames_.IsPressed(CtrlMenuBack)) {
    frames_.Next();
    choice = frames_.FindChoice(&GameKa2::Ka2UpdateNovelTitleRequest::Select);
  }
  session_.Sounds.Play(Sounds::Press);
  bool stays = choice == People;  // below them
  frames_.Stay(mode, stays ? Mode::ENovelTitleStateCharacterCheckIn : Mode::ENovelTitleStateFrameOut, 0.1f);
  mode = stays ? Mode::ENovelTitleStateCharacterCheck : Mode::ENovelTitleStateInit;
  return choice;
}

// ---- page by page

void Novel::Read() {
  auto& novel = state_.Ka2Novel;
  novel = {.Mode = Reading, .CanOpenLog = true, .CanInput = true};
  PageEnds ends(state_);
  for (Turn(0); page_ > 0;) {
    ends.Tell(page_ == 1, false);  // behind the last one, the book closes
    frames_.Next();
    int step = (frames_.IsPressed(CtrlMessNext) || frames_.IsPressed(CtrlMenuRight)) - frames_.IsPressed(CtrlMenuLeft);
    if (step > 0 && page_ == int(pages_.size())) break;
    if (step != 0) Turn(step);
    lowerButton_.Follow(frames_);
    skip_.Follow(frames_);
    if (WantsToClose()) {
      page_ = 0;
    } else if (skip_.IsLong() && page_ < int(pages_.size())) {
      Turn(1);
      frames_.Pass(0.3f);
    }
  }
  if (page_ > 0) {  // to its end: then the way back is all that is left
    hasEnded_ = true;
    if (session_.HasScreens) novel.Mode = Ended;  // which shows a button for it
    do frames_.Next();
    while (!frames_.IsPressed(CtrlMessNext) && !frames_.IsPressed(CtrlMenuBack));
    SetBookmark(0);
  }
  page_ = 0;
  session_.Kept.Set(Key::OpenPage, 0);
  hasEnded_ = false;
  frames_.Stay(novel.Mode, Closing, 0.1f);
  novel = {};
}

void Novel::Turn(int step) {
  int page = std::clamp(page_ + step, 1, int(pages_.size()));
  if (page != page_) session_.Sounds.Play(Sounds::Page);
  page_ = page;
  session_.Kept.Set(Key::OpenPage, page_);
  state_.Ka2Novel.IsFirstPage = page_ == 1;
  state_.Ka2Novel.CurrentPage = page_;
  if (GetBookmark() == 0) SetBookmark(page_);
}

/// A short press of the lower button opens the menu, which has the way out. With a controller there is none: the way
/// back leaves the bookmark.
bool Novel::WantsToClose() {
  if (session_.HasScreens) return (lowerButton_.WasShort() || frames_.IsPressed(CtrlShowHandbook)) && !OpenMenu();
  if (!frames_.IsPressed(CtrlMenuBack)) return false;
  SetBookmark(page_);
  return true;
}

bool Novel::OpenMenu() {
  enum { Bookmark = 1, Load, Close, Persons };
  using Mode = enum GameKa2::Ka2NovelMenu::Mode;
  auto& mode = state_.Ka2NovelMenu.Mode;
  auto go = [&](Mode next, float seconds) { frames_.Stay(mode, next, seconds); };
  auto& novel = state_.Ka2Novel;
  novel.CanOpenLog = novel.CanInput = false;
  go(Mode::ENovelMenuStateLoading, 0.1f);
  go(Mode::ENovelMenuStateFrameIn, moving);
  int choice = 0;
  while (choice != Load && choice != Close) {
    frames_.Stay(mode, Mode::ENovelMenuStateMain);
    if (frames_.IsPressed(CtrlMenuBack)) break;
    choice = frames_.FindChoice(&GameKa2::Ka2UpdateNovelMenuRequest::Select);
    if (choice > 0) session_.Sounds.Play(Sounds::Press);
    if (choice == Bookmark) {
      SetBookmark(page_);
      go(Mode::ENovelMenuStateMainToShiori, moving);
      mode = Mode::ENovelMenuStateShiori;
      do frames_.Next();
      while (!frames_.IsPressed(CtrlMenuEnter) && !frames_.IsPressed(CtrlMenuBack));
      go(Mode::ENovelMenuStateShioriToMain, moving);
    } else if (choice == Persons) {
      go(Mode::ENovelMenuStateMainToChara, moving);
      mode = Mode::ENovelMenuStateChara;
      ShowPeople();
    }
  }
  if (choice == Load) page_ = std::max(GetBookmark(), 1);
  if (choice == Close) SetBookmark(page_);
  go(Mode::ENovelMenuStateFrameOut, moving);
  mode = Mode::ENovelMenuStateInit;
  novel.CanOpenLog = novel.CanInput = true;
  if (choice != Close) Turn(0);
  return choice != Close;
}

/// Whoever is chosen has the left page, the list the right one.
void Novel::ShowPeople() {
  using Mode = enum GameKa2::Ka2NovelChara::Mode;
  auto& list = state_.Ka2NovelChara;
  auto people = KnownPeople(session_).GetPeople();
  if (people.empty()) return;
  for (size_t i = 0; i < people.size(); ++i) {
    auto name = ToUtf16(session_.GetName(people[i]));
    list.Items.push_back({.Id = int(i) + 1, .Name = {name.begin(), name.end()}});
  }
  person_ = people[0];
  frames_.Stay(list.Mode, Mode::ENovelCharaStateLoading, 0.1f);
  frames_.Stay(list.Mode, Mode::ENovelCharaStateFrameIn, moving);
  list.Mode = Mode::ENovelCharaStateMain;
  do {
    frames_.Next();
    auto chosen = size_t(frames_.FindChoice(&GameKa2::Ka2UpdateNovelCharaRequest::Select));  // in every frame
    if (chosen > 0 && chosen <= people.size()) person_ = people[chosen - 1];
  } while (!frames_.IsPressed(CtrlMenuBack));
  frames_.Stay(list.Mode, Mode::ENovelCharaStateFrameOut, moving);
  list = {};
  person_.clear();
  frames_.Next();
}

// ---- the open book

void Novel::DrawBook(Canvas& canvas, Pictures& pictures) const {
  constexpr Rgb night{0x2A, 0x1C, 0x38};
  canvas.Fill({-210, -180, 2340, 1440}, night, 1, 1, Stage::LayerOrder);
  canvas.Draw(pictures.Get("games/novel-book"), {84, 96, 0, 0}, 1, Stage::LayerOrder + 1);
}

void Novel::Draw(Canvas& canvas, Pictures& pictures) {
  if (!person_.empty()) return DrawPerson(canvas, pictures);
  if (page_ == 0) return DrawBook(canvas, pictures);  // between its title and its pages
  constexpr Rgb pine{0x12, 0x3B, 0x36}, unread{0xD9, 0xC3, 0xDA}, lit{0xFF, 0xC6, 0x5A};
  constexpr int order = Stage::LayerOrder;
  constexpr float lineHeight = 54, top = 156, height = 792;
  auto& row = *pages_[size_t(page_) - 1];
  DrawBook(canvas, pictures);
  canvas.Draw(pictures.Get("games/novel-" + row.Arguments[0]), {201, 225, 0, 0}, 1, order + 2);
  for (int next : {page_ - 1, page_ + 1})  // is there when the page turns
    if (next > 0 && next <= int(pages_.size()))
      pictures.Get("games/novel-" + std::string(pages_[size_t(next) - 1]->Arguments[0]));
  if (page_ == GetBookmark()) canvas.Draw(pictures.Get("games/novel-ribbon"), {840, 84, 0, 0}, 1, order + 3);
  float read = height * float(page_) / float(pages_.size());
  canvas.Fill({1737, top, 5, height}, unread, 1, 1, order + 2);
  canvas.Fill({1734, top, 12, read}, lit, 1, 1, order + 3);

  if (!session_.HasScreens) DrawHands(canvas, pictures);
  canvas.SetBox(Canvas::Games, 1, order + 4);
  auto write = [&](std::u16string_view text, float x, float y, float size, Weight weight) {
    canvas.Write(text, x, y, size, weight, pine, 1, Canvas::Games);
  };
  auto writeCentred = [&](std::u16string_view text, float x, float y, float size, Weight weight) {
    canvas.WriteCentred(text, x, y, size, weight, pine, 1, Canvas::Games);
  };
  write(ToUtf16(session_.GetWord("novel")), 204, 192, 38, Weight::Bold);
  float y = 252;
  for (auto& text : BreakLines(ToUtf16(session_.In(row.Text)), 34, Weight::Regular, 660, true)) {
    write(text, 1032, y, 34, Weight::Regular);
    y += lineHeight;
  }
  if (hasEnded_) writeCentred(ToUtf16(session_.GetWord("the-end")), 1360, y + lineHeight, 34, Weight::Bold);
  writeCentred(ToUtf16(std::to_string(2 * page_ - 1)), 546, 936, 26, Weight::Regular);
  writeCentred(ToUtf16(std::to_string(2 * page_)), 1360, 936, 26, Weight::Regular);
}

void Novel::DrawPerson(Canvas& canvas, Pictures& pictures) const {
  constexpr Rgb pine{0x12, 0x3B, 0x36}, pale{0x2F, 0x7A, 0x68};
  constexpr int order = Stage::LayerOrder;
  constexpr float x = 204, width = 690, photoScale = 0.7f, size = 32, lineHeight = 46;
  DrawBook(canvas, pictures);
  auto& photo = pictures.Get("games/photo-" + person_);
  float photoWidth = float(photo.Width) * photoScale, photoHeight = float(photo.Height) * photoScale;
  canvas.Draw(photo, {x, 168, photoWidth, photoHeight}, 1, order + 2);
  canvas.SetBox(Canvas::Games, 1, order + 4);
  float beside = x + photoWidth + 36, y = 252;
  canvas.Write(ToUtf16(session_.GetName(person_)), beside, y, 48, Weight::Bold, pine, 1, Canvas::Games);
  KnownPeople people(session_);
  for (auto& fact : people.GetAnswers(person_)) {
    y += 60;
    canvas.Write(ToUtf16(fact), beside, y, 30, Weight::Bold, pale, 1, Canvas::Games);
  }
  y = 168 + photoHeight + 54;
  for (auto text : people.GetPages(person_)) {
    for (auto& line : BreakLines(ToUtf16(text), size, Weight::Regular, width)) {
      canvas.Write(line, x, y, size, Weight::Regular, pine, 1, Canvas::Games);
      y += lineHeight;
    }
    y += 20;
  }
}

static const RegisterGame<Novel> registered("open novel", RegisterGameBase::Second);

}  // namespace Kas::Standin
