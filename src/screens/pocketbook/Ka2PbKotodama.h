#pragma once

#include "engine/ui/Button.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "protocol/game_ka2/PocketbookLists.h"
#include "screens/pocketbook/BookList.h"
#include "ui/GameViewChild.h"

namespace Kas {

/// What the player has learned in title 2, as a list; each truth has a leaf. The same page serves to hand one to the
/// story. The core leads through the page, mode by mode, and moves its cursor.
class Ka2PbKotodama : public Ka2PocketbookViewChild<enum GameKa2::Ka2PbKotodama::Mode> {
 public:
  FIELD(Ref<BookList>, List);
  FIELD(Ref<Button>, ButtonPosting);
  FIELD(Ref<Object>, SelectWidget);  // shown while one is chosen
  FIELD(Ref<Object>, WayToList);     // from a leaf, where the story lets nobody leave the page
  FIELD(Ref<ScrollView>, KotodamaDetailView);
  FIELD(std::vector<Ref<Label>>, KotodamaDetailTexts);

  METHOD(OnClickListButton, Object& row);
  METHOD(OnClickDetail);
  METHOD(OnClickPosting);
  METHOD(OnClickQuestion);
  METHOD(OnDetailBackClick);
  METHOD(OnClickLeft);
  METHOD(OnClickRight);

  bool IsSelectMode = false;

  void UpdateView(const Game::UpdateFrame& frame) override;
  void Disabled() override { title_.clear(); }  // it was for this visit
  void Fill(const GameKa2::Ka2KotodamaInfoList& list);
  void SetDetailView(const GameKa2::Ka2KotodamaDetail& detail);

 private:
  using Mode = enum GameKa2::Ka2PbKotodama::Mode;
  Mode GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  BackButtonHandler::Predicate GetCanClickBackButton() override;

  void ShowTitle();
  void SendTurns();

  std::string title_;  // which the core has told, before its cursor comes there
  int cursor_ = 0;     // the chosen row's place
  bool clickLeft_ = false, clickRight_ = false;
};

}  // namespace Kas
