#include "save/OptionManager.h"

#include "core/GameSetting.h"
#include "core/Preferences.h"
#include "core/Requests.h"
#include "protocol/game/System.h"

namespace Kas {

REGISTER(OptionManager);

static constexpr struct {
  const char* Key;
  int OptionManager::*Field;
  int Default;
} options[] = {{"VolumeBgm", &OptionManager::VolumeBgm, 5},
               {"VolumeSe", &OptionManager::VolumeSe, 7},
               {"VolumeVoice", &OptionManager::VolumeVoice, 9},
               {"CameraSpeed", &OptionManager::CameraSpeedValue, 2},
               {"FpsYureAnime", &OptionManager::FpsYureAnimeValue, 1}};

void OptionManager::Init() {
  LoadAllValue();
  SendValue();
  isInit_ = true;
}

void OptionManager::LoadAllValue() {
  for (auto& [key, field, fallback] : options) this->*field = Preferences::GetInt(key, fallback);
  int defaultVoiceKind = GameSetting::VoiceLang == Master::LangType::Ja ? 0 : 2;
  VoiceKind = Preferences::GetInt("VoiceKind", defaultVoiceKind);
}

void OptionManager::SaveAllValue() const {
  for (auto& [key, field, fallback] : options) Preferences::SetInt(key, this->*field);
  Preferences::SetInt("VoiceKind", VoiceKind);
}

void OptionManager::SendValue() const {
  WriteMessage(Game::OptionRequest{.BgmVol = VolumeBgm * 10,
                                   .SeVol = VolumeSe * 10,
                                   .VoiceVol = VolumeVoice * 10,
                                   .FpsCameraAnime = FpsYureAnimeValue,
                                   .TargetSpeed = CameraSpeedValue});
}

void OptionManager::DefaultAllValue() {
  for (auto& [key, field, fallback] : options) this->*field = fallback;
  SaveAllValue();
}

}  // namespace Kas
