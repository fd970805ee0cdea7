#pragma once

#include "protocol/game_ka2/Pocketbook.h"
#include "standin/BookTables.h"
#include "standin/FrontLayout.h"
#include "standin/Menus.h"
#include "standin/Pet.h"

namespace Kas::Standin {

/// Title 2's handbook. The front end numbers the modes of each page differently.
class Notebook : public BookTables {
 public:
  using Page = GameKa2::Ka2PbRequest::PbMode;
  explicit Notebook(Menus& menus);

  /// Opens the book at a page. Returns when the player closes it or travels to another place.
  void Open(Page page = Page::Top);
  /// Lets the player choose a clue in the book, and returns its row; null if they want to hear the question again.
  /// Begins at the clue `lastShown`, and sets it to the last clue that was shown.
  const Line* AskForClue(const Line*& lastShown);

 private:
  static constexpr float turnSeconds = 0.3f;  // for a page
  static constexpr Rgb ink{0x12, 0x3B, 0x36}, paleInk{0x2F, 0x7A, 0x68};
  static constexpr Area leaf = FrontLayout::RightPage;

  void EnablePages();  // enables the pages that the story has
  Page Show(Page page);
  Page ShowTop();
  Page ShowTickets();
  Page ShowGifts();
  Page ShowRules();
  Page ShowMap();
  Page ShowLog();
  Page ShowSystem();
  Page ShowPet();
  template <class Request, class ShowEntry>
  Page ShowList(const std::vector<int>& ids, ShowEntry showEntry, const std::function<bool(size_t at)>& take,
                size_t first = 0);

  void SetMode(int mode, float seconds = 0);  // of the page that is open
  void Enter(int frameIn);
  Page Close(int frameOut, Page next = Page::Top);
  void Turn(Page next);
  bool DrawBackground(Canvas& canvas, Pictures& pictures) const;
  bool WantsBack() const { return frames_.IsPressed(Game::KaCtrl::CtrlMenuBack); }
  void DrawHill(const Line* chosen, Canvas& canvas, Pictures& pictures) const;
  void DrawPet(const Pet& pet, Canvas& canvas, Pictures& pictures) const;

  // People, and the conductor's skills (in NotebookPeople.cpp)
  Page ShowPeople();
  void DrawPerson(const std::string& person, size_t page, Pictures* photos, Canvas& canvas) const;
  void ShowOwnSkills();
  template <class Detail>
  void Describe(const Entry& skill, size_t at);
  Page ShowLessons();
  void ListLessons(const std::vector<Entry>& entries);
  bool Learn(const Entry& lesson);

  Menus& menus_;
  Frames& frames_;
  Game::UpdateFrame& state_;
  Page page_{};
  bool isSinglePage_ = false;         // a single page was opened, such as the map: it leads back to the room
  bool isTurning_ = false;            // one page closes, and the next one opens
  const Line* chosenGift_ = nullptr;  // a gift to hand over once the book is closed
  bool wantsRules_ = false;           // the help opens once the book is closed
  const Line* clue_ = nullptr;        // the player's answer, if the story asked for a clue
  const Line* lastClue_ = nullptr;    // the clue that was shown last
  bool isChoosingClue_ = false;       // the story asks for a clue: there is no way back without one
};

}  // namespace Kas::Standin
