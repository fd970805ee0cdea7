#pragma once

#include "engine/ui/Button.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "protocol/game_ka2/Reports.h"
#include "screens/pocketbook/BookList.h"
#include "ui/GameViewChild.h"
#include "ui/TapPause.h"

namespace Kas {

/// The people whom the player has met in title 2, and what is known of each, which the core draws. The first of them is
/// the player, whose skills are a list with leaves. The page turns by itself, and tells the core.
class Ka2PbReport : public Ka2PocketbookViewChild<enum GameKa2::Ka2PbReport::Mode> {
 public:
  // One of these four is shown.
  FIELD(Ref<Object>, ReportIconView);
  FIELD(Ref<Object>, ReportDetailView);
  FIELD(Ref<Object>, ReportSkillListWidget);
  FIELD(Ref<Object>, ReportSkillDetailWidget);

  FIELD(std::vector<Ref<Button>>, Faces);   // in the order of the people
  FIELD(std::vector<Ref<Object>>, Others);  // follow them, where a story has so many
  FIELD(Ref<Image>, Photograph);            // of whom is read about
  FIELD(std::string, Photographs);
  FIELD(Ref<Object>, ButtonSkillList);
  FIELD(Ref<Button>, PreviousPage, None);  // of what is known of a person
  FIELD(Ref<Button>, FollowingPage, None);
  FIELD(Ref<BookList>, List);  // of skills
  FIELD(Ref<Object>, Gauges);  // holds these two, whose widths the core gives
  FIELD(Ref<Rect>, GaugeHp);
  FIELD(Ref<Rect>, GaugeSp);

  METHOD(OnClickIconButton, int person);  // from 0; -1 is who teaches skills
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
  void Turn(View view, double seconds);
  Task ShowLater(double seconds);
  void ShowView();
  void ShowWhoIsKnown(const Game::UpdateFrame& frame);
  void ShowWays(bool isLast);  // to other pages

  View view_ = View::Icons;
  int page_ = 0;               // of what is known of a person
  bool pomeliEnable_ = false;  // skills can be seen
  bool isDispGauge_ = false;   // the core has sent them since the last frame
  TapPause pause_;
  TapPause backPause_;
};

}  // namespace Kas
