#pragma once

#include "engine/animation/ClipAnimation.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "ui/GameViewChild.h"

namespace Kas {

/// The page with the buttons for saving, loading, the options and the way back to the title. The core decides what each
/// of them does, then returns to this page.
class Ka2PbSystem : public Ka2PocketbookViewChild<enum GameKa2::Ka2PbSystem::Mode> {
 public:
  FIELD(Ref<ClipAnimation>, Menu);     // everything but the question
  FIELD(Ref<CanvasGroup>, MenuInput);  // on the same object as Menu
  FIELD(Ref<CanvasGroup>, Rows);       // holds the buttons; while this group disables them, they don't look locked
  FIELD(std::vector<Ref<Button>>, Buttons);
  FIELD(Ref<Button>, SaveButton);  // one of Buttons
  FIELD(Ref<Object>, TitleBackDialog);

  METHOD(OnSaveButtonClick);
  METHOD(OnLoadButtonClick);
  METHOD(OnOptionButtonClick);
  METHOD(OnTitleButtonClick);
  METHOD(OnTitleBackYesButton);
  METHOD(OnTitleBackNoButton);
  METHOD(OnBackClick) override;

  /// Remembers the name of a button that the player chose next to the options. The button is pressed once the core has
  /// returned to this page.
  void PressAfterReturn(const std::string& button) { pendingButton_ = button; }

  void Enabled() override;
  void Disabled() override;
  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  using Mode = enum GameKa2::Ka2PbSystem::Mode;
  Mode GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  BackButtonHandler::Predicate GetCanClickBackButton() override;

  void ReturnToMenu();
  void ShowButtons();
  void LockButtons();
  void Open();
  Task Close();

  int menu_ = 0;                   // number of the core's menu that is open in front of the page
  bool areButtonsLocked_ = false;  // something was tapped, and the core hasn't come back to the page yet
  bool isLoading_ = false;
  std::string pendingButton_;
};

}  // namespace Kas
