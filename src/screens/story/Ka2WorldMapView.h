#pragma once

#include "engine/async/Tween.h"
#include "engine/ui/Image.h"
#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Title 2's hill, along which Marit rides from stop to stop. The core draws it and moves the car.
class Ka2WorldMapView : public BaseGameView<enum GameKa2::Ka2HsTansaku::ScrMode> {
 public:
  FIELD(Ref<CanvasGroup>, Fading);              // everything on this screen
  FIELD(Ref<Kas::TouchAreaSingle>, TouchArea);  // over the picture
  FIELD(Ref<CanvasGroup>, GoButton);            // visible while the car is at a stop
  FIELD(Ref<Image>, GoPicture);
  FIELD(std::vector<Asset<Sprite>>, ButtonSprites);  // the pictures for GoPicture, by the core's NameType

  SETTING(bool, LogEnabled, false);

  METHOD(OnGoButtonClick);
  METHOD(OnLeftButtonClick);
  METHOD(OnRightButtonClick);

 private:
  using State = GameKa2::Ka2HsTansaku;
  using ScrMode = enum State::ScrMode;

  void Created() override;
  ScrMode GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(ScrMode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(ScrMode mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return gameViewState_.Active || Fading->Alpha > 0; }

  void Steer();
  void ShowStop(const State& state);
  Tween Fade(CanvasGroup& group, float alpha, double seconds);

  bool prevPushed_ = false, isAtStop_ = false;
  Tween fade_, goFade_;
};

}  // namespace Kas
