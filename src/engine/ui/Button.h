#pragma once

#include "engine/ui/Selectable.h"

namespace Kas {

class Button : public Selectable, public IPointerClick, public ISubmit {
 public:
  FIELD(Event, Click);
  METHOD(Press);  // fires Click as a tap does, if the button is active and interactable

  void OnPointerClick(PointerEvent& event) override;
  void OnSubmit(SelectedEvent& event) override;
};

}  // namespace Kas
