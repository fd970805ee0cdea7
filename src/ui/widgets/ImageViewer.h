#pragma once

#include <functional>

#include "engine/ui/Image.h"
#include "input/TouchArea.h"

namespace Kas {

/// Shows a picture as large as the screen. The player can drag, pinch and turn it.
class ImageViewer : public Component {
 public:
  FIELD(Ref<TouchArea>, touchArea);
  FIELD(Ref<Image>, ImageFullSize);
  FIELD(std::vector<Ref<Object>>, Buttons);  // hidden after some seconds without input

  void SetSprite(const Asset<Sprite>& sprite);
  void ResetSprite() { SetSprite(None); }
  METHOD(ResetDefault, bool playSe);
  METHOD(ChangeRotation);
  void SetTouchStartAction(std::function<void()> action) { touchStartAction_ = std::move(action); }
  void SetTouchEndWaitAction(std::function<void()> action, double second);

  bool TouchStart = false;  // true in the frame in which a touch begins
  bool IsTouching() const { return touchArea->Pushed; }

  void Update() override;

 private:
  struct Position {
    float Top = 0, Bottom = 0, Left = 0, Right = 0;
    Position operator*(float rate) const { return {Top * rate, Bottom * rate, Left * rate, Right * rate}; }
  };
  bool IsButtonSelected() const;  // whether keys or pad have selected one
  bool IsMouseInUse();            // whether the mouse moves, or is over a button, the back button included
  void KeepButtonsVisible();      // shows the buttons for a while, since the player is using it
  void ShowButtons(bool isShown);
  void Drag();
  void Pinch();

  bool pushing_ = false, pinching_ = false;
  Vector2 imageFullSizeStartPos_, mousePosition_;
  float scaleRate_ = 1, nowRate_ = 1;
  Position maxPosition_, curMaxPosition_;
  bool changeRotation_ = true;  // the next turn is by 90 degrees, not back
  double touchEndActionTime_ = 0, touchEndWaitSecond_ = 2;
  std::function<void()> touchStartAction_, touchEndWaitAction_;
};

}  // namespace Kas
