#pragma once

#include "screens/pocketbook/GiftPage.h"

namespace Kas {

/// Title 1's page of gifts. The book has two of these pages: the second one is used to choose a gift for somebody.
class PbPresent : public GiftPage {
 public:
  FIELD(Ref<UIPlayable>, Playable);  // of the page; its clip "Close" calls OnAnimationEndByClose at the end

  METHOD(OnAnimationEndByClose);

  void Enabled() override;
  void Fill(const Game::PresentInfoList& list);
  void SetDetailView(const Game::PresentDetail& detail) {
    List->PreloadText(detail.Id, detail.Desc);
    List->SetText(detail.Id, detail.Desc);
  }

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void Send(const Request& request) override;
  void Leave() override;
  void OnGiven() override;
  void Close();
};

}  // namespace Kas
