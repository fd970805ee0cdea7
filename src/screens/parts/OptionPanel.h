#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"

namespace Kas {

/// The controls for the player's options, used by all screens that show them. Each change is sent to the core and
/// stored at once.
class OptionPanel : public Component {
 public:
  FIELD(Ref<Slider>, BgmSlider);
  FIELD(Ref<Slider>, SeSlider);
  FIELD(Ref<Slider>, VoiceSlider);
  FIELD(Ref<Slider>, SpeedSlider);
  FIELD(std::vector<Ref<Label>>, Numbers);  // next to the sliders, in the same order
  FIELD(Ref<Toggle>, FpsCameraAnime);       // whether the camera shakes

  METHOD(OnValueChange);
  METHOD(OnDefaultButtonClick);

  void Enabled() override;  // shows what is stored

 private:
  void Show();
  void ShowNumbers();
};

}  // namespace Kas
