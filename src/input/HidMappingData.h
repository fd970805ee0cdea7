#pragma once

#include <array>
#include <filesystem>
#include <string>

namespace Kas {

/// The pad's functions. Its left pad is the cross; the four face buttons are named by their place.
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

/// The button of each of the game's actions.
struct HidAssignData {
  PadNameEnum Attack = PadNameEnum::ButtonRight, Cancel = PadNameEnum::ButtonDown, ItemMenu = PadNameEnum::ButtonUp,
              FaceDirection = PadNameEnum::ButtonLeft, ShotArrow = PadNameEnum::ButtonL,
              Diagonal = PadNameEnum::ButtonR, MinimapChange = PadNameEnum::ButtonSelect,
              VrelUseSkill = PadNameEnum::ButtonZr, Minimap = PadNameEnum::ButtonStart, Help = PadNameEnum::ButtonZl,
              BirdEyeView = PadNameEnum::RightAxisButton;
};

/// Which of the device's axes and buttons serves each of the pad's functions: the file HidMapping.json.
struct HidMappingData {
  static constexpr int NowVersion = 201706010;
  static constexpr int AxisValueMax = 16;  // by the number in an axis' name; 0 serves none

  int Version = 0;  // 0: there is no mapping, and keys take the pad's place
  std::array<float, AxisValueMax> AxisCenterValue{}, AxisMaxValue{}, AxisMinValue{};
  float BoostLeftAxisUpDown = 0, BoostLeftAxisLeftRight = 0, BoostRightAxisUpDown = 0, BoostRightAxisLeftRight = 0;

  struct Function {
    std::string Name;  // "A01" to "A15" is an axis, "B00" to "B24" a button; empty: nothing serves it
    float Value = 0;   // where the axis went when it was assigned, 1 or -1; 1 for a button

    int GetAxis() const { return GetNumber('A', 1, 15); }  // -1 for none
    int GetButton() const { return GetNumber('B', 0, 24); }

   private:
    int GetNumber(char kind, int first, int last) const;
  };
  std::array<Function, 25> Functions{};
  const Function& operator[](PadNameEnum name) const { return Functions[size_t(name)]; }

  static std::filesystem::path GetFile();
  /// Without a file, or with one that can't be read, there is no mapping.
  static HidMappingData Read();
  static HidMappingData ReadUsual();  // for the layout that most pads have
  void Write() const;
};

}  // namespace Kas
