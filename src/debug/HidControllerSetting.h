#pragma once

#include <map>

#include "engine/ui/Controls.h"
#include "input/HidMappingData.h"

namespace Kas {

/// Lets users assign functions to the inputs of their pad: they click a function, and then press the button or move the
/// stick for it. The game reads the saved file when it starts. A boost makes a stick more sensitive. The objects are
/// named after functions ("LeftAxisUp"), inputs ("A01") and boosts ("BoostLeftAxisUpDown").
class HidControllerSetting : public Component {
 public:
  FIELD(Ref<Object>, Functions);
  FIELD(Ref<Object>, Inputs);
  FIELD(Ref<Object>, Boosts);
  FIELD(Ref<Image>, InitializeButton);
  FIELD(Ref<Image>, SaveButton);

  METHOD(OnClick, Object& function);
  METHOD(OnChecked, Object& input);  // unchecking drops an input that moved by mistake; a checked one isn't detected
  METHOD(OnBoostChecked, Object& boost);
  METHOD(OnInitialize);  // takes the pad's present state as its state at rest
  METHOD(OnSave);
  METHOD(OnDelete);

  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void Update() override;

 private:
  void Read();
  void Measure();
  void Detect(const std::string& name, bool hasMoved, float value);
  void Assign();
  void Show();
  bool IsOn(const HidMappingData::Function& function, float sensitivity) const;

  HidMappingData hidMappingData_;
  std::map<std::string, float> values_, valuesBefore_;  // for each input: an axis from -1 to 1, a button 0 or 1
  std::map<std::string, bool> checked_;
  std::map<std::string, float> selectedData_;  // inputs that have moved since a function was chosen, with directions
  PadNameEnum selectedPadName_ = PadNameEnum::None;
  bool isInitialized_ = false, isDirty_ = false;
};

}  // namespace Kas
