#pragma once

#include "protocol/game/FrameRequest.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "protocol/game_ka2/Reports.h"
#include "screens/pocketbook/BookList.h"
#include "screens/pocketbook/SkillInfoParam.h"
#include "ui/GameViewChild.h"
#include "ui/TapPause.h"

namespace Kas {

/// The page where skills are bought: a list, a detail page about each skill, and a question before the player pays. The
/// page itself switches between them, and notifies the core, which sends the list again after each purchase.
class Ka2PbReportSkillEx : public GameViewChild {
 public:
  FIELD(Ref<BookList>, List);
  FIELD(Ref<CanvasGroup>, Input);  // everything but the question
  FIELD(Ref<SkillInfoParam>, DetailHeader);
  FIELD(Ref<Object>, Learn);  // the button that learns the skill, shown if it hasn't been learned yet
  FIELD(Ref<Object>, ConfirmWidget);
  FIELD(Ref<Label>, GrumboMedal);                 // how many tokens the player has
  FIELD(std::vector<Ref<Object>>, TokenObjects);  // shown if skills are paid for with tokens
  FIELD(Color, NameColor);                        // of skills that can be learned
  FIELD(Color, OwnedColor);

  METHOD(OnClickListButton, Object& row);
  METHOD(OnClickDetail);
  METHOD(OnClickBuy);
  METHOD(OnClickConfirmYes);
  METHOD(OnClickConfirmNo);
  METHOD(OnClickLeft);
  METHOD(OnClickRight);

  void Enabled() override;
  void UpdateView(const Game::UpdateFrame& frame) override;
  void Fill(const GameKa2::Ka2ReportSkillExInfoList& list);
  void SetDetailView(const GameKa2::Ka2ReportSkillExDetail& detail);

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void OnBackClick() override;
  void OpenDetail();
  void ShowQuestion(bool isShown);
  void Turn(Game::KaCtrl control);
  void GoBackToList();
  Task ReturnAfterPurchase();

  std::vector<LearnableSkill> skills_;
  int openRow_ = 0;         // the row whose detail page was shown last
  bool isRefused_ = false;  // the core has refused a purchase, and shows a window that says why
  TapPause pause_{0.2};
  TapPause backPause_;  // the back button is hidden until it ends
};

}  // namespace Kas
