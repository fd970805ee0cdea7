#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/Button.h"

namespace Kas {

/// Asks with which part to begin a chapter: its evening, its search or its Hearing. The first and the last chapter have
/// only one part.
class ChapterPlateSelect : public Component {
 public:
  FIELD(Ref<UIPlayable>, DialogSingle);  // for chapters with a single part; both are inactive while they aren't shown
  FIELD(Ref<UIPlayable>, DialogMulti);
  FIELD(std::vector<Ref<Button>>, Parts);  // the buttons of DialogMulti

  /// Opens the dialog for this chapter. Each bit of `openParts` enables one of the buttons in Parts.
  void Activate(int chapter, int openParts);
  void DeActivate();
  void CloseAtOnce();

  void Disabled() override { CloseAtOnce(); }  // the menu may disappear while a dialog is still closing

 private:
  Ref<UIPlayable> dialog_;  // the dialog that is open, or none
};

}  // namespace Kas
