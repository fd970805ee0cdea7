#pragma once

#include "engine/ui/Button.h"

namespace Kas {

/// A button that tells the common highlight of its presses, and leaves its own look to it. For other content: nothing
/// here uses it.
class AppButton : public Button {
 public:
  void Created() override;
  void OnPointerClick(PointerEvent& event) override;
  void OnSubmit(SelectedEvent& event) override;

 protected:
  void ShowLook(Look look, bool isAtOnce) override;
};

}  // namespace Kas
