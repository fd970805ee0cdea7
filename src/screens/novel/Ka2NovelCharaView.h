#pragma once

#include "screens/parts/Ka2GalleryMenu.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The people of "The Other Car".
class Ka2NovelCharaView : public BaseGameView<enum GameKa2::Ka2NovelChara::Mode> {
 public:
  FIELD(Ref<Ka2GalleryMenu>, List);

  SETTING(bool, LogEnabled, false);

 private:
  using Mode = enum GameKa2::Ka2NovelChara::Mode;
  Mode GetMode(const Game::UpdateFrame& frame) override { return frame.Ka2NovelChara.Mode; }
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame&) override { gameViewState_.Active = int(mode_) != 0; }
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
