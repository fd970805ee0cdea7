#pragma once

#include "input/TouchArea.h"
#include "protocol/game/UpdateFrame.h"
#include "ui/IGameView.h"

namespace Kas {

/// Stands over the game while a movie plays. A tap skips it; once the story has begun, only after a question.
class MoviePlayerView : public Component, public IGameView {
 public:
  FIELD(Ref<Object>, Contents);
  FIELD(Ref<Kas::TouchArea>, TouchArea);
  SETTING(bool, SkipOpening, false);  // movies before the story begins

  GameViewState& GetState() override { return gameViewState_; }
  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  enum State { Idle, Playing, Skipped };

  void Created() override { Contents->SetActive(false); }

  void Open();
  void Close();
  void WatchTaps(bool isInStory);
  void Ask();
  void Skip();

  GameViewState gameViewState_;
  State state_ = Idle;
  bool pushing_ = false, dialogOpening_ = false;
};

}  // namespace Kas
