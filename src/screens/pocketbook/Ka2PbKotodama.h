#pragma once

#include "engine/ui/Button.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "protocol/game_ka2/PocketbookLists.h"
#include "screens/pocketbook/BookList.h"
#include "ui/GameViewChild.h"

namespace Kas {

/// The clues (tickets) that the player has found in title 2, as a list with a detail page about each. The same page is
/// used when the story asks for a clue. The core's mode says whether the list or a detail page is open. The core also
/// moves the cursor.
class Ka2PbKotodama : public Ka2PocketbookViewChild<enum GameKa2::Ka2PbKotodama::Mode> {
 public:
  FIELD(Ref<BookList>, List);
  FIELD(Ref<Button>, ButtonPosting);
  FIELD(Ref<Object>, SelectWidget);      // shown while the story asks for a clue
  FIELD(Ref<Object>, BackToListButton);  // shown on a detail page while the story asks, instead of the back button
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
  void Disabled() override { pendingTitle_.clear(); }  // it was only meant for this visit
  void Fill(const GameKa2::Ka2KotodamaInfoList& list);
  void SetDetailView(const GameKa2::Ka2KotodamaDetail& detail);

 private:
  using Mode = enum GameKa2::Ka2PbKotodama::Mode;
  Mode GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  BackButtonHandler::Predicate GetCanClickBackButton() override;

  void ShowTitle();
  void SendArrowClicks();

  std::string pendingTitle_;  // sent by the core before its cursor reaches the entry
  int cursor_ = 0;            // index of the chosen row
  bool clickLeft_ = false, clickRight_ = false;
};

}  // namespace Kas
