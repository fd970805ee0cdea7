#pragma once

#include <cstdint>

namespace Kas {

/// The state of the pad's sticks, D-pad and buttons, now and at the previous reading.
struct HidInputData {
  /// The state of a stick or of the D-pad.
  struct DataAxis {
    float AxisX = 0, AxisY = 0;  // from -1 to 1; right and up are positive
    bool Up = false, Down = false, Left = false, Right = false, Button = false;

    int X() const { return Right ? 1 : Left ? -1 : 0; }
    int Y() const { return Up ? 1 : Down ? -1 : 0; }
    bool IsAxis() const { return Up || Down || Left || Right; }
    bool PushedButton() const { return Button && !wasButton_; }
    bool PushedAxis() const { return (IsAxis() || Button) && !wasAny_; }

    void SetAxes(float x, float y);  // also sets the four directions
    void NextFrame();

   private:
    bool wasButton_ = false, wasAny_ = false;
  };

  /// The direction that the left stick and the D-pad give together, one of eight.
  struct DataAxisExRaw : DataAxis {
    void UpdateAxisData(const DataAxis& leftStick, const DataAxis& pad);
  };

  /// Like DataAxisExRaw, but without a direction for one frame after one half of a diagonal was released, since the
  /// other half usually follows.
  struct DataAxisEx : DataAxis {
    void UpdateAxisData(const DataAxis& leftStick, const DataAxis& pad);

   private:
    bool wasDiagonal_ = false;
  };

  DataAxis LeftStick, RightStick, Pad;
  DataAxisEx Arrow;
  DataAxisExRaw RawArrow;

  /// One bit per button, in PadNameEnum's order from ButtonRight on.
  struct {
    uint16_t Held = 0, WereHeld = 0;
  } Button;

  void NextFrame();
};

}  // namespace Kas
