#pragma once

#include "protocol/Message.h"

namespace Kas::Game {

struct AudioInfo : Message<AudioInfo> {
  enum class FileType { Bgm, Voice, Se };
  enum class Mode {
    ModeNon,
    ModeExecLoad,
    ModeExecPlay,
    ModeExecReplay,
    ModeExecStop,
    ModeExecFadeOut,
    ModeExecCrossFade,
    ModeExecVolume,
    ModeExecMasterVolume,
    ModeExecPause,
    ModeExecPauseEnd,
    ModeLoad,
    ModePlay,
    ModePause
  };
  WIRE(1, FileType, Type);
  WIRE(2, int32_t, IdxNo);
  WIRE(3, enum Mode, Mode);
  WIRE(4, int32_t, PlayNo);
  WIRE(5, int32_t, PlayNo2);
  WIRE(6, float, Volume);
  WIRE(7, bool, Loop);
};

struct AudioMixerInfo : Message<AudioMixerInfo> {
  WIRE(1, float, Pitch);
  WIRE(2, std::vector<float>, Volume);
};

/// Loads a bank of sound effects.
struct AudioSeBankInfo : Message<AudioSeBankInfo> {
  WIRE(1, int32_t, PlayNo1);
  WIRE(2, int32_t, PlayNo2);
};

/// A sound has ended.
struct UpdatePlayEndAudio : Message<UpdatePlayEndAudio> {
  enum class FileType { Bgm, Voice, Se };
  WIRE(1, FileType, Type);
  WIRE(2, int32_t, IdxNo);
  WIRE(3, int32_t, PlayNo);
};

struct UpdateAudioBgmPlayInfo : Message<UpdateAudioBgmPlayInfo> {
  WIRE(1, bool, IsPlaying);
};

struct UpdateAudioBgmVisualizerInfo : Message<UpdateAudioBgmVisualizerInfo> {
  WIRE(1, bool, IsBass);
  WIRE(2, int32_t, Level0);
  WIRE(3, int32_t, Level1);
  WIRE(4, int32_t, Level2);
  WIRE(5, int32_t, Level3);
  WIRE(6, int32_t, Level4);
  WIRE(7, int32_t, Level5);
  WIRE(8, int32_t, Level6);
};

struct VideoInfo : Message<VideoInfo> {
  WIRE(1, int32_t, No);
  WIRE(2, std::string, FilePath);
  WIRE(3, float, Volume);
  WIRE(4, bool, CaptureFlag);
};

struct MovieRequest : Message<MovieRequest> {
  WIRE(1, bool, Skip);
};

}  // namespace Kas::Game
