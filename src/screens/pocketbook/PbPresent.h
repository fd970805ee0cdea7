#pragma once

#include "protocol/game/FrameRequest.h"
#include "protocol/game/PocketbookLists.h"
#include "screens/pocketbook/BookList.h"
#include "screens/pocketbook/BookPage.h"
#include "ui/TapPause.h"

namespace Kas {

/// The gifts, as a list; each has a leaf. There are two of these pages: in the second one a gift is chosen for
/// somebody. The page turns by itself, and tells the core.
class PbPresent : public BookPage {
 public:
  FIELD(Ref<BookList>, List);
  FIELD(Ref<ScrollView>, PresentDetailView);
  FIELD(Ref<Label>, PresentDetailText);
  FIELD(Ref<UIPlayable>, Playable);  // the page's; "Close" ends with OnAnimationEndByClose

  METHOD(OnClickListButton, Object& row);
  METHOD(OnClickOkButton);
  METHOD(OnClickPosting);
  METHOD(OnClickLeftItemButton);
  METHOD(OnClickRightItemButton);
  METHOD(OnAnimationEndBySelectCursorFlash);
  METHOD(OnAnimationEndByClose);

  void Enabled() override;
  void Fill(const Game::PresentInfoList& list);
  void SetDetailView(const Game::PresentDetail& detail);

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void OnBackClick() override;
  void Select(int id);
  void Turn(Game::KaCtrl control);
  Task GoBackToList();

  int openId_ = 0;           // whose leaf was shown last
  bool isLeafOpen_ = false;  // or about to be
  TapPause pause_;
};

}  // namespace Kas
