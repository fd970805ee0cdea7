#pragma once

#include "engine/animation/Animator.h"
#include "input/TouchAreaHandler.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// What the player touches on the story's message window, which the core draws: a tap reads on, a long touch skips.
class MessageView : public BaseGameView<int> {
 public:
  FIELD(Ref<Kas::TouchAreaHandler>, TouchAreaHandler);
  FIELD(Ref<UiImage>, IconAuto);
  FIELD(Ref<Animator>, AutoIconController);  // "State" 0 hides Skip and Auto; in 2 the story reads on by itself

  SETTING(bool, AutoSkip, false);
  SETTING(bool, ForceShowBacklogButton, false);

  bool IsActive = false;  // a window is open, and no menu

 private:
  void Start() override { Run(LiftButtons()); }
  Task LiftButtons();

  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;

  static bool CanShowBacklogButton(const Game::UpdateFrame& frame);
  void SetAutoIcon(const Game::UpdateFrame& frame);
};

}  // namespace Kas
