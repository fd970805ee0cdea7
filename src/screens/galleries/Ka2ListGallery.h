#pragma once

#include "engine/ui/Button.h"
#include "screens/parts/Ka2GalleryMenu.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The steps of title 2's galleries of evenings, movies and sketches. The core uses the same numbers for each of them.
enum class Ka2GalleryMode { Init, FrameInInit, FrameIn, Select, BuyWindow, Check, FrameOut };

/// The base of these galleries. The core decides on the current step. While the player selects, this class reports the
/// selected row to the core in every frame. Derived classes define how an item is viewed.
class Ka2ListGallery : public BaseGameView<Ka2GalleryMode> {
 public:
  FIELD(Ref<Ka2GalleryMenu>, Menu);
  FIELD(Ref<Button>, OkButton);
  FIELD(Ref<Label>, GrumboMedal);     // how many tokens the player has
  FIELD(Ref<Object>, LockedPicture);  // shown instead of an item that the player doesn't have yet
  FIELD(Ref<Image>, Thumbnail);       // of the chosen item
  FIELD(std::string, Thumbnails);     // an atlas, with a sprite for each id
  FIELD(Ref<Object>, Hint);           // says how to unlock the item, if it can't be bought

  METHOD(OnClickOk);

 protected:
  using Items = std::vector<GameKa2::Ka2GalleryItem>;
  virtual const Items& GetItems(const Game::UpdateFrame& frame) = 0;
  virtual void SendSelection(int select) = 0;  // `select` is the row's id plus 1
  virtual void BeginViewing() = 0;
  virtual void EndViewing() = 0;

  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void EnterMode(Ka2GalleryMode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(Ka2GalleryMode mode, const Game::UpdateFrame& frame) override;
  void Process(Ka2GalleryMode mode, const Game::UpdateFrame& frame) override;

 private:
  void ShowThumbnail(const Items& items);

  int shownId_ = -1;
};

/// A gallery whose items are played by the core. While one is played, the whole gallery is hidden.
class Ka2PlayedGallery : public Ka2ListGallery {
 public:
  FIELD(Ref<Object>, ButtonBackground);  // the page behind the list

 protected:
  void BeginViewing() override;
  void EndViewing() override;
  virtual void SetActiveAll(bool isActive);
};

}  // namespace Kas
