#include "protocol/game/Media.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(AudioInfo);
REGISTER_MESSAGE(AudioMixerInfo);
REGISTER_MESSAGE(AudioSeBankInfo);
REGISTER_MESSAGE(UpdatePlayEndAudio);
REGISTER_MESSAGE(UpdateAudioBgmPlayInfo);
REGISTER_MESSAGE(UpdateAudioBgmVisualizerInfo);
REGISTER_MESSAGE(VideoInfo);
REGISTER_MESSAGE(MovieRequest);

}  // namespace Kas::Game
