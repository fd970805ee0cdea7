#include "debug/TestHidController.h"

#include <fmt/format.h>

#include "core/AppUtil.h"
#include "input/Hid.h"

namespace Kas {

REGISTER(TestHidController);

using Axis = HidInputData::DataAxis;
constexpr int32_t nothing = U'　', both = U'Ｅ';

static int32_t GetDirection(const Axis& axis) {
  if (axis.Up) {
    if (axis.Left) return axis.Right ? both : int32_t(U'↖');
    return axis.Right ? U'↗' : axis.Down ? both : int32_t(U'↑');
  }
  if (axis.Left && axis.Right) return both;
  if (axis.Down) return axis.Left ? U'↙' : axis.Right ? U'↘' : U'↓';
  return axis.Left ? U'←' : axis.Right ? int32_t(U'→') : nothing;
}

/// Returns a symbol for each line, in their order. The sixth is the arrow, which the left stick moves, too.
static std::array<int32_t, 16> GetSymbols() {
  auto getButton = [](bool isHeld) { return isHeld ? int32_t(U'〇') : nothing; };
  std::array<int32_t, 16> symbols{GetDirection(Hid::LeftStick()),  getButton(Hid::LeftStick().Button),
                                  GetDirection(Hid::RightStick()), getButton(Hid::RightStick().Button),
                                  GetDirection(Hid::Pad()),        GetDirection(Hid::Arrow())};
  for (size_t i = 6; i < symbols.size(); ++i)
    symbols[i] = getButton(Hid::Hold(PadNameEnum(int(PadNameEnum::ButtonRight) + int(i) - 6)));
  return symbols;
}

void TestHidController::Start() { Hid::ReloadSetting(); }

void TestHidController::Update() {
  constexpr double autoSkipTime = 1;
  constexpr size_t commandTextLength = 31, arrow = 5;
  auto symbols = GetSymbols();
  bool isAnyHeld = false;
  for (size_t i = 0; i < lineCount; ++i) isAnyHeld |= i != arrow && symbols[i] != nothing;
  if (isAnyHeld || symbols != shown_ || Time::Unscaled > shiftedAt_ + autoSkipTime) {
    shown_ = symbols;
    shiftedAt_ = Time::Unscaled;
    for (size_t i = 0; i < lineCount; ++i) {
      auto& history = histories_[i];
      history.resize(commandTextLength + 1, nothing);
      history.erase(history.begin());
      history.push_back(symbols[i]);
    }
  }

  static constexpr const char* names[lineCount] = {"LS", "LB", "RS", "RB", "PA", "AR", "BR", "BD",
                                                   "BU", "BL", "L ", "R ", "ZL", "ZR", "Se", "St"};
  std::string text;
  for (auto& [name, axis] : {std::pair("LeftStick", &Hid::LeftStick()),
                             {"RightStick", &Hid::RightStick()},
                             {"Pad", &Hid::Pad()},
                             {"Arrow", &Hid::Arrow()}})
    text += fmt::format("{} x:{:.3f} y:{:.3f}\n", name, axis->AxisX, axis->AxisY);
  for (size_t i = 0; i < lineCount; ++i)
    text += fmt::format("\n{}:{}", names[i], AppUtil::UnicodeToString(histories_[i]));
  TextArea->Text = text;
}

}  // namespace Kas
