#pragma once

#include "engine/animation/UIPlayable.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "ui/GameViewChild.h"

namespace Kas {

/// The page with the pet that lives in the handbook. The core draws the pet and keeps its state. This page only has the
/// buttons, and sends their controls to the core.
class Ka2PbPet : public Ka2PocketbookViewChild<enum GameKa2::Ka2PbPet::Mode> {
 public:
  FIELD(Ref<UIPlayable>, Playable);  // of the page; its clip "Close" calls OnCloseAnimationEnd at the end
  FIELD(Ref<Object>, ButtonReset);
  FIELD(Ref<Object>, ButtonPresent);
  FIELD(Ref<Object>, ButtonClean);
  FIELD(Ref<Object>, ButtonOK);

  SETTING(bool, LogEnabled, false);  // changes of its mode go to the log

  METHOD(OnClickResetButton);
  METHOD(OnClickPresentButton);
  METHOD(OnClickCleanButton);
  METHOD(OnClickOkButton);
  METHOD(OnCloseAnimationEnd);

  void Enabled() override;
  void UpdateView(const Game::UpdateFrame& frame) override { UpdateGame(frame); }

 private:
  using Mode = enum GameKa2::Ka2PbPet::Mode;
  using Status = enum GameKa2::Ka2PbPet::Status;
  Mode GetMode(const Game::UpdateFrame& frame) override { return frame.Ka2PbPet.Mode; }
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  void LogMode(Mode old, Mode next) override;
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void ShowButtons();

  Status status_{};  // in the last frame
};

}  // namespace Kas
