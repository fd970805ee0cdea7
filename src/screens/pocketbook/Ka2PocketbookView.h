#pragma once

#include "screens/pocketbook/BookView.h"
#include "screens/pocketbook/Ka2PbSystem.h"
#include "screens/pocketbook/Ka2PbTop.h"

namespace Kas {

/// Title 2's handbook: shows the page that the core names.
class Ka2PocketbookView : public BookView {
 public:
  using PageNumber = GameKa2::Ka2PocketBook::Mode;

  FIELD(Ref<Ka2PbTop>, Top);
  FIELD(Ref<Ka2PbSystem>, System);

  SETTING(bool, LogEnabled, false);

  bool KeepsScreenOn() const override { return keepsScreenOn_; }
  /// Of backgrounds that have one: 1 by day, 2 by night, 0 when the story has no time.
  int GetTimeMode() const;
  /// From the map: leaves the book by its first page, and then the place where the player is.
  METHOD(PbCloseAndLeaveArea);

 private:
  struct Page {
    std::initializer_list<PageNumber> Numbers;
    Ref<GameViewChild> Child;
  };
  /// In the order in which they are updated. The last one that is shown decides on the back button.
  std::vector<Page> GetPages() const;

  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void ShowPages(const Game::UpdateFrame& frame);
  void Open(PageNumber number);
  Task LeaveArea();

  int openPage_ = -1;
  int time_ = 0;  // of the story's day
  bool keepsScreenOn_ = false;
};

}  // namespace Kas
