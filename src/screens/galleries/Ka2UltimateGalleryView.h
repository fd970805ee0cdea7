#pragma once

#include "screens/galleries/FullPicture.h"
#include "screens/parts/Ka2GalleryMenu.h"
#include "ui/BaseGameView.h"

namespace Kas {

enum class Ka2UltimateMode { None, PreEnter, Enter, Select, BuyWindowOpen, BuyWindowSelect, FullScreen, Exit };

/// Title 2's gallery of the finest pictures, which are bought with tokens. The core opens the gallery and sells the
/// pictures; this screen does the rest.
class Ka2UltimateGalleryView : public BaseGameView<Ka2UltimateMode> {
 public:
  FIELD(Ref<Ka2GalleryMenu>, Menu);
  FIELD(Ref<Image>, Thumbnail);
  FIELD(Ref<FullPicture>, Picture);
  FIELD(Ref<Label>, GrumboMedal);  // how many tokens the player has
  SETTING(bool, LogEnabled, false);

  METHOD(OnClick);

 private:
  Ka2UltimateMode GetMode(const Game::UpdateFrame&) override { return currentMode_; }
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void EnterMode(Ka2UltimateMode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(Ka2UltimateMode mode, const Game::UpdateFrame& frame) override;
  void Process(Ka2UltimateMode mode, const Game::UpdateFrame& frame) override;

  void GoBack();
  std::vector<MenuItemData> CreateMenuItems(const Game::UpdateFrame& frame);
  void ShowMedals(const Game::UpdateFrame& frame);
  void ShowThumbnail();

  Ka2UltimateMode currentMode_{};
  int selectId_ = -1;
  std::map<int, bool> viewableList_;  // whether a picture was bought, by its id
};

}  // namespace Kas
