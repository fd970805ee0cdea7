#pragma once

#include <array>
#include <filesystem>
#include <string>

namespace Kas {

/// The functions of a pad, to which the device's axes and buttons are mapped. LeftPad is the D-pad; the four face
/// buttons are named by their position.
enum class PadNameEnum {
  None,
  LeftAxisUp,
  LeftAxisLeft,
  LeftAxisRight,
  LeftAxisDown,
  LeftAxisButton,
  LeftPadUp,
  LeftPadLeft,
  LeftPadRight,
  LeftPadDown,
  RightAxisUp,
  RightAxisLeft,
  RightAxisRight,
  RightAxisDown,
  RightAxisButton,
  ButtonRight,
  ButtonDown,
  ButtonUp,
  ButtonLeft,
  ButtonL,
  ButtonR,
  ButtonZl,
  ButtonZr,
  ButtonSelect,
  ButtonStart
};

/// The button for each of the game's actions.
struct HidAssignData {
  PadNameEnum Attack = PadNameEnum::ButtonRight, Cancel = PadNameEnum::ButtonDown, ItemMenu = PadNameEnum::ButtonUp,
              FaceDirection = PadNameEnum::ButtonLeft, ShotArrow = PadNameEnum::ButtonL,
              Diagonal = PadNameEnum::ButtonR, MinimapChange = PadNameEnum::ButtonSelect,
              VrelUseSkill = PadNameEnum::ButtonZr, Minimap = PadNameEnum::ButtonStart, Help = PadNameEnum::ButtonZl,
              BirdEyeView = PadNameEnum::RightAxisButton;
};

/// The device's axis or button for each function of a pad. This is stored in the file HidMapping.json.
struct HidMappingData {
  static constexpr int NowVersion = 201706010;
  static constexpr int AxisValueMax = 16;  // size of the Axis...Value arrays; an axis' index is the number in its name

  int Version = 0;  // 0 if there is no mapping; keys then replace the pad
  std::array<float, AxisValueMax> AxisCenterValue{}, AxisMaxValue{}, AxisMinValue{};
  float BoostLeftAxisUpDown = 0, BoostLeftAxisLeftRight = 0, BoostRightAxisUpDown = 0, BoostRightAxisLeftRight = 0;

  struct Function {
    std::string Name;  // an axis from "A01" to "A15", or a button from "B00" to "B24"; empty if neither is assigned
    float Value = 0;   // 1 or -1, the direction in which the axis was pushed when it was assigned; 1 for a button

    int GetAxis() const { return GetNumber('A', 1, 15); }  // -1 for none
    int GetButton() const { return GetNumber('B', 0, 24); }

   private:
    int GetNumber(char kind, int first, int last) const;
  };
  std::array<Function, 25> Functions{};
  const Function& operator[](PadNameEnum name) const { return Functions[size_t(name)]; }

  static std::filesystem::path GetPath();
  /// Reads the player's mapping. If the file is missing or can't be read, Version is 0.
  static HidMappingData Read();
  static HidMappingData ReadDefault();  // reads the mapping that suits most pads
  void Write() const;
};

}  // namespace Kas
