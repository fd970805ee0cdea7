#pragma once

#include "engine/ui/Button.h"
#include "screens/menus/SequenceDialog.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Where in a chapter to begin. A tap decides at once.
class SqDiffChapterMenu : public SequenceDialog {
 public:
  FIELD(std::vector<Ref<Button>>, ListItem);  // their names hold their numbers; the first is the chapter's beginning
  FIELD(Ref<Label>, Chapter);

  METHOD(OnClickListButton, Object& row);
  void Open(int chapter, int closedParts);  // of which each bit takes a row away
};

/// The screen that opens it for the core, over the list of chapters.
class Ka1ChapterSelectMainDialogView : public BaseGameView<enum Game::Ka1ChapterMenuMain::Mode> {
 public:
  FIELD(Ref<SqDiffChapterMenu>, Dialog);

  SETTING(bool, LogEnabled, false);

 private:
  using Mode = enum Game::Ka1ChapterMenuMain::Mode;
  Mode GetMode(const Game::UpdateFrame& frame) override { return frame.Ka1ChapterMenuMain.Mode; }
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame&) override { gameViewState_.Active = int(mode_) != 0; }
};

}  // namespace Kas
