#pragma once

#include "engine/animation/ClipAnimation.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "ui/GameViewChild.h"

namespace Kas {

/// Leads to saving, loading, the options and the title. The core decides on each, and comes back to this page.
class Ka2PbSystem : public Ka2PocketbookViewChild<enum GameKa2::Ka2PbSystem::Mode> {
 public:
  FIELD(Ref<ClipAnimation>, Menu);     // everything but the question
  FIELD(Ref<CanvasGroup>, MenuInput);  // on the same object
  FIELD(Ref<CanvasGroup>, Rows);       // holds the buttons: while they wait, they don't look as if they were locked
  FIELD(std::vector<Ref<Button>>, Buttons);
  FIELD(Ref<Button>, SaveButton);  // one of them
  FIELD(Ref<Object>, TitleBackDialog);

  METHOD(OnSaveButtonClick);
  METHOD(OnLoadButtonClick);
  METHOD(OnOptionButtonClick);
  METHOD(OnTitleButtonClick);
  METHOD(OnTitleBackYesButton);
  METHOD(OnTitleBackNoButton);
  METHOD(OnBackClick) override;

  /// Where the player goes from the options, once the core is back at this page: the button's name.
  void ChooseNext(const std::string& button) { next_ = button; }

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
  void Choose();
  void Open();
  Task Close();

  int menu_ = 0;           // of the core's menus, the one that is open over the page
  bool isChosen_ = false;  // something was tapped, and the core hasn't come back to the page yet
  bool isLoading_ = false;
  std::string next_;
};

}  // namespace Kas
