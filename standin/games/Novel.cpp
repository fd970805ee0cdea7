#include <algorithm>

#include "standin/BookTables.h"
#include "standin/HeldButton.h"
#include "standin/games/PageGame.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// The people in the conductor's notebook.
struct KnownPeople : BookTables {
  using BookTables::BookTables;
  using BookTables::GetAnswers;
  using BookTables::GetPages;
  using BookTables::GetPeople;
};

/// Title 2's book: the same evening, told from the other car. A bookmark marks where it was closed.
class Novel : public PageGame {
 public:
  Novel(Menus& menus, const Line& line) : PageGame(menus, line), pages_(GetRows("novel")) {}

 private:
  static constexpr float moveSeconds = 0.4f;  // in which a page appears or disappears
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
  bool OpenMenu();  // returns false if the player closes the book
  void ShowPeople();
  int GetBookmark() const { return session_.Profile.Get(Key::Bookmark); }  // 0: there is none
  void SetBookmark(int page);

  std::vector<const Line*> pages_;
  int page_ = 0;  // the open page, from 1 on
  bool hasEnded_ = false;
  std::string person_;  // the person who is shown instead of a page
  HeldButton lowerButton_{CtrlCross};
  HeldButton skipButton_{CtrlMessSkip};  // turns pages while a button or a resting finger holds it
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
  session_.Profile.Set(Key::Bookmark, page);
  state_.Ka2Savedata.Ka2BookmarkData.NovelContinue = page > 0;
}

// ---- its first page

MiniGame::Answer Novel::Ask() {
  if (pages_.empty()) return MakeLeaveAnswer();
  // The program was closed while the book was open.
  if (int page = session_.Profile.Get(Key::OpenPage)) SetBookmark(page);
  if (!session_.HasScreens) {  // the book opens where it was closed
    page_ = std::clamp(GetBookmark(), 1, int(pages_.size()));
    Read();
    return MakeLeaveAnswer();
  }
  for (;;) {
    int choice = AskAtTitle();
    if (choice == Away) return MakeLeaveAnswer();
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
  frames_.SetModeAndWait(mode, Mode::ENovelTitleStateFrameInInit);
  frames_.SetModeAndWait(mode, Mode::ENovelTitleStateFrameIn, moveSeconds);
  mode = Mode::ENovelTitleStateSelect;
  int choice = 0;
  while (choice <= 0 && !frames_.IsPressed(CtrlMenuBack)) {
    frames_.Next();
    choice = frames_.FindChoice(&GameKa2::Ka2UpdateNovelTitleRequest::Select);
  }
  session_.Sounds.Play(Sounds::Press);
  bool staysOpen = choice == People;  // the title stays behind the list of people
  frames_.SetModeAndWait(mode, staysOpen ? Mode::ENovelTitleStateCharacterCheckIn : Mode::ENovelTitleStateFrameOut,
                         0.1f);
  mode = staysOpen ? Mode::ENovelTitleStateCharacterCheck : Mode::ENovelTitleStateInit;
  return choice;
}

// ---- page by page

void Novel::Read() {
  auto& novel = state_.Ka2Novel;
  novel = {.Mode = Reading, .CanOpenLog = true, .CanInput = true};
  PageEnds ends(state_);
  for (Turn(0); page_ > 0;) {
    ends.Report(page_ == 1, false);  // never the last page: the player can continue from there, which closes the book
    frames_.Next();
    int step = (frames_.IsPressed(CtrlMessNext) || frames_.IsPressed(CtrlMenuRight)) - frames_.IsPressed(CtrlMenuLeft);
    if (step > 0 && page_ == int(pages_.size())) break;
    if (step != 0) Turn(step);
    lowerButton_.Update(frames_);
    skipButton_.Update(frames_);
    if (WantsToClose()) {
      page_ = 0;
    } else if (skipButton_.IsLong() && page_ < int(pages_.size())) {
      Turn(1);
      frames_.Wait(0.3f);
    }
  }
  if (page_ > 0) {  // the player has read to the end, and can only go back
    hasEnded_ = true;
    if (session_.HasScreens) novel.Mode = Ended;  // shows the back button
    do frames_.Next();
    while (!frames_.IsPressed(CtrlMessNext) && !frames_.IsPressed(CtrlMenuBack));
    SetBookmark(0);
  }
  page_ = 0;
  session_.Profile.Set(Key::OpenPage, 0);
  hasEnded_ = false;
  frames_.SetModeAndWait(novel.Mode, Closing, 0.1f);
  novel = {};
}

void Novel::Turn(int step) {
  int page = std::clamp(page_ + step, 1, int(pages_.size()));
  if (page != page_) session_.Sounds.Play(Sounds::Page);
  page_ = page;
  session_.Profile.Set(Key::OpenPage, page_);
  state_.Ka2Novel.IsFirstPage = page_ == 1;
  state_.Ka2Novel.CurrentPage = page_;
  if (GetBookmark() == 0) SetBookmark(page_);
}

/// Whether the player closes the book. A short press of the lower button opens the menu, from which it can be closed.
/// Players with a controller have no menu here: the button closes the book, and sets the bookmark.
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
  auto setMode = [&](Mode next, float seconds) { frames_.SetModeAndWait(mode, next, seconds); };
  auto& novel = state_.Ka2Novel;
  novel.CanOpenLog = novel.CanInput = false;
  setMode(Mode::ENovelMenuStateLoading, 0.1f);
  setMode(Mode::ENovelMenuStateFrameIn, moveSeconds);
  int choice = 0;
  while (choice != Load && choice != Close) {
    frames_.SetModeAndWait(mode, Mode::ENovelMenuStateMain);
    if (frames_.IsPressed(CtrlMenuBack)) break;
    choice = frames_.FindChoice(&GameKa2::Ka2UpdateNovelMenuRequest::Select);
    if (choice > 0) session_.Sounds.Play(Sounds::Press);
    if (choice == Bookmark) {
      SetBookmark(page_);
      setMode(Mode::ENovelMenuStateMainToShiori, moveSeconds);
      mode = Mode::ENovelMenuStateShiori;
      do frames_.Next();
      while (!frames_.IsPressed(CtrlMenuEnter) && !frames_.IsPressed(CtrlMenuBack));
      setMode(Mode::ENovelMenuStateShioriToMain, moveSeconds);
    } else if (choice == Persons) {
      setMode(Mode::ENovelMenuStateMainToChara, moveSeconds);
      mode = Mode::ENovelMenuStateChara;
      ShowPeople();
    }
  }
  if (choice == Load) page_ = std::max(GetBookmark(), 1);
  if (choice == Close) SetBookmark(page_);
  setMode(Mode::ENovelMenuStateFrameOut, moveSeconds);
  mode = Mode::ENovelMenuStateInit;
  novel.CanOpenLog = novel.CanInput = true;
  if (choice != Close) Turn(0);
  return choice != Close;
}

