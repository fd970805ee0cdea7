#pragma once

#include "protocol/game/Pocketbook.h"
#include "standin/BookTables.h"
#include "standin/Menus.h"

namespace Kas::Standin {

/// The first title's handbook. The front end shows its pages, this fills them from the story's tables and turns them.
class Handbook : public BookTables {
 public:
  using Page = Game::PbRequest::PbMode;
  /// The eight houses' blues, from the palest, and the ninth.
  static constexpr Rgb Blues[] = {{0xD5, 0xE5, 0xE4}, {0xB9, 0xD3, 0xD8}, {0x98, 0xBE, 0xCB},
                                  {0x76, 0xA4, 0xBC}, {0x55, 0x85, 0xA8}, {0x3C, 0x67, 0x92},
                                  {0x29, 0x4C, 0x7B}, {0x1B, 0x34, 0x63}, {0x14, 0x1F, 0x45}};

  explicit Handbook(Menus& menus);

  /// Until the player closes it, or goes on elsewhere.
  void Open(Page page = Page::Top);
  /// Until the player hands over something that was learned: its row. None: the question is to be heard again.
  const Line* AskForClue(std::string_view question);

 private:
  using ListMode = enum Game::Ka1PbCommon::Mode;

  void Allow();  // what the pages may offer
  Page Show(Page page);
  Page ShowTop();
  Page ShowSystem();
  Page ShowLog();
  Page ShowPlain();  // until the player goes back
  Page ShowClues();
  Page ShowGifts();
  Page ShowPeople();
  Page ShowRules();
  Page ShowMap();
  template <class Request, class ShowEntry>
  Page ShowList(ListMode& mode, const std::vector<int>& ids, ShowEntry showEntry,
                const std::function<bool(size_t at)>& take = {});

  void DrawPerson(const std::string& person, size_t page, Canvas& canvas) const;
  bool WantsBack();
  void GoOut();

  Menus& menus_;
  Frames& frames_;
  Game::UpdateFrame& state_;
  const Line* given_ = nullptr;  // to whom the player speaks, once the book is closed
  bool wantsRules_ = false;      // of the game, once the book is closed
  const Line* clue_ = nullptr;   // that the story asked for, once it has it
  std::string question_;         // for what the story asks
  bool isAsked_ = false;         // for one: there is no way back without it
  bool hasGoneBack_ = false;     // until the button is let go: pages send a request beside it
};

}  // namespace Kas::Standin
