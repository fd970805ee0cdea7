#pragma once

#include "engine/ui/Button.h"
#include "screens/menus/SequenceDialog.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Asks where in a chapter to begin. A tap on a row is the answer, without a button to confirm it.
class SqDiffChapterMenu : public SequenceDialog {
 public:
  FIELD(std::vector<Ref<Button>>, ListItem);  // their names contain their numbers; the first is the chapter's beginning
  FIELD(Ref<Label>, Chapter);

  METHOD(OnClickListButton, Object& row);
  void Open(int chapter, int closedParts);  // each bit of closedParts hides a row
};

/// Opens the dialog in front of the list of chapters when the core requests it.
class Ka1ChapterSelectMainDialogView : public CoreModeView<&Game::UpdateFrame::Ka1ChapterMenuMain> {
 public:
  FIELD(Ref<SqDiffChapterMenu>, Dialog);

  SETTING(bool, LogEnabled, false);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
