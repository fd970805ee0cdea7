#pragma once

#include "engine/ui/Selectable.h"

namespace Kas {

/// A value that is dragged, or moved in steps by keys and pad. Also serves as a gauge, with Interactable off.
class Slider : public Selectable, public IBeginDrag, public IDrag {
 public:
  FIELD(float, Value, 0);  // in code, use Set
  FIELD(float, Min, 0);
  FIELD(float, Max, 1);
  FIELD(bool, IsWhole, false);  // only whole numbers
  FIELD(float, KeyStep, 0);     // 0: a tenth of the range, or 1 for whole numbers
  FIELD(bool, IsVertical, false);
  FIELD(Ref<Rect>, Fill, None);    // ends at the value
  FIELD(Ref<Rect>, Handle, None);  // stands at the value
  FIELD(Event, Changed);

  METHOD(Set, float value);      // tells of it only when it changes
  void SetQuietly(float value);  // tells nobody
  float GetPart() const;         // 0 to 1

  void OnPointerDown(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnMove(MoveEvent& event) override;
  void Enabled() override;
  void LateUpdate() override;

 private:
  float Round(float value) const;
  void Follow(const PointerEvent& event);
  void Show();
  float shown_ = 0;
};

}  // namespace Kas
