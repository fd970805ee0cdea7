#pragma once

#include "engine/ui/CanvasGroup.h"
#include "protocol/master/Master.h"
#include "screens/galleries/Evenings.h"
#include "screens/parts/Ka2GalleryMenu.h"
#include "ui/BaseGameView.h"

namespace Kas {

enum class Ka2FriendshipMode { None, PreEnter, Enter, Select, Play, Exit };

/// Title 2's evenings with one person, five for each, which open as a friendship grows. The core opens the gallery and
/// plays them; the rest is this screen's.
class Ka2FriendshipGalleryView : public BaseGameView<Ka2FriendshipMode> {
 public:
  FIELD(Ref<Ka2GalleryMenu>, Menu);
  FIELD(Ref<Image>, Thumbnail);  // the chosen row's person
  FIELD(Ref<Kas::CanvasGroup>, CanvasGroup);
  SETTING(bool, LogEnabled, false);

  METHOD(OnClick);

  void Created() override;

 private:
  enum class PlayMode { None, Wait, Play };  // the core's
  struct Evening {
    const Master::ShinmitsuGallery* Person;
    int Number;  // of the person's evenings, from 0
    bool IsOpen;
  };

  Ka2FriendshipMode GetMode(const Game::UpdateFrame&) override { return currentMode_; }
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void EnterMode(Ka2FriendshipMode mode, const Game::UpdateFrame& frame) override;
  void Process(Ka2FriendshipMode mode, const Game::UpdateFrame& frame) override;

  void OfferExit();
  std::vector<MenuItemData> CreateMenuItems(const Game::UpdateFrame& frame);
  void ShowPerson();
  void PlayChosen();
  void FollowPlay(PlayMode mode);
  void ShowGallery(bool isShown);
  void StopPlay();
  const Evening* FindChosen() const;
  Asset<Sprite> GetStandPicture(int characterId);
  Task LoadStandPictures();

  Ka2FriendshipMode currentMode_{};
  PlayMode playMode_{};
  WayOutOfEvening wayOut_;
  float defaultThumbnailPosY_ = 0;
  int selectId_ = -1;
  std::map<int, Evening> evenings_;  // by the rows' ids, which are the core's
  std::vector<int32_t> profLevel_;   // when the gallery opened
  std::map<int, Asset<Sprite>> thumbnailSprites_;
};

}  // namespace Kas
