#pragma once

#include "screens/pocketbook/BookView.h"
#include "screens/pocketbook/Ka2PbBacklog.h"
#include "screens/pocketbook/Ka2PbKotodama.h"
#include "screens/pocketbook/Ka2PbMap.h"
#include "screens/pocketbook/Ka2PbPet.h"
#include "screens/pocketbook/Ka2PbPresent.h"
#include "screens/pocketbook/Ka2PbRegulation.h"
#include "screens/pocketbook/Ka2PbReport.h"
#include "screens/pocketbook/Ka2PbReportSkillEx.h"
#include "screens/pocketbook/Ka2PbSystem.h"
#include "screens/pocketbook/Ka2PbTop.h"

namespace Kas {

/// Title 2's handbook: shows the page that the core selects.
class Ka2PocketbookView : public BookView {
 public:
  using PageNumber = GameKa2::Ka2PocketBook::Mode;

  FIELD(Ref<Ka2PbTop>, Top);
  FIELD(Ref<Ka2PbMap>, Map);
  FIELD(Ref<Ka2PbKotodama>, Kotodama);
  FIELD(Ref<Ka2PbPresent>, Present);
  FIELD(Ref<Ka2PbReport>, Report);
  FIELD(Ref<Ka2PbReportSkillEx>, ReportSkillEx);
  FIELD(Ref<Ka2PbRegulation>, Regulation);
  FIELD(Ref<Ka2PbPet>, Pet);
  FIELD(Ref<Ka2PbSystem>, System);
  FIELD(Ref<Ka2PbBacklog>, Backlog);

  SETTING(bool, LogEnabled, false);

  bool KeepsScreenOn() const override { return keepsScreenOn_; }
  /// Returns the variant of backgrounds for the time of day: 1 by day, 2 by night, 0 if the story has no time.
  int GetTimeMode() const;
  /// Called by the map: closes the book by its first page, and then leaves the place where the player is.
  METHOD(PbCloseAndLeaveArea);

 private:
  Ref<GameViewChild> FindPage(PageNumber number) const;  // none when the book is closed

  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void ShowPages(const Game::UpdateFrame& frame);
  void Open(PageNumber number, GameViewChild& page);
  Task LeaveArea();

  int openPage_ = -1;
  int timeOfDay_ = 0;  // the story's time of day
  bool keepsScreenOn_ = false;
};

}  // namespace Kas
