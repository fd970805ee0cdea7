#pragma once

#include "engine/ui/Button.h"

namespace Kas {

/// Shows what is selected or pressed by one picture that goes from control to control.
class AppUiManager : public Component {
 public:
  SETTING(bool, TouchEnabled, false);  // otherwise the controls show it themselves

  FIELD(Ref<Image>, HighlightImage);
  FIELD(Ref<Animator>, HighlightAnim);  // gets "Selected" and "Clicked"

  /// The one that controls report to; there may be none.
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
