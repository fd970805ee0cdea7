#pragma once

#include <array>
#include <string>
#include <vector>

#include "protocol/game/System.h"
#include "standin/FrontEnd.h"

namespace Kas::Standin {

/// What is heard. Nothing is loud before the player's volumes are known. What begins in one frame comes one after the
/// other, the same only once, and a window without its sound.
class Sounds {
 public:
  explicit Sounds(FrontEnd& frontEnd) : frontEnd_(frontEnd) {}

  enum Signal { Refusal, Press, Highlight = 5, Window = 8, Page = 15, Choice = 35 };  // among the screens' own sounds
  void Play(int number, int bank = 0);
  enum Event { Hit = 5, Miss, Word, Hurry, Stamp, Gained, Gift, Lock, Gong, Beat, LeftBell, RightBell, Lamp };
  void Signal(Event event) { Play(event, 1); }
  void PlayVoice(int number);
  void EndFrame();
  void SetMusic(const std::string& number, bool isEndless = true);  // or "off"
  const std::string& GetMusic() const { return music_; }

  /// At the steps that options begin with, all sounds as it was recorded. They first come when the front end's own
  /// start is over, which has a music of its own. Later, whoever changes them hears how loud it is now.
  void SetVolumes(const Game::OptionRequest& options);

 private:
  enum Kind { Music, Voices, Effects };
  struct Effect {
    int Bank, Number;
    int Frames = 0;  // until it's heard
    bool operator==(const Effect& other) const { return Bank == other.Bank && Number == other.Number; }
  };
  void Send(const Effect& effect);
  void PlayMusic();

  FrontEnd& frontEnd_;
  std::string music_;
  bool isMusicEndless_ = true;
  int voice_ = 1;                      // that was heard last, or anybody's
  std::vector<Effect> now_, waiting_;  // of this frame, and of earlier ones
  bool hasVolumes_ = false;
  std::array<float, 3> options_{1, 1, 1};  // the front end's own, by kinds
};

}  // namespace Kas::Standin
