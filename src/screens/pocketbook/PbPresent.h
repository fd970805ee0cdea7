#pragma once

#include "screens/pocketbook/GiftPage.h"

namespace Kas {

/// Title 1's gifts. There are two of these pages: in the second one a gift is chosen for somebody.
class PbPresent : public GiftPage {
 public:
  FIELD(Ref<UIPlayable>, Playable);  // the page's; "Close" ends with OnAnimationEndByClose

  METHOD(OnAnimationEndByClose);

  void Enabled() override;
  void Fill(const Game::PresentInfoList& list);
  void SetDetailView(const Game::PresentDetail& detail) {
    List->Foretell(detail.Id, detail.Desc);
    List->Tell(detail.Id, detail.Desc);
  }

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void Send(const Request& request) override;
  void Leave() override;
  void Hand() override;
  void Close();
};

}  // namespace Kas
