#pragma once

#include "engine/animation/ClipAnimation.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Decides when title 2 offers its handbook and its log, and covers the picture while the script has locked the player
/// in. Ka2MessageView moves its touch area into this screen's contents, behind all other screens.
class Ka2MainView : public BaseGameView<int> {
 public:
  FIELD(Ref<ClipAnimation>, EscapeCurtain);

  SETTING(bool, LogEnabled, false);

 private:
  void Created() override;
  bool AreContentsShown() const override { return true; }
  void BeforeProcess(const Game::UpdateFrame&) override { gameViewState_.Active = true; }
  void Process(int mode, const Game::UpdateFrame& frame) override;

  void UpdateCurtain(bool isShown);
  Task CloseCurtain();
  void UpdateMainScript(const Game::UpdateFrame& frame);
  static bool CanShowBacklogButton(const Game::UpdateFrame& frame);
  static bool IsReactingToTruth(const Game::UpdateFrame& frame);
  void ShowButtons(bool isMenuShown, bool isBacklogShown);

  bool dispEscape_ = false;
};

}  // namespace Kas
