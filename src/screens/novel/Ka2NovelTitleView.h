#pragma once

#include "engine/ui/Button.h"
#include "input/CommandRequesters.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The first page of "The Other Car", and what can be done there.
class Ka2NovelTitleView : public CoreModeView<&Game::UpdateFrame::Ka2NovelTitle> {
 public:
  FIELD(Ref<CursorToTouch>, Buttons);  // their names hold their numbers
  FIELD(Ref<Button>, Continue);        // there must be a bookmark

  SETTING(bool, LogEnabled, false);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  /// As in the menu, its people are the core's.
  bool AreContentsShown() const override {
    return gameViewState_.Active && mode_ < Mode::ENovelTitleStateCharacterCheckIn;
  }
};

}  // namespace Kas
