#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/Button.h"
#include "protocol/game/Pocketbook.h"
#include "ui/GameViewChild.h"
#include "ui/TapPause.h"

namespace Kas {

/// The page with the buttons for saving, loading, the options and the way back to the title. The core decides what each
/// of them does.
class PbSystem : public PocketbookViewChild<enum Game::Ka1PbSystem::Mode> {
 public:
  FIELD(Ref<Button>, SaveButton);
  FIELD(Ref<Button>, LoadButton);
  FIELD(Ref<Button>, TitleButton);
  FIELD(Ref<UIPlayable>, Playable);  // of the page; its clip "Close" calls Cllose at the end

  METHOD(OnSaveButtonClick);
  METHOD(OnLoadButtonClick);
  METHOD(OnOptionButtonClick);
  METHOD(OnTitleButtonClick);
  METHOD(Cllose);

  /// Remembers the name of a button that the player chose next to the options. The button is pressed once this page is
  /// open again.
  void PressAfterReturn(const std::string& button) { pendingButton_ = button; }
  static bool CanSave(const Game::UpdateFrame& frame);  // whether the player can save and load now
  bool IsClosing() const { return Playable->GetCurrentStateName() == "Close"; }

  void Disabled() override { pendingButton_.clear(); }
  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  using Mode = enum Game::Ka1PbSystem::Mode;
  Mode GetMode(const Game::UpdateFrame& frame) override { return frame.Ka1PbSystem.Mode; }
  void EnterFrameOut() override { Playable->Play("Close"); }
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void OnBackClick() override;
  void Press(const std::string& name);

  TapPause pause_{0.2};
  bool wantsToLoad_ = false;  // until the next frame
  std::string pendingButton_;
};

}  // namespace Kas
