#pragma once

#include "protocol/game/Pocketbook.h"
#include "standin/BookTables.h"
#include "standin/Menus.h"

namespace Kas::Standin {

/// Title 1's handbook: fills the pages that the front end shows from the story's tables, and turns them.
class Handbook : public BookTables {
 public:
  using Page = Game::PbRequest::PbMode;
  /// The blue of each of the story's eight houses, beginning with the palest, and the ninth blue.
  static constexpr Rgb Blues[] = {{0xD5, 0xE5, 0xE4}, {0xB9, 0xD3, 0xD8}, {0x98, 0xBE, 0xCB},
                                  {0x76, 0xA4, 0xBC}, {0x55, 0x85, 0xA8}, {0x3C, 0x67, 0x92},
                                  {0x29, 0x4C, 0x7B}, {0x1B, 0x34, 0x63}, {0x14, 0x1F, 0x45}};

  explicit Handbook(Menus& menus);

  /// Opens the book at a page. Returns when the player closes it or travels to another place.
  void Open(Page page = Page::Top);
  /// Lets the player choose a clue in the book, and returns its row; null if they want to hear the question again.
  const Line* AskForClue(std::string_view question);

 private:
  using ListMode = enum Game::Ka1PbCommon::Mode;

  void EnablePages();  // enables the pages that the story has
  Page Show(Page page);
  Page ShowTop();
  Page ShowSystem();
  Page ShowLog();
  Page ShowPlain();  // waits until the player goes back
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
  void ClosePage();

  Menus& menus_;
  Frames& frames_;
  Game::UpdateFrame& state_;
  const Line* chosenGift_ = nullptr;  // a gift to hand over once the book is closed
  bool wantsRules_ = false;           // the help opens once the book is closed
  const Line* clue_ = nullptr;        // the player's answer, if the story asked for a clue
  std::string question_;              // the story's question
  bool isChoosingClue_ = false;       // the story asks for a clue: there is no way back without one
  bool hasGoneBack_ = false;          // stays true until the button is released, as some pages also send a request
};

}  // namespace Kas::Standin
