#pragma once

#include "screens/pocketbook/BookView.h"
#include "screens/pocketbook/PbBacklog.h"
#include "screens/pocketbook/PbKotodama.h"
#include "screens/pocketbook/PbMap.h"
#include "screens/pocketbook/PbOption.h"
#include "screens/pocketbook/PbPresent.h"
#include "screens/pocketbook/PbRegulation.h"
#include "screens/pocketbook/PbReport.h"
#include "screens/pocketbook/PbSystem.h"
#include "screens/pocketbook/PbTop.h"

namespace Kas {

/// Title 1's handbook. It shows the page that the core selects, and decides when the button for the handbook is shown.
class PocketbookView : public BookView {
 public:
  FIELD(Ref<Kas::PbTop>, PbTop);
  FIELD(Ref<PbMap>, Map);
  FIELD(Ref<PbKotodama>, Kotodama);
  FIELD(Ref<PbKotodama>, KotodamaSelect);
  FIELD(Ref<PbPresent>, Present);
  FIELD(Ref<PbPresent>, PresentSelect);
  FIELD(Ref<PbReport>, Report);
  FIELD(Ref<PbRegulation>, Regulation);
  FIELD(Ref<PbSystem>, System);
  FIELD(Ref<PbBacklog>, Backlog);
  FIELD(Ref<PbOption>, Option);
  FIELD(Ref<Object>, Backdrop);  // covers the story while one page replaces another

  SETTING(bool, LogEnabled, false);

  void LateUpdate() override;
  bool KeepsScreenOn() const override { return keepsScreenOn_; }
  /// Call this when the closing page leads back to the story, not to another page.
  void EndReading() { isReading_ = false; }
  /// Called by the map: waits for the book's first page, closes the book there, and then leaves the player's place.
  METHOD(PbCloseAndLeaveArea);

 private:
  struct Page {
    int Number;
    Ref<GameViewChild> Child;
    bool ReleasesBackButton = false;  // leaves the back button to other screens once another page opens
  };
  /// Returns the pages in the order in which they are updated. The last visible page decides on the back button.
  std::vector<Page> GetPages(bool isSelectMode) const;

  int GetMode(const Game::UpdateFrame& frame) override { return frame.PbState.Current; }
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int page, const Game::UpdateFrame& frame) override;
  bool ShowsMenuButton(const Game::UpdateFrame& frame) const;
  void Open(const Game::UpdateFrame& frame);
  Task LeaveArea();

  int openPage_ = -1;
  bool isReading_ = false;  // from the first page on, until the book is closed
  bool keepsScreenOn_ = false;
};

}  // namespace Kas
