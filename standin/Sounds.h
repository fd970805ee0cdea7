#pragma once

#include <array>
#include <string>
#include <vector>

#include "protocol/game/System.h"
#include "standin/FrontEnd.h"

namespace Kas::Standin {

/// The core's music, voices and effects. Music waits until the player's volumes are known. Effects that are played in
/// the same frame are heard one after the other. Repeated ones are dropped, and so is Window unless it comes first.
class Sounds {
 public:
  explicit Sounds(FrontEnd& frontEnd) : frontEnd_(frontEnd) {}

  enum ScreenSound { Refusal, Press, Highlight = 5, Window = 8, Page = 15, Choice = 35 };  // the screens' own sounds
  void Play(int number, int bank = 0);
  enum GameSound { Hit = 5, Miss, Word, Hurry, Stamp, Gained, Gift, Lock, Gong, Beat, LeftBell, RightBell, Lamp };
  void PlayGameSound(GameSound sound) { Play(sound, 1); }
  void PlayVoice(int number);
  void EndFrame();
  void SetMusic(const std::string& number, bool isEndless = true);  // or `off`
  const std::string& GetMusic() const { return music_; }

  /// Sets the volumes from the options, whose defaults play everything as it was recorded. The first call also starts
  /// the music, since the front end has now finished its start, which has music of its own. Later calls play a sample
  /// effect or voice if its volume has changed.
  void SetVolumes(const Game::OptionRequest& options);

 private:
  enum Kind { Music, Voices, Effects };
  struct Effect {
    int Bank, Number;
    int Frames = 0;  // frames until it is played
    bool operator==(const Effect& other) const { return Bank == other.Bank && Number == other.Number; }
  };
  void Send(const Effect& effect);
  void PlayMusic();

  FrontEnd& frontEnd_;
  std::string music_;
  bool isMusicEndless_ = true;
  int voice_ = 1;                                  // the sample for SetVolumes: the last voice played, or else any
  std::vector<Effect> playedThisFrame_, delayed_;  // effects of this frame; effects that still have to wait
  bool hasVolumes_ = false;
  std::array<float, 3> options_{1, 1, 1};  // the volume of each Kind, as it was sent to the front end
};

}  // namespace Kas::Standin
