#pragma once

#include "protocol/game/FrameRequest.h"
#include "protocol/game/PocketbookLists.h"
#include "screens/pocketbook/BookList.h"
#include "ui/GameViewChild.h"
#include "ui/TapPause.h"

namespace Kas {

/// The gifts, as a list; each has a leaf. A gift can be chosen for somebody. The page turns by itself, and tells the
/// core. Both titles' handbooks use it.
class GiftPage : public GameViewChild {
 public:
  FIELD(Ref<BookList>, List);
  FIELD(Ref<Animator>, Giver, None);  // its button looks "Missing" while there is nothing to give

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
  virtual void Leave() = 0;  // the player goes back from the list
  virtual void Hand() = 0;   // the chosen gift has been given
  virtual void Select(int id);

  TapPause pause_;

 private:
  void OnBackClick() override;
  void OnAnimationEndBySelectCursorFlash();
  void Turn(Game::KaCtrl control);
  Ref<BookRow> FindGift() const;  // that can be given now
  void GoToOpenRow();
};

}  // namespace Kas
