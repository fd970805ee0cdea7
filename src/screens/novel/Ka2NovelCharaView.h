#pragma once

#include "screens/parts/Ka2GalleryMenu.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The list of people in "The Other Car", a novel within title 2.
class Ka2NovelCharaView : public CoreModeView<&Game::UpdateFrame::Ka2NovelChara> {
 public:
  FIELD(Ref<Ka2GalleryMenu>, List);

  SETTING(bool, LogEnabled, false);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(Mode mode, const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
