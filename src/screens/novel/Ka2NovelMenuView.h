#pragma once

#include "engine/ui/Button.h"
#include "input/CommandRequesters.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// What can be done while "The Other Car" is read: the bookmark, loading, closing the book, its people.
class Ka2NovelMenuView : public CoreModeView<&Game::UpdateFrame::Ka2NovelMenu> {
 public:
  FIELD(Ref<CursorToTouch>, Buttons);      // their names hold their numbers, from 1 on
  FIELD(std::vector<Ref<Object>>, Marks);  // of the chosen one, in the same order
  FIELD(Ref<Button>, ShioriButton);        // there must be a bookmark
  FIELD(Ref<Button>, LoadButton);
  FIELD(Ref<Object>, Shiori);  // the bookmark itself

  SETTING(bool, LogEnabled, false);

  METHOD(OnShioriOkClick);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  /// Whoever is chosen among its people is the core's picture.
  bool AreContentsShown() const override { return gameViewState_.Active && mode_ != Mode::ENovelMenuStateChara; }

  void Forget();
  void Mark(int number);
};

}  // namespace Kas
