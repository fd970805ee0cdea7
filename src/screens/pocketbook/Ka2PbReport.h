#pragma once

#include "engine/ui/Button.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "protocol/game_ka2/Reports.h"
#include "screens/pocketbook/BookList.h"
#include "ui/GameViewChild.h"
#include "ui/TapPause.h"

namespace Kas {

/// The page about the people whom the player has met in title 2. The core draws what is known about each of them. The
/// first one is the player, who also has a list of skills, with a detail page about each. This page itself switches
/// between these views, and notifies the core.
class Ka2PbReport : public Ka2PocketbookViewChild<enum GameKa2::Ka2PbReport::Mode> {
 public:
  // One of these four is shown.
  FIELD(Ref<Object>, ReportIconView);
  FIELD(Ref<Object>, ReportDetailView);
  FIELD(Ref<Object>, ReportSkillListWidget);
  FIELD(Ref<Object>, ReportSkillDetailWidget);

  FIELD(std::vector<Ref<Button>>, Faces);   // in the order of the people
  FIELD(std::vector<Ref<Object>>, Others);  // one for each further person, shown once they are known
  FIELD(Ref<Image>, Photograph);            // of the person who is shown
  FIELD(std::string, Photographs);
  FIELD(Ref<Object>, ButtonSkillList);
  FIELD(Ref<Button>, PreviousPage, None);  // these two turn the pages about a person
  FIELD(Ref<Button>, FollowingPage, None);
  FIELD(Ref<BookList>, List);  // of skills
  FIELD(Ref<Object>, Gauges);  // holds the next two, whose widths the core sends
  FIELD(Ref<Rect>, GaugeHp);
  FIELD(Ref<Rect>, GaugeSp);

  METHOD(OnClickIconButton, int person);  // counts from 0; -1 is the person who teaches skills
  METHOD(OnClickPageButton, int step);
  METHOD(OnClickSkillButton);
  METHOD(OnClickListButton, Object& row);

  void Enabled() override;
  void UpdateView(const Game::UpdateFrame& frame) override;
  void Fill(const GameKa2::Ka2ReportSkillInfoList& list);
  void SetDetailView(const GameKa2::Ka2ReportSkillDetail& detail);
  void SetGauge(const GameKa2::Ka2ReportGaugeInfo& gauge);

 private:
  using Mode = enum GameKa2::Ka2PbReport::Mode;
  enum class View { Icons, Detail, SkillList, SkillDetail };

  Mode GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void OnBackClick() override;
  void OpenSkills();
  void SwitchTo(View view, double seconds);
  Task ShowLater(double seconds);
  void ShowView();
  void ShowKnownPeople(const Game::UpdateFrame& frame);
  void UpdatePageArrows(bool isLast);  // shows the arrows to other pages

  View view_ = View::Icons;
  int page_ = 0;                    // index of the open page about a person
  bool pomeliEnable_ = false;       // skills can be seen
  bool hasReceivedGauges_ = false;  // the core has sent the gauges since the last frame
  TapPause pause_;
  TapPause backPause_;
};

}  // namespace Kas
