#pragma once

#include "content/Resource.h"
#include "engine/ui/Button.h"
#include "screens/parts/Ka2GalleryMenu.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Title 2's vending machine: a list of gifts with prices and, after buying, a moment that shows the gift.
class Ka2VendingMachineView : public CoreModeView<&Game::UpdateFrame::Ka2AdvVending> {
 public:
  FIELD(Ref<Ka2GalleryMenu>, Menu);
  FIELD(Ref<Button>, OkButton);
  FIELD(Ref<Label>, GrumboMedal);             // how many tokens the player has
  FIELD(Ref<Kas::CanvasGroup>, CanvasGroup);  // holds everything except the moment
  FIELD(Ref<Image>, ItemImage);
  FIELD(Ref<UIPlayable>, MomentPlayable);  // plays the moment; its object is inactive otherwise

  SETTING(bool, LogEnabled, false);

  METHOD(OnClickOk);
  METHOD(OnClickGetItemMomentBackground);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;

  void ListItems(const std::vector<GameKa2::Ka2GalleryItem>& items);
  void ShowMoment();
  void CloseMoment();

  std::vector<int> itemIds_;  // the gifts' item numbers, indexed by their rows' ids
  RcObject<Sprite> picture_;
};

}  // namespace Kas
