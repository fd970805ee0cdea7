#pragma once

#include "engine/animation/Animator.h"
#include "input/TouchAreaHandler.h"
#include "ui/BaseGameView.h"
#include "ui/LanguageMarkers.h"

namespace Kas {

/// What the player touches on the story's message window, which the core draws: a tap reads on, a long touch skips.
class MessageView : public BaseGameView<int> {
 public:
  FIELD(Ref<Kas::TouchAreaHandler>, TouchAreaHandler);
  FIELD(Ref<UiImage>, IconAuto);
  FIELD(Ref<Animator>, AutoIconController);  // gets the core's counter as "State"; 0 hides the icon

  SETTING(bool, AutoSkip, false);
  SETTING(bool, ForceShowBacklogButton, false);

  bool IsActive = false;  // a window is open, and no menu

  static bool IsOpenNormalWindw(const Game::UpdateFrame& frame);
  static bool IsOpenBlackWindow(const Game::UpdateFrame& frame);
  static bool IsOpenSaibanWindow(const Game::UpdateFrame& frame);
  static bool IsDrawingFont(const Game::UpdateFrame& frame) { return frame.ScriptData.FontBuff != 0; }
  static bool IsPlayingFullScreeFlash(const Game::UpdateFrame& frame);
  static bool IsPlayScriptFlash(const Game::UpdateFrame& frame);
  static bool IsAuto(const Game::UpdateFrame& frame);

 private:
  int GetMode(const Game::UpdateFrame&) override { return 1; }
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;

  bool CanShowBacklogButton(const Game::UpdateFrame& frame);
  void SetAutoIcon(const Game::UpdateFrame& frame);
};

}  // namespace Kas
