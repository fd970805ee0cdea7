#pragma once

#include "protocol/game/FrameRequest.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "protocol/game_ka2/Reports.h"
#include "screens/pocketbook/BookList.h"
#include "screens/pocketbook/SkillInfoParam.h"
#include "ui/GameViewChild.h"
#include "ui/TapPause.h"

namespace Kas {

/// Where skills are learnt, for a price: a list, a leaf about each, and a question before it is paid. The page turns by
/// itself, and tells the core, which sends the list anew.
class Ka2PbReportSkillEx : public GameViewChild {
 public:
  FIELD(Ref<BookList>, List);
  FIELD(Ref<CanvasGroup>, Input);  // everything but the question
  FIELD(Ref<SkillInfoParam>, DetailHeader);
  FIELD(Ref<Object>, Learn);  // the button, while there's something to learn
  FIELD(Ref<Object>, ConfirmWidget);
  FIELD(Ref<Label>, GrumboMedal);             // how many tokens the player has
  FIELD(std::vector<Ref<Object>>, OfTokens);  // shown where these are what skills cost
  FIELD(Color, NameColor);                    // of what can be learnt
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
  void OpenLeaf();
  void Ask(bool isAsked);
  void Turn(Game::KaCtrl control);
  void GoBackToList();
  Task ShowBought();

  std::vector<LearnableSkill> skills_;
  int openRow_ = 0;         // whose leaf was shown last
  bool isRefused_ = false;  // the core's window tells why
  TapPause pause_{0.2};
  TapPause turning_;  // there is no way back before its end
};

}  // namespace Kas
