#pragma once

#include "engine/ui/Button.h"
#include "protocol/game/PocketbookLists.h"
#include "screens/pocketbook/BookList.h"
#include "screens/pocketbook/BookPage.h"

namespace Kas {

/// What the player has learned, as a list; each entry has a leaf. There are two of these pages: in the second one an
/// entry is chosen and handed to the story. The core leads through the page, mode by mode.
class PbKotodama : public PocketbookViewChild<PbListMode> {
 public:
  FIELD(Ref<BookList>, List);
  FIELD(Ref<Button>, ButtonPosting, None);
  FIELD(Ref<CanvasGroup>, ListInput);  // takes touches while the core waits for a choice
  FIELD(Ref<CanvasGroup>, DetailInput);
  FIELD(Ref<UIPlayable>, Playable);  // the page's; "Close" ends with OnAnimationEndByClose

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
