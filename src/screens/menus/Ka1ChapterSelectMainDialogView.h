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
class Ka1ChapterSelectMainDialogView : public CoreModeView<&Game::UpdateFrame::Ka1ChapterMenuMain> {
 public:
  FIELD(Ref<SqDiffChapterMenu>, Dialog);

  SETTING(bool, LogEnabled, false);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
