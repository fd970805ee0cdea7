#pragma once

#include <functional>

#include "engine/platform/Input.h"
#include "engine/scene/Members.h"
#include "input/HidInputData.h"
#include "input/HidMappingData.h"

namespace Kas {

/// The player's pad, or the keys that replace it. The first query in a frame reads the devices, so that all queries in
/// that frame agree.
class Hid : public Listed {
 public:
  SETTING(bool, Enabled, true);       // if disabled, no button counts as just pressed
  SETTING(bool, UseKeyboard, false);  // keys replace the sticks while any key or mouse button is held

  static const HidInputData::DataAxis& LeftStick() { return Poll().LeftStick; }
  static const HidInputData::DataAxis& RightStick() { return Poll().RightStick; }
  static const HidInputData::DataAxis& Pad() { return Poll().Pad; }
  static const HidInputData::DataAxis& Arrow() { return Poll().Arrow; }
  static const HidInputData::DataAxis& RawArrow() { return Poll().RawArrow; }

  /// Whether a button is held. Hold and Down work for the sticks' buttons and the ten others; for directions, they
  /// return false.
  static bool Hold(PadNameEnum name);
  static bool Down(PadNameEnum name);  // pressed in this frame

  /// Whether the player triggers one of the game's actions.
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

  /// Makes buttons that are held now not count as just pressed until they are pressed again.
  static void ClearButtonPushed();
  /// Returns the current state, so that debug tools can press the pad's buttons for this frame.
  static HidInputData& GetInput() { return Poll(); }
  static uint16_t GetBit(PadNameEnum button);  // 0 for anything but the ten buttons
  /// Called at each reading, so that an on-screen pad can add its presses to the player's.
  static inline std::function<void(HidInputData&)> AddPresses;

  /// Call this after the mapping file has changed.
  static void ReloadSetting();

 private:
  static constexpr HidAssignData Assign{};
  static HidInputData& Poll();
};

}  // namespace Kas
