#pragma once

#include "input/TouchAreaHandler.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// "The Other Car", page by page. The core draws the book; a tap turns to the next page, a long one goes on turning.
class Ka2NovelView : public CoreModeView<&Game::UpdateFrame::Ka2Novel> {
 public:
  FIELD(Ref<TouchAreaHandler>, Screen);
  FIELD(Ref<Object>, End, None);  // is there while the way back is

  SETTING(bool, LogEnabled, false);
  SETTING(bool, AutoSkip, false);  // for developers: turns the pages by itself

  METHOD(OnLeftButtonClick);
  METHOD(OnBacklogButtonClick) { OnLeftButtonClick(); }  // what was read is on the pages before
  METHOD(OnRightButtonClick);

 private:
  enum Mode { Reading = 100, Ended = 200, Leaving = 201 };

  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  void ShowButtons(const Game::UpdateFrame& frame);
  void ReleasePictures(int page);

  int lastGcPage_ = 0;  // on which it was done last
};

}  // namespace Kas
