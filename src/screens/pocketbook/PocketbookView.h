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

/// Title 1's handbook: shows the page that the core names, and says when the button that opens it is there.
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
  FIELD(Ref<Object>, Ground);  // lies over the story while one page makes way for another

  SETTING(bool, LogEnabled, false);

  void LateUpdate() override;
  bool KeepsScreenOn() const override { return keepsScreenOn_; }
  /// The page that goes now leads back to the story.
  void EndReading() { isReading_ = false; }
  /// From the map: leaves the book by its first page, and then the place where the player is.
  METHOD(PbCloseAndLeaveArea);

 private:
  struct Page {
    int Number;
    Ref<GameViewChild> Child;
    bool GivesBackBackButton = false;  // when another one is shown
  };
  /// In the order in which they are updated. The last one that is shown decides on the back button.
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
