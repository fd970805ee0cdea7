#pragma once

#include "engine/ui/Selectable.h"

namespace Kas {

/// A value that is dragged, or changed in steps by keys and pad. If Interactable is false, it serves as a gauge.
class Slider : public Selectable, public IBeginDrag, public IDrag {
 public:
  FIELD(float, Value, 0);  // in code, use Set
  FIELD(float, Min, 0);
  FIELD(float, Max, 1);
  FIELD(bool, IsWhole, false);  // only integers
  FIELD(float, KeyStep, 0);     // 0: a tenth of the range, or 1 for integers
  FIELD(bool, IsVertical, false);
  FIELD(Ref<Rect>, Fill, None);    // the filled part, which ends at the value
  FIELD(Ref<Rect>, Handle, None);  // placed at the value
  FIELD(Event, Changed);

  METHOD(Set, float value);      // fires Changed if the value is new
  void SetQuietly(float value);  // doesn't fire Changed
  float GetFraction() const;     // 0 to 1

  void OnPointerDown(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnMove(MoveEvent& event) override;
  void Enabled() override;
  void LateUpdate() override;

 private:
  float Round(float value) const;
  void MoveToPointer(const PointerEvent& event);
  void Show();
  float shown_ = 0;
};

}  // namespace Kas
