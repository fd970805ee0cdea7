#pragma once

#include "engine/ui/Button.h"
#include "protocol/game/PocketbookLists.h"
#include "screens/pocketbook/BookList.h"
#include "screens/pocketbook/BookPage.h"

namespace Kas {

/// The clues (threads) that the player has found in title 1, as a list with a detail page about each. The book has two
/// of these pages: the second one is used when the story asks for a clue. The core's mode says whether the list or a
/// detail page is open.
class PbKotodama : public PocketbookViewChild<PbListMode> {
 public:
  FIELD(Ref<BookList>, List);
  FIELD(Ref<Button>, ButtonPosting, None);
  FIELD(Ref<CanvasGroup>, ListInput);  // takes touches while the core waits for a choice
  FIELD(Ref<CanvasGroup>, DetailInput);
  FIELD(Ref<UIPlayable>, Playable);  // of the page; its clip "Close" calls OnAnimationEndByClose at the end

  METHOD(OnClickListButton, Object& row);
  METHOD(OnClickDetail);
  METHOD(OnClickPosting);
  METHOD(OnClickLeft);
  METHOD(OnClickRight);
  METHOD(OnDetailBackClick);
  METHOD(OnAnimationEndByClose);

  void UpdateView(const Game::UpdateFrame& frame) override;
  void Fill(const Game::KotodamaInfoList& list);
  void SetDetailView(const Game::KotodamaDetail& detail);

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  PbListMode GetMode(const Game::UpdateFrame& frame) override { return frame.Ka1PbKotodama.Mode; }
  void EnterMode(PbListMode mode, const Game::UpdateFrame& frame) override;
  void EnterFrameOut() override { Playable->Play("Close"); }

  void Select(const BookRow& row);
  void GoBackToList();
};

}  // namespace Kas
