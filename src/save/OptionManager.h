#pragma once

#include "core/Singleton.h"

namespace Kas {

/// The player's options: kept in the preferences, and told to the core.
class OptionManager : public MonoSingleton<OptionManager> {
 public:
  // Steps, as the option screens count them.
  int VolumeBgm = 5, VolumeSe = 7, VolumeVoice = 9;
  int CameraSpeedValue = 2;
  int FpsYureAnimeValue = 1;  // whether the camera shakes
  int VoiceKind = 0;          // the voices' language: 0 is Japanese, all others English

  void Init();
  void LoadAllValue();
  void SaveAllValue() const;
  void SendValue() const;
  void DefaultAllValue();  // the voices' language stays
  bool IsInit() const { return isInit_; }

 private:
  bool isInit_ = false;
};

}  // namespace Kas
