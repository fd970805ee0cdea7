#pragma once

#include "engine/ui/CanvasGroup.h"
#include "protocol/master/Master.h"
#include "screens/galleries/Evenings.h"
#include "screens/parts/Ka2GalleryMenu.h"
#include "ui/BaseGameView.h"

namespace Kas {

enum class Ka2FriendshipMode { None, PreEnter, Enter, Select, Play, Exit };

/// Title 2's gallery of evenings that the player spends with one person. Each person has five of them, which are
/// unlocked as the friendship grows. The core opens the gallery and plays the evenings; this screen does the rest.
class Ka2FriendshipGalleryView : public BaseGameView<Ka2FriendshipMode> {
 public:
  FIELD(Ref<Ka2GalleryMenu>, Menu);
  FIELD(Ref<Image>, Thumbnail);  // shows the person of the chosen row
  FIELD(Ref<Kas::CanvasGroup>, CanvasGroup);
  SETTING(bool, LogEnabled, false);

  METHOD(OnClick);

  void Created() override;

 private:
  enum class PlayMode { None, Wait, Play };  // as the core numbers them
  struct Evening {
    const Master::ShinmitsuGallery* Person;
    int Number;  // index among the person's evenings
    bool IsOpen;
  };

  Ka2FriendshipMode GetMode(const Game::UpdateFrame&) override { return currentMode_; }
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void EnterMode(Ka2FriendshipMode mode, const Game::UpdateFrame& frame) override;
  void Process(Ka2FriendshipMode mode, const Game::UpdateFrame& frame) override;

  void BindBackButton();
  std::vector<MenuItemData> CreateMenuItems(const Game::UpdateFrame& frame);
  void ShowPerson();
  void PlayChosen();
  void ApplyPlayMode(PlayMode mode);
  void ShowGallery(bool isShown);
  void StopPlay();
  const Evening* FindChosen() const;
  Asset<Sprite> GetStandPicture(int characterId);
  Task LoadStandPictures();

  Ka2FriendshipMode currentMode_{};
  PlayMode playMode_{};
  ReplayExit replayExit_;
  float defaultThumbnailPosY_ = 0;
  int selectId_ = -1;
  std::map<int, Evening> evenings_;  // by id, which is the same for the row and for the core
  std::vector<int32_t> profLevel_;   // the levels of friendship when the gallery opened
  std::map<int, Asset<Sprite>> thumbnailSprites_;
};

}  // namespace Kas
