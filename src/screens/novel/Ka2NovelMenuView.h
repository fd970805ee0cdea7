#pragma once

#include "engine/ui/Button.h"
#include "input/CommandRequesters.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The menu of the novel "The Other Car" while it is being read: bookmark, loading, closing the book, its people.
class Ka2NovelMenuView : public CoreModeView<&Game::UpdateFrame::Ka2NovelMenu> {
 public:
  FIELD(Ref<CursorToTouch>, Buttons);      // their names contain their numbers, from 1 on
  FIELD(std::vector<Ref<Object>>, Marks);  // show which button is chosen, in the same order
  FIELD(Ref<Button>, ShioriButton);        // enabled if there is a bookmark
  FIELD(Ref<Button>, LoadButton);
  FIELD(Ref<Object>, Shiori);  // shows the bookmark

  SETTING(bool, LogEnabled, false);

  METHOD(OnShioriOkClick);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  /// Hidden while the player looks at the novel's people, whom the core draws.
  bool AreContentsShown() const override { return gameViewState_.Active && mode_ != Mode::ENovelMenuStateChara; }

  void ClearSelection();
  void Mark(int number);
};

}  // namespace Kas
