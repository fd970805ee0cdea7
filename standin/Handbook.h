#pragma once

#include "protocol/game/Pocketbook.h"
#include "standin/Menus.h"

namespace Kas::Standin {

/// The first title's handbook. The front end shows its pages, this fills them from the story's tables and turns them.
class Handbook {
 public:
  using Page = Game::PbRequest::PbMode;
  explicit Handbook(Menus& menus);

  /// Until the player closes it, or goes on elsewhere.
  void Open(Page page = Page::Top);

 private:
  using ListMode = enum Game::Ka1PbCommon::Mode;
  struct Entry {
    int Id;           // its place in the table, from 1
    const Line* Row;  // its text stands in the row "NAME."
  };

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
  Page ShowList(ListMode& mode, const std::vector<int>& ids, ShowEntry showEntry);

  std::vector<Entry> GetEntries(std::string_view table) const;
  std::string GetText(std::string_view table, const Line& row) const;
  std::vector<std::string> GetPeople() const;
  int GetNumber(std::string_view person) const;  // as the front end's pictures count them; 0 for others
  std::vector<std::string_view> GetPages(const std::string& person) const;  // that are open
  void DrawPerson(const std::string& person, size_t page, Canvas& canvas) const;
  static void WriteText(Canvas& canvas, std::string_view text, float x, float y, float width, Rgb color);
  bool WantsBack();

  Menus& menus_;
  Session& session_;
  Frames& frames_;
  Game::UpdateFrame& state_;
  bool hasGoneBack_ = false;  // until the button is let go: pages send a request beside it
};

}  // namespace Kas::Standin
