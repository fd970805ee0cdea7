#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/Button.h"

namespace Kas {

/// Where to enter a chapter: its evening, its search or its Hearing. The first and the last chapter have only one part.
class ChapterPlateSelect : public Component {
 public:
  FIELD(Ref<UIPlayable>, DialogSingle);  // objects that are off while they aren't shown
  FIELD(Ref<UIPlayable>, DialogMulti);
  FIELD(std::vector<Ref<Button>>, Parts);  // of DialogMulti

  /// Each bit opens a part.
  void Activate(int chapter, int openParts);
  void DeActivate();
  void CloseAtOnce();

  void Disabled() override { CloseAtOnce(); }  // the menu may leave before they have gone

 private:
  Ref<UIPlayable> dialog_;  // the one that is open
};

}  // namespace Kas
