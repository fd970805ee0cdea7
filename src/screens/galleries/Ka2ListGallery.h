#pragma once

#include "engine/ui/Button.h"
#include "screens/parts/Ka2GalleryMenu.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The steps of title 2's galleries of evenings, films and sketches, numbered as the core does for each of them.
enum class Ka2GalleryMode { Init, FrameInInit, FrameIn, Select, BuyWindow, Check, FrameOut };

/// What these galleries share: the core leads through them, and is told all the time which row is chosen. Each adds how
/// a thing is looked at.
class Ka2ListGallery : public BaseGameView<Ka2GalleryMode> {
 public:
  FIELD(Ref<Ka2GalleryMenu>, Menu);
  FIELD(Ref<Button>, OkButton);
  FIELD(Ref<Label>, GrumboMedal);  // how many medals the player has
  FIELD(Ref<Object>, Wrapped);     // in place of what isn't the player's yet
  FIELD(Ref<Image>, Thumbnail);    // of the chosen thing
  FIELD(std::string, Thumbnails);  // an atlas, with a sprite for each id
  FIELD(Ref<Object>, Hint);        // how it opens, if it can't be bought

  METHOD(OnClickOk);

 protected:
  using Items = std::vector<GameKa2::Ka2GalleryItem>;
  virtual const Items& GetItems(const Game::UpdateFrame& frame) = 0;
  virtual void TellSelection(int select) = 0;  // the row's id plus 1
  virtual void BeginCheck() = 0;
  virtual void EndCheck() = 0;

  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void EnterMode(Ka2GalleryMode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(Ka2GalleryMode mode, const Game::UpdateFrame& frame) override;
  void Process(Ka2GalleryMode mode, const Game::UpdateFrame& frame) override;

 private:
  void ShowThumbnail(const Items& items);

  int shownId_ = -1;
};

/// Where the core plays the thing itself: all of the gallery gives way to it.
class Ka2PlayedGallery : public Ka2ListGallery {
 public:
  FIELD(Ref<Object>, ButtonBackground);  // the page behind the list

 protected:
  void BeginCheck() override;
  void EndCheck() override;
  virtual void SetActiveAll(bool isActive);
};

}  // namespace Kas
