#pragma once

#include "engine/ui/Selectable.h"

namespace Kas {

class ToggleGroup;

/// A control that is either on or off.
class Toggle : public Selectable, public IPointerClick, public ISubmit {
 public:
  FIELD(bool, IsOn, false);                 // in code, use Set
  FIELD(Ref<ToggleGroup>, Group, None);     // in a group, at most one toggle is on
  FIELD(Ref<Object>, OnLook, None);         // shown only while it is on
  FIELD(Ref<Object>, OffLook, None);        // shown only while it is off
  FIELD(Ref<Kas::Animator>, Switch, None);  // an animator whose parameter "On" is set to IsOn
  FIELD(Event, Changed);

  METHOD(Set, bool isOn);      // fires Changed if the value is new
  void SetQuietly(bool isOn);  // doesn't fire Changed, not even on the toggle that it switches off
  METHOD(Flip);

  void OnPointerClick(PointerEvent& event) override;
  void OnSubmit(SelectedEvent& event) override;
  void Created() override;
  void Enabled() override;

 private:
  void Change(bool isOn, bool firesChanged);
  void Show();
};

/// A group of toggles of which at most one is on, such as the tabs of a page.
class ToggleGroup : public Component {
 public:
  FIELD(bool, MayBeNone, false);  // true: a tap on the toggle that is on switches it off
  Ref<Toggle> GetOn() const;
  void SwitchAllOff();  // doesn't fire Changed, and ignores MayBeNone
};

}  // namespace Kas
