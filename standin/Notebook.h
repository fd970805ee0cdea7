#pragma once

#include "protocol/game_ka2/Pocketbook.h"
#include "standin/BookTables.h"
#include "standin/FrontLayout.h"
#include "standin/Menus.h"
#include "standin/Pet.h"

namespace Kas::Standin {

/// The second title's handbook. Each of its pages counts its own modes.
class Notebook : public BookTables {
 public:
  using Page = GameKa2::Ka2PbRequest::PbMode;
  explicit Notebook(Menus& menus);

  /// Until the player closes it, or goes on elsewhere.
  void Open(Page page = Page::Top);
  /// Until the player hands over something that was learned: its row. None to hear the question again. Begins at the
  /// one that was looked at before, and tells the last one.
  const Line* AskForClue(const Line*& looked);

 private:
  static constexpr float turning = 0.3f;  // seconds
  static constexpr Rgb ink{0x12, 0x3B, 0x36}, paleInk{0x2F, 0x7A, 0x68};
  static constexpr Area leaf = FrontLayout::RightPage;

  void Allow();  // what the pages may offer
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
  bool DrawGround(Canvas& canvas, Pictures& pictures) const;
  bool WantsBack() const { return frames_.IsPressed(Game::KaCtrl::CtrlMenuBack); }
  void DrawHill(const Line* chosen, Canvas& canvas, Pictures& pictures) const;
  void DrawPet(const Pet& pet, Canvas& canvas, Pictures& pictures) const;

  // People, and what the conductor has learnt: NotebookPeople.cpp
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
  bool isAlone_ = false;          // whoever comes for the map or the log is then back in the room
  bool isTurning_ = false;        // from one page to another
  const Line* given_ = nullptr;   // to whom the player speaks, once the book is closed
  bool wantsRules_ = false;       // of the game, once the book is closed
  const Line* clue_ = nullptr;    // that the story asked for, once it has it
  const Line* looked_ = nullptr;  // at this one
  bool isAsked_ = false;          // for one: there is no way back without it
};

}  // namespace Kas::Standin
