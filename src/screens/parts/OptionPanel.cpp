#include "screens/parts/OptionPanel.h"

#include "save/OptionManager.h"

namespace Kas {

REGISTER(OptionPanel);

void OptionPanel::Enabled() {
  OptionManager::Instance->LoadAllValue();
  Show();
}

void OptionPanel::Show() {
  auto& options = *OptionManager::Instance;
  BgmSlider->SetQuietly(float(options.VolumeBgm));
  SeSlider->SetQuietly(float(options.VolumeSe));
  VoiceSlider->SetQuietly(float(options.VolumeVoice));
  SpeedSlider->SetQuietly(float(options.CameraSpeedValue));
  FpsCameraAnime->SetQuietly(options.FpsYureAnimeValue != 0);
  ShowNumbers();
}

void OptionPanel::ShowNumbers() {
  const Ref<Slider> sliders[] = {BgmSlider, SeSlider, VoiceSlider, SpeedSlider};
  for (size_t i = 0; i < std::min(Numbers.size(), std::size(sliders)); ++i)
    Numbers[i]->Text = std::to_string(int(sliders[i]->Value));
}

void OptionPanel::OnValueChange() {
  auto& options = *OptionManager::Instance;
  options.VolumeBgm = int(BgmSlider->Value);
  options.VolumeSe = int(SeSlider->Value);
  options.VolumeVoice = int(VoiceSlider->Value);
  options.CameraSpeedValue = int(SpeedSlider->Value);
  options.FpsYureAnimeValue = FpsCameraAnime->IsOn;
  options.SendValue();
  options.SaveAllValue();
  ShowNumbers();
}

void OptionPanel::OnDefaultButtonClick() {
  OptionManager::Instance->DefaultAllValue();
  OptionManager::Instance->SendValue();
  Show();
}

}  // namespace Kas
