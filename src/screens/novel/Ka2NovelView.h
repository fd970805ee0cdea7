#pragma once

#include "input/TouchAreaHandler.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The novel "The Other Car", page by page. The core draws the book; a tap turns the page, a long touch keeps turning.
class Ka2NovelView : public CoreModeView<&Game::UpdateFrame::Ka2Novel> {
 public:
  FIELD(Ref<TouchAreaHandler>, Screen);
  FIELD(Ref<Object>, End, None);  // shown together with the back button

  SETTING(bool, LogEnabled, false);
  SETTING(bool, AutoSkip, false);  // for developers: turns the pages by itself

  METHOD(OnLeftButtonClick);
  METHOD(OnBacklogButtonClick) { OnLeftButtonClick(); }  // the novel has no log: what was read is on the pages before
  METHOD(OnRightButtonClick);

 private:
  enum Mode { Reading = 100, Ended = 200, Leaving = 201 };

  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  void ShowButtons(const Game::UpdateFrame& frame);
  void ReleasePictures(int page);

  int lastGcPage_ = 0;  // the page at which pictures were last released
};

}  // namespace Kas
