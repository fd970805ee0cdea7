#pragma once

#include "content/Resource.h"
#include "engine/ui/Button.h"
#include "screens/parts/Ka2GalleryMenu.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The machine on the platform: what it has, what it costs, and a moment for what came out.
class Ka2VendingMachineView : public CoreModeView<&Game::UpdateFrame::Ka2AdvVending> {
 public:
  FIELD(Ref<Ka2GalleryMenu>, Menu);
  FIELD(Ref<Button>, OkButton);
  FIELD(Ref<Label>, GrumboMedal);             // how many tokens the player has
  FIELD(Ref<Kas::CanvasGroup>, CanvasGroup);  // of all but the moment
  FIELD(Ref<Image>, ItemImage);
  FIELD(Ref<UIPlayable>, MomentPlayable);  // an object that is off outside that moment

  SETTING(bool, LogEnabled, false);

  METHOD(OnClickOk);
  METHOD(OnClickGetItemMomentBackground);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;

  void List(const std::vector<GameKa2::Ka2GalleryItem>& items);
  void ShowMoment();
  void CloseMoment();

  std::vector<int> itemIds_;  // of the presents, by their rows' ids
  RcObject<Sprite> picture_;
};

}  // namespace Kas
