#pragma once

#include "engine/ui/Button.h"
#include "screens/parts/Ka2GalleryMenu.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Title 2's gallery of music. The core plays the pieces, and the player chooses the repeat mode.
class Ka2SoundGalleryView : public CoreModeView<&Game::UpdateFrame::Ka2SoundGallery> {
 public:
  FIELD(Ref<Ka2GalleryMenu>, Menu);
  FIELD(Ref<Button>, PlayButton);
  FIELD(Ref<Button>, StopButton);
  FIELD(Ref<Button>, RepeatButton);
  FIELD(Ref<Graphic>, PlayImage);  // each is grey while its button has no effect
  FIELD(Ref<Graphic>, StopImage);
  FIELD(std::vector<Ref<Object>>, RepeatImages);  // one for each repeat mode
  FIELD(Ref<Label>, TitleText);                   // the name of the piece that is playing
  FIELD(Ref<UIPlayable>, TitlePlayable);          // its clip "Play" introduces each new piece
  SETTING(bool, LogEnabled, false);

  METHOD(OnClickPlay) { Press(canPlay_); }
  METHOD(OnClickStop) { Press(canStop_); }
  METHOD(OnConfirm) { Press(canPlay_ || canStop_); }
  METHOD(OnClickRepeat);

 private:
  using BgmType = GameKa2::Ka2SoundGallery::BgmType;

  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;

  void Press(bool isAllowed);
  void SetButtonsEnabled(bool isEnabled);
  void ShowPlaying(const GameKa2::Ka2SoundGallery& gallery);
  void MarkPlaying(bool isMarked);
  bool IsChosenPlaying() const {
    return currentSelectId_ == nowPlayBgm_ && nowPlayBgmType_ == BgmType::EsoundPlayTypePlay;
  }
  void UpdatePlayAndStopButtons();
  void ShowPossibleActions(bool canPlay, bool canStop);

  std::vector<std::string> names_;
  int repeatType_ = 0, currentSelectId_ = -1, nowPlayBgm_ = -1;
  BgmType nowPlayBgmType_{};
  bool canPlay_ = false, canStop_ = false;
};

}  // namespace Kas
