#pragma once

#include "engine/ui/Button.h"

namespace Kas {

/// A button that reports its presses to the common highlight (AppUiManager), which then shows them instead of the
/// button. Kept for other content; nothing here uses it.
class AppButton : public Button {
 public:
  void Created() override;
  void OnPointerClick(PointerEvent& event) override;
  void OnSubmit(SelectedEvent& event) override;

 protected:
  void ShowLook(Look look, bool isAtOnce) override;
};

}  // namespace Kas
