#pragma once

#include "engine/scene/Event.h"
#include "engine/ui/Events.h"

namespace Kas {

/// For a row or tile of which one stays chosen, beside its button or toggle. Keys and pad choose what they reach, as a
/// tap does, and open what is chosen by pressing it.
class StaysChosen : public Component, public ISelect, public IDeselect {
 public:
  FIELD(Ref<Object>, Mark);  // active on the chosen one
  FIELD(Event, Chosen);      // also by a tap on what is chosen already
  FIELD(Event, Opened);

  bool IsChosen() const { return Mark->IsActive(); }
  void Press();  // the button calls it

  void Created() override;
  void OnSelect() override;
  void OnDeselect() override { isReached_ = false; }

 private:
  void Update() override;
  bool isReached_ = false;  // by keys or pad, before its page takes input
};

}  // namespace Kas
