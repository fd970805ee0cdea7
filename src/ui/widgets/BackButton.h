#pragma once

#include "engine/ui/Button.h"

namespace Kas {

/// A page's own back button.
class BackButton : public Component {
 public:
  METHOD(Fire);
  METHOD(Enable);
  METHOD(Disable);

 private:
  void SetInteractable(bool isInteractable);
};

}  // namespace Kas
