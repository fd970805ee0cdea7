#pragma once

#include <map>

#include "engine/ui/Controls.h"
#include "input/HidMappingData.h"

namespace Kas {

/// Gives a pad's buttons and sticks other meanings: a click on a function, then a move on the pad. It writes the file
/// that the game reads when it starts. Functions, inputs and boosts are objects with their names, "LeftAxisUp",
/// "A01" and "BoostLeftAxisUpDown".
class HidControllerSetting : public Component {
 public:
  FIELD(Ref<Object>, Functions);
  FIELD(Ref<Object>, Inputs);
  FIELD(Ref<Object>, Boosts);
  FIELD(Ref<Image>, InitializeButton);
  FIELD(Ref<Image>, SaveButton);

  METHOD(OnClick, Object& function);
  METHOD(OnChecked, Object& input);  // a marked one is left out when the pad is searched
  METHOD(OnBoostChecked, Object& boost);
  METHOD(OnInitialize);  // as the pad is now, it rests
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
  std::map<std::string, float> values_, valuesBefore_;  // by input: an axis from -1 to 1, a button 0 or 1
  std::map<std::string, bool> checked_;
  std::map<std::string, float> selectedData_;  // what has moved since a function was chosen, and where to
  PadNameEnum selectedPadName_ = PadNameEnum::None;
  bool isInitialized_ = false, isDirty_ = false;
};

}  // namespace Kas
