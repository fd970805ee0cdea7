#pragma once

#include "protocol/game/Menus.h"
#include "standin/menus/FrontMenu.h"

namespace Kas::Standin {

/// The Ninth Blue's menus, which the front end shows by the number of the sequence that runs.
class FirstMenu : public FrontMenu {
 public:
  explicit FirstMenu(Menus& menus) : FrontMenu(menus) {}
  using Sequence = Game::SequenceMenuInfo::SequenceMode;

  void Show(Sequence sequence) { state_.Title.ModeId = state_.UpdateSequence.Mode = int(sequence); }
  static constexpr int Back = -1;
  /// The row that the player enters, or Back. One that is locked only says so.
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
    std::string Place = "";  // where it leads, if that isn't always the same
  };
  void SendRows(Sequence sequence, const std::vector<Row>& rows);

  bool isTitleOpen_ = false;
};

}  // namespace Kas::Standin
