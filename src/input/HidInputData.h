#pragma once

#include <cstdint>

namespace Kas {

/// What the pad's sticks, cross and buttons do now, and what they did at the poll before.
struct HidInputData {
  /// A stick or the cross.
  struct DataAxis {
    float AxisX = 0, AxisY = 0;  // -1 to 1, to the right and up
    bool Up = false, Down = false, Left = false, Right = false, Button = false;

    int X() const { return Right ? 1 : Left ? -1 : 0; }
    int Y() const { return Up ? 1 : Down ? -1 : 0; }
    bool IsAxis() const { return Up || Down || Left || Right; }
    bool PushedButton() const { return Button && !wasButton_; }
    bool PushedAxis() const { return (IsAxis() || Button) && !wasAny_; }

    void SetAxes(float x, float y);  // and the directions that follow from them
    void NextFrame();

   private:
    bool wasButton_ = false, wasAny_ = false;
  };

  /// The eight directions of the left stick and the cross together.
  struct DataAxisExRaw : DataAxis {
    void UpdateAxisData(const DataAxis& leftStick, const DataAxis& pad);
  };

  /// The same, but who lets go of one half of a diagonal has not pressed the other.
  struct DataAxisEx : DataAxis {
    void UpdateAxisData(const DataAxis& leftStick, const DataAxis& pad);

   private:
    bool wasDiagonal_ = false;
  };

  DataAxis LeftStick, RightStick, Pad;
  DataAxisEx Arrow;
  DataAxisExRaw RawArrow;

  /// A bit for each button, in the order of the pad's names from ButtonRight on.
  struct {
    uint16_t Held = 0, WereHeld = 0;
  } Button;

  void NextFrame();
};

}  // namespace Kas
