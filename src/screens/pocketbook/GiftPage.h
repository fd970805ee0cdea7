#pragma once

#include "protocol/game/FrameRequest.h"
#include "protocol/game/PocketbookLists.h"
#include "screens/pocketbook/BookList.h"
#include "ui/GameViewChild.h"
#include "ui/TapPause.h"

namespace Kas {

/// The page of gifts: a list, and a detail page about each gift. A gift can also be given to somebody. The page itself
/// switches between list and detail page, and notifies the core. Both titles' handbooks use it.
class GiftPage : public GameViewChild {
 public:
  FIELD(Ref<BookList>, List);
  FIELD(Ref<Animator>, GiveButton, None);  // of the button that gives a gift; flag "Missing": there is nothing to give

  METHOD(OnClickListButton, Object& row);
  METHOD(OnClickOkButton);
  METHOD(OnClickPosting);
  METHOD(OnClickLeftItemButton);
  METHOD(OnClickRightItemButton);

  void Enabled() override { pause_.Begin(0.6); }
  void Update() override;

 protected:
  using Request = Game::PresentViewRequest;
  virtual void Send(const Request& request) = 0;
  virtual void Leave() = 0;    // called when the player goes back from the list
  virtual void OnGiven() = 0;  // called when the chosen gift has been given
  virtual void Select(int id);

  TapPause pause_;

 private:
  void OnBackClick() override;
  void OnAnimationEndBySelectCursorFlash();
  void Turn(Game::KaCtrl control);
  Ref<BookRow> FindGift() const;  // the selected one, if it can be given now
  void GoToOpenRow();
};

}  // namespace Kas
