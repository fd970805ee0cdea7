#pragma once

#include "screens/menus/SequenceMenu.h"

namespace Kas {

/// Title 1's list of chapters. It closes, with an animation, when the core fades out or a chapter begins.
class SqChapterMenu : public SequenceMenu {
 public:
  void SelectFirstListButton();
  bool IsClosing() const override { return isClosing_; }
  void Enabled() override;

 private:
  bool IsWaiting(const Game::UpdateFrame& frame) const override;
  bool IsLeaving(const Game::UpdateFrame& frame) const override;
};

}  // namespace Kas
