#pragma once

#include "input/TouchAreaHandler.h"
#include "screens/story/MovieSkip.h"
#include "ui/BaseGameView.h"

namespace Kas {

enum class Ka2MovieMode { Init, Main, Skip, End };

/// Takes all taps while a movie plays in title 2. A tap asks whether to skip the movie.
class Ka2MoviePlayerView : public BaseGameView<Ka2MovieMode> {
 public:
  FIELD(Ref<Kas::TouchAreaHandler>, TouchAreaHandler);
  SETTING(bool, LogEnabled, false);

 private:
  using Mode = Ka2MovieMode;
  Mode GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;

  MovieSkip skip_;
};

}  // namespace Kas
