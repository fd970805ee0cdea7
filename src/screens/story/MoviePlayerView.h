#pragma once

#include "input/TouchArea.h"
#include "screens/story/MovieSkip.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Takes all taps while a movie plays. A tap skips the movie. Once the story has begun, the player is asked first.
class MoviePlayerView : public BaseGameView<int> {
 public:
  FIELD(Ref<Kas::TouchArea>, TouchArea);
  SETTING(bool, SkipOpening, false);  // skips all movies that play before the story begins

 private:
  enum Mode { Idle, Playing, Skipped };

  int GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame&) override { gameViewState_.Active = mode_ != Idle; }
  void Process(int mode, const Game::UpdateFrame& frame) override;

  void WatchTaps(bool isInStory);
  void Skip();

  bool pushing_ = false;
  MovieSkip skip_;
};

}  // namespace Kas
