#pragma once

#include "core/Singleton.h"

namespace Kas {

/// The player's options: kept in the preferences, and sent to the core.
class OptionManager : public MonoSingleton<OptionManager> {
 public:
  // Each value is the number of a step on the option screens.
  int VolumeBgm = 5, VolumeSe = 7, VolumeVoice = 9;
  int CameraSpeedValue = 2;
  int FpsYureAnimeValue = 1;  // whether the camera shakes
  int VoiceKind = 0;          // the voices' language: 0 is Japanese, all others English

  void Init();
  void LoadAllValue();
  void SaveAllValue() const;
  void SendValue() const;
  void DefaultAllValue();  // resets everything except the voices' language
  bool IsInit() const { return isInit_; }

 private:
  bool isInit_ = false;
};

}  // namespace Kas
