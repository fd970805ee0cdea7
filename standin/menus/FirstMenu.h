#pragma once

#include "protocol/game/Menus.h"
#include "standin/menus/FrontMenu.h"

namespace Kas::Standin {

/// Title 1's menus. The core sends a sequence's number, and the front end shows its screen.
class FirstMenu : public FrontMenu {
 public:
  explicit FirstMenu(Menus& menus) : FrontMenu(menus) {}
  using Sequence = Game::SequenceMenuInfo::SequenceMode;

  void Show(Sequence sequence) { state_.Title.ModeId = state_.UpdateSequence.Mode = int(sequence); }
  static constexpr int Back = -1;
  /// Waits until the player enters a row, and returns it, or Back. A locked row only plays the sound of a refusal.
  int WaitForRow(const std::function<bool(int row)>& isLocked = [](int) { return false; });
  bool WantsBack();
  bool Ask(const std::string& text) { return menus_.Confirm(text); }

 private:
  Choice AskAtTitle() override;
  Choice ShowMain() override;
  void ShowOptions() override;
  void ShowLanguages() override;
  bool Ask(std::string_view word) override { return Ask(std::string(session_.GetWord(word))); }

  void ShowChapters();
  struct Row {
    bool CanEnter;
    std::string Place = "";  // the name of where it leads, if that can change
  };
  void SendRows(Sequence sequence, const std::vector<Row>& rows);

  bool isTitleOpen_ = false;
};

}  // namespace Kas::Standin
