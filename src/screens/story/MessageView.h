#pragma once

#include "engine/animation/Animator.h"
#include "input/TouchAreaHandler.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// The touch controls for the core's message window: a tap advances the text, a long touch skips it.
class MessageView : public BaseGameView<int> {
 public:
  FIELD(Ref<Kas::TouchAreaHandler>, TouchAreaHandler);
  FIELD(Ref<UiImage>, IconAuto);
  FIELD(Ref<Animator>, AutoIconController);  // "State": 0 hides Skip and Auto, 1 shows them, 2 is for auto mode

  SETTING(bool, AutoSkip, false);
  SETTING(bool, ForceShowBacklogButton, false);

  bool IsActive = false;  // a message window is open, but no menu

 private:
  void Start() override { Run(LiftButtons()); }
  Task LiftButtons();

  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;

  static bool CanShowBacklogButton(const Game::UpdateFrame& frame);
  void SetAutoIcon(const Game::UpdateFrame& frame);
};

}  // namespace Kas
