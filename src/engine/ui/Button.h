#pragma once

#include "engine/ui/Selectable.h"

namespace Kas {

class Button : public Selectable, public IPointerClick, public ISubmit {
 public:
  FIELD(Event, Click);
  METHOD(Press);  // as a tap does, if it is interactable

  void OnPointerClick(PointerEvent& event) override;
  void OnSubmit(SelectedEvent& event) override;
};

}  // namespace Kas
