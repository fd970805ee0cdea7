#pragma once

#include <functional>

#include "engine/platform/Input.h"
#include "engine/scene/Members.h"
#include "input/HidInputData.h"
#include "input/HidMappingData.h"

namespace Kas {

/// The player's pad, or the keys that take its place. It is read at the first question of a frame, so that all
/// questions of a frame get one answer.
class Hid : public Listed {
 public:
  SETTING(bool, Enabled, true);       // off: no button counts as just pressed
  SETTING(bool, UseKeyboard, false);  // keys take the place of the sticks while any of them or the mouse is held

  static const HidInputData::DataAxis& LeftStick() { return Poll().LeftStick; }
  static const HidInputData::DataAxis& RightStick() { return Poll().RightStick; }
  static const HidInputData::DataAxis& Pad() { return Poll().Pad; }
  static const HidInputData::DataAxis& Arrow() { return Poll().Arrow; }
  static const HidInputData::DataAxis& RawArrow() { return Poll().RawArrow; }

  /// Only sticks' buttons and the ten others can be asked for; directions read as false.
  static bool Hold(PadNameEnum name);
  static bool Down(PadNameEnum name);  // since this frame

  /// What the buttons mean to the game.
  static bool Attack() { return Down(Assign.Attack) && !Hold(Assign.Cancel); }
  static bool Enter() { return Down(Assign.Attack); }
  static bool Cancel() { return Down(Assign.Cancel); }
  static bool PassTurn() { return Hold(Assign.Attack) && Hold(Assign.Cancel); }
  static bool Dash() { return Hold(Assign.Cancel); }
  static bool ItemMenu() { return Down(Assign.ItemMenu); }
  static bool FaceDirection() { return Hold(Assign.FaceDirection); }
  static bool ShotArrow() { return Down(Assign.ShotArrow); }
  static bool Diagonal() { return Hold(Assign.Diagonal); }
  static bool GuidePlay() { return Hold(Assign.MinimapChange); }
  static bool VrelUseSkill() { return Down(Assign.VrelUseSkill); }
  static bool Minimap() { return Hold(Assign.Minimap); }
  static bool Help() { return Hold(Assign.Help); }
  static bool BirdEyeView() { return Down(Assign.BirdEyeView); }
  static bool DebugMenu() { return Down(Assign.VrelUseSkill) && Hold(Assign.Cancel); }

  /// False for all keys while the player types a text.
  static bool IsKeyHeld(Key key);

  /// What is held now doesn't count as just pressed until it is pressed anew.
  static void ClearButtonPushed();
  /// For debug tools, which press the pad's buttons for this frame.
  static HidInputData& GetInput() { return Poll(); }
  static uint16_t GetBit(PadNameEnum button);  // 0 for anything but the ten buttons
  /// A pad on the screen: presses beside the player's, each time they are read.
  static inline std::function<void(HidInputData&)> AddPresses;

  /// After the mapping file has changed.
  static void ReloadSetting();

 private:
  static constexpr HidAssignData Assign{};
  static HidInputData& Poll();
};

}  // namespace Kas
