#pragma once

#include "protocol/game_ka2/PocketbookLists.h"
#include "screens/pocketbook/GiftPage.h"

namespace Kas {

/// Title 2's page of gifts. The same page is used to choose a gift for somebody.
class Ka2PbPresent : public GiftPage {
 public:
  FIELD(Ref<Object>, SelectWidget);  // shown while the player has to choose a gift for somebody

  METHOD(OnClickMessage);  // goes back to the story's message, without a gift

  bool IsSelect = false;

  void Enabled() override;
  void UpdateView(const Game::UpdateFrame& frame) override;
  void Fill(const GameKa2::Ka2PresentInfoList& list);
  void SetDetailView(const GameKa2::Ka2PresentDetail& detail);

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void Send(const Request& request) override;
  void Leave() override;
  void OnGiven() override;
  void Select(int id) override;

  bool isLeaving_ = false;
};

}  // namespace Kas