/// The chosen person is on the left page, the list on the right one.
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
  frames_.SetModeAndWait(list.Mode, Mode::ENovelCharaStateLoading, 0.1f);
  frames_.SetModeAndWait(list.Mode, Mode::ENovelCharaStateFrameIn, moveSeconds);
  list.Mode = Mode::ENovelCharaStateMain;
  do {
    frames_.Next();
    auto chosen = size_t(frames_.FindChoice(&GameKa2::Ka2UpdateNovelCharaRequest::Select));  // reported in every frame
    if (chosen > 0 && chosen <= people.size()) person_ = people[chosen - 1];
  } while (!frames_.IsPressed(CtrlMenuBack));
  frames_.SetModeAndWait(list.Mode, Mode::ENovelCharaStateFrameOut, moveSeconds);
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
  for (int next : {page_ - 1, page_ + 1})  // preloads it
    if (next > 0 && next <= int(pages_.size()))
      pictures.Get("games/novel-" + std::string(pages_[size_t(next) - 1]->Arguments[0]));
  if (page_ == GetBookmark()) canvas.Draw(pictures.Get("games/novel-ribbon"), {840, 84, 0, 0}, 1, order + 3);
  float readHeight = height * float(page_) / float(pages_.size());
  canvas.Fill({1737, top, 5, height}, unread, 1, 1, order + 2);
  canvas.Fill({1734, top, 12, readHeight}, lit, 1, 1, order + 3);

  if (!session_.HasScreens) DrawButtonHelp(canvas, pictures);
  canvas.SetBox(Canvas::Games, 1, order + 4);
  auto write = [&](std::u16string_view text, float x, float y, float size, Weight weight) {
    canvas.Write(text, x, y, size, weight, pine, 1, Canvas::Games);
  };
  auto writeCentred = [&](std::u16string_view text, float x, float y, float size, Weight weight) {
    canvas.WriteCentred(text, x, y, size, weight, pine, 1, Canvas::Games);
  };
  write(ToUtf16(session_.GetWord("novel")), 204, 192, 38, Weight::Bold);
  float y = 252;
  for (auto& text : BreakLines(ToUtf16(session_.Localize(row.Text)), 34, Weight::Regular, 660, true)) {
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
  float textX = x + photoWidth + 36, y = 252;
  canvas.Write(ToUtf16(session_.GetName(person_)), textX, y, 48, Weight::Bold, pine, 1, Canvas::Games);
  KnownPeople people(session_);
  for (auto& fact : people.GetAnswers(person_)) {
    y += 60;
    canvas.Write(ToUtf16(fact), textX, y, 30, Weight::Bold, pale, 1, Canvas::Games);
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
