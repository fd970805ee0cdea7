#pragma once

#include "screens/menus/SequenceMenu.h"

namespace Kas {

/// The first title's chapters. The list leaves when the core fades out, or when a chapter begins, and takes its time.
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
