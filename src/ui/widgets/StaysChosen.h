#pragma once

#include "engine/scene/Event.h"
#include "engine/ui/Events.h"

namespace Kas {

/// Reports which of several rows or tiles the player chooses. Each has this component on the same object as its button
/// or toggle. A tap chooses a row. Keys and pad choose it as soon as they reach it, and open it when they press it.
class StaysChosen : public Component, public ISelect, public IDeselect {
 public:
  FIELD(Ref<Object>, Mark);  // the screen, or a toggle, keeps it active while this row is chosen
  FIELD(Event, Chosen);      // also fired by a tap on the row that is already chosen
  FIELD(Event, Opened);

  bool IsChosen() const { return Mark->IsActive(); }
  void Press();  // the button calls it

  void Created() override;
  void OnSelect() override;
  void OnDeselect() override { isReached_ = false; }

 private:
  void Update() override;
  bool isReached_ = false;  // keys or pad have reached it, but its page doesn't take input yet
};

}  // namespace Kas
