#pragma once

#include "engine/ui/Button.h"

namespace Kas {

/// Highlights the selected or pressed control with a single picture, which moves from control to control.
class AppUiManager : public Component {
 public:
  SETTING(bool, TouchEnabled, false);  // false: does nothing, and the controls highlight themselves

  FIELD(Ref<Image>, HighlightImage);
  FIELD(Ref<Animator>, HighlightAnim);  // has the triggers "Selected" and "Clicked"

  /// The manager that controls report their presses to, if there is one.
  static inline Ref<AppUiManager> Current;

  void OnSubmit(Object& target);
  void OnPressed(Object& target);
  void OnUnpressed(Object& target);

  void Created() override;
  void LateUpdate() override;

 private:
  void UpdateHighlight();

  Ref<Object> prevSelected_, prevPrevSelected_;
  double animStartAt_ = -1;
};

}  // namespace Kas
