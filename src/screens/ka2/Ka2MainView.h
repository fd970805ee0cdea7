#pragma once

#include "engine/animation/ClipAnimation.h"
#include "protocol/game/UpdateFrame.h"
#include "ui/IGameView.h"

namespace Kas {

/// Decides when the second title offers its handbook and its log, and covers the picture while the script has locked
/// the player in. Other screens ask it which window is open.
class Ka2MainView : public Component, public IGameView {
 public:
  FIELD(Ref<Object>, Contents);  // the message screen's touch area lies here, below all other screens
  FIELD(Ref<ClipAnimation>, EscapeCurtain);

  SETTING(bool, LogEnabled, false);

  /// Set by the handbook's page of truths when it has handed one to the script.
  static inline bool HasPostedTruth = false;

  static bool IsOpenBlackWindow(const Game::UpdateFrame& frame);
  static bool IsOpenNormalWindw(const Game::UpdateFrame& frame);
  static bool IsOpenSaibanWindow(const Game::UpdateFrame& frame);
  static bool IsOpenMessageWindow(const Game::UpdateFrame& frame);
  static bool IsPlayingBreakEffect(const Game::UpdateFrame& frame);

  GameViewState& GetState() override { return gameViewState_; }
  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  void Created() override { EscapeCurtain->GetObject().SetActive(false); }
  void UpdateCurtain(bool isShown);
  Task CloseCurtain();
  void UpdateMainScript(const Game::UpdateFrame& frame);
  static bool CanShowBacklogButton(const Game::UpdateFrame& frame);
  static bool IsPlayingScriptFlash(const Game::UpdateFrame& frame);
  void ShowButtons(bool isMenuShown, bool isBacklogShown);

  GameViewState gameViewState_;
  bool dispEscape_ = false;
};

}  // namespace Kas
