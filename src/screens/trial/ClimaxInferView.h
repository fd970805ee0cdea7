#pragma once

#include <optional>

#include "input/TouchArea.h"
#include "protocol/game/TrialGames.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The picture cloth: a long strip with patches missing, and a tray of patches below it. The core moves and judges
/// them; this screen sends it what the finger does.
class ClimaxInferView : public BaseGameView<int> {
 public:
  FIELD(Ref<Kas::ViewContents>, StartAnswer);
  FIELD(Ref<Kas::TouchArea>, TouchArea);
  FIELD(Ref<Kas::TouchArea>, ScrollButtonLeft);
  FIELD(Ref<Kas::TouchArea>, ScrollButtonRight);

  SETTING(bool, LogEnabled, false);
  SETTING(bool, SkipInfer, false);  // for developers
  SETTING(bool, NoFailure, false);
  SETTING(float, GrabKomaThresholdSecond, 0.2f);

  METHOD(OnStartAnswerClick);

  void Created() override;

 private:
  enum Mode { Initializing, Infer, Answer };
  using Request = Game::UpdateClimaxInferRequest;

  int GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;

  void HandleTouch(bool isHolding, Request& request);
  std::optional<float> GetScrollSpeed(float x);  // none if the player doesn't move the strip
  void Release(bool isInTray, Request& request);
  void ResetPress();
  void ShowButtons(const Game::UpdateFrame& frame);

  // About the current press, or the press that has just ended.
  int pushedFrames_ = 0;
  bool hasScrolled_ = false, isHoldingPatch_ = false;
  float scrolledDistance_ = 0;  // how much of the drag has already moved the strip

  bool wasLeftPushed_ = false, wasRightPushed_ = false;
  bool clickAnswer_ = false;
};

}  // namespace Kas
