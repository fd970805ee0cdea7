#pragma once

#include "engine/ui/Selectable.h"

namespace Kas {

class ToggleGroup;

/// On or off.
class Toggle : public Selectable, public IPointerClick, public ISubmit {
 public:
  FIELD(bool, IsOn, false);                 // in code, use Set
  FIELD(Ref<ToggleGroup>, Group, None);     // of which one at most is on
  FIELD(Ref<Object>, OnLook, None);         // shown only while it is on
  FIELD(Ref<Object>, OffLook, None);        // and only while it is off
  FIELD(Ref<Kas::Animator>, Switch, None);  // gets the bool "On"
  FIELD(Event, Changed);

  METHOD(Set, bool isOn);      // tells of it only when it changes
  void SetQuietly(bool isOn);  // nobody is told, nor of the other one that it switches off
  METHOD(Flip);

  void OnPointerClick(PointerEvent& event) override;
  void OnSubmit(SelectedEvent& event) override;
  void Created() override;
  void Enabled() override;

 private:
  void Change(bool isOn, bool isTold);
  void Show();
};

/// Toggles of which one at most is on, such as the tabs of a page.
class ToggleGroup : public Component {
 public:
  FIELD(bool, MayBeNone, false);  // on: the one that is on can be switched off by a tap
  Ref<Toggle> GetOn() const;
  void SwitchAllOff();  // tells nobody, and doesn't ask MayBeNone
};

}  // namespace Kas
