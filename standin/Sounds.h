#pragma once

#include <array>
#include <string>

#include "protocol/game/System.h"
#include "standin/FrontEnd.h"

namespace Kas::Standin {

/// What is heard. Nothing is loud before the player's volumes are known.
class Sounds {
 public:
  explicit Sounds(FrontEnd& frontEnd) : frontEnd_(frontEnd) {}

  enum Signal { Refusal, Press, Highlight = 5, Window = 8, Page = 15, Choice = 35 };  // among the screens' own sounds
  void Play(int number, int bank = 0);
  enum Event { Hit = 5, Miss, Word, Hurry, Stamp, Gained, Gift, Lock, Gong, Beat, LeftBell, RightBell, Lamp };
  void Signal(Event event) { Play(event, 1); }
  void PlayVoice(int number);
  void SetMusic(const std::string& number, bool isEndless = true);  // or "off"
  const std::string& GetMusic() const { return music_; }

  /// At the steps that options begin with, all sounds as it was recorded. They first come when the front end's own
  /// start is over, which has a music of its own. Later, whoever changes them hears how loud it is now.
  void SetVolumes(const Game::OptionRequest& options);

 private:
  enum Kind { Music, Voices, Effects };
  void PlayMusic();

  FrontEnd& frontEnd_;
  std::string music_;
  bool isMusicEndless_ = true;
  int voice_ = 0;  // that was heard last
  bool hasVolumes_ = false;
  std::array<float, 3> options_{1, 1, 1};  // the front end's own, by kinds
};

}  // namespace Kas::Standin
