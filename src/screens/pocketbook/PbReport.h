#pragma once

#include "protocol/game/PocketbookLists.h"
#include "screens/parts/PersonName.h"
#include "screens/pocketbook/BookList.h"
#include "screens/pocketbook/BookPage.h"
#include "ui/TapPause.h"

namespace Kas {

/// A person's name and star, in a row of the list or next to what is known about them.
class ReportInfoParam : public Component {
 public:
  FIELD(Ref<PersonName>, NameImage);
  FIELD(Ref<Object>, StarImage);

  using ReportInfo = Game::ReportInfoList::ReportInfo;
  ReportInfo Info;

  void Show(const ReportInfo& info);
};

/// The people whom the player has met, as a list. The core draws the detail page about each of them.
class PbReport : public BookPage {
 public:
  FIELD(Ref<BookList>, List);
  FIELD(std::vector<Ref<ReportInfoParam>>, Headers);  // about the chosen person
  FIELD(Ref<Object>, TapGuideObject);                 // the button to the next page of the details, if there is one

  METHOD(OnClickListButton, Object& row);
  METHOD(OnClickOkButton);
  METHOD(OnClickPageButton);
  METHOD(OnClickLeftButton);
  METHOD(OnClickRightButton);

  void Enabled() override;
  void Fill(const Game::ReportInfoList& list);
  void SetSelectChara(int id);

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void OnBackClick() override;
  void Choose(int id);
  void OnAnimationEndBySelectCursorFlash();

  bool isDetailOpen_ = false;  // also if it is about to open
  TapPause pause_{0.4};
};

}  // namespace Kas
