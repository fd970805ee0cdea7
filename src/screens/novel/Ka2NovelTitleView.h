#pragma once

#include "engine/ui/Button.h"
#include "input/CommandRequesters.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The title page of the novel "The Other Car", with its menu.
class Ka2NovelTitleView : public CoreModeView<&Game::UpdateFrame::Ka2NovelTitle> {
 public:
  FIELD(Ref<CursorToTouch>, Buttons);  // their names contain their numbers
  FIELD(Ref<Button>, Continue);        // enabled if there is a bookmark

  SETTING(bool, LogEnabled, false);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  /// Hidden while the player looks at the novel's people, as in Ka2NovelMenuView.
  bool AreContentsShown() const override {
    return gameViewState_.Active && mode_ < Mode::ENovelTitleStateCharacterCheckIn;
  }
};

}  // namespace Kas
