#include "input/HidInputData.h"

#include <initializer_list>

namespace Kas {

void HidInputData::DataAxis::SetAxes(float x, float y) {
  AxisX = x;
  AxisY = y;
  Up = y > 0;
  Down = y < 0;
  Left = x < 0;
  Right = x > 0;
}

void HidInputData::DataAxis::NextFrame() {
  wasButton_ = Button;
  wasAny_ = IsAxis() || Button;
  SetAxes(0, 0);
}

/// Opposite directions cancel each other.
static void SetArrow(HidInputData::DataAxis& arrow, const HidInputData::DataAxis& leftStick,
                     const HidInputData::DataAxis& pad) {
  int x = int(leftStick.Right || pad.Right) - int(leftStick.Left || pad.Left);
  int y = int(leftStick.Up || pad.Up) - int(leftStick.Down || pad.Down);
  arrow.SetAxes(float(x), float(y));
}

void HidInputData::DataAxisExRaw::UpdateAxisData(const DataAxis& leftStick, const DataAxis& pad) {
  SetArrow(*this, leftStick, pad);
}

void HidInputData::DataAxisEx::UpdateAxisData(const DataAxis& leftStick, const DataAxis& pad) {
  bool isVertical = leftStick.Up || leftStick.Down || pad.Up || pad.Down;
  bool isHorizontal = leftStick.Left || leftStick.Right || pad.Left || pad.Right;
  bool isReleased = wasDiagonal_ && isVertical != isHorizontal;
  wasDiagonal_ = isVertical && isHorizontal;
  if (isReleased) SetAxes(0, 0);
  else SetArrow(*this, leftStick, pad);
}

void HidInputData::NextFrame() {
  for (auto* axis : std::initializer_list<DataAxis*>{&LeftStick, &RightStick, &Pad, &Arrow, &RawArrow})
    axis->NextFrame();
  Button.WereHeld = Button.Held;
  Button.Held = 0;
}

}  // namespace Kas
