#pragma once

#include "protocol/game/Menus.h"
#include "standin/TitleMenus.h"

namespace Kas::Standin {

/// The first title's main menu: chapters, and the chest, where what was seen is kept.
class Ka1Menu : public TitleMenus {
 public:
  explicit Ka1Menu(Menus& menus) : TitleMenus(menus) {}

  /// Until the player begins; none: back to the title. Turns to a chapter, if that is wanted.
  std::optional<TitleChoice> Show();

 private:
  using Sequence = Game::SequenceMenuInfo::SequenceMode;

  void ShowChapters();
  void ShowParts(int chapter);
  void ShowChest();
  void ShowSettings();

  void Go(Sequence sequence) { state_.UpdateSequence.Mode = int(sequence); }
  void Offer(Sequence menu, const std::vector<bool>& rows);
  int Ask();  // the row that was taken, or -1
};

}  // namespace Kas::Standin
