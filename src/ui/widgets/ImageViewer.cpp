#include "ui/widgets/ImageViewer.h"

#include <algorithm>
#include <cmath>

#include "core/Sounds.h"
#include "engine/platform/Input.h"
#include "engine/ui/EventSystem.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

REGISTER(ImageViewer);

/// Without a sprite, the image is hidden: it would be a white rectangle.
void ImageViewer::SetSprite(const Asset<Sprite>& sprite) {
  ShowPicture(*ImageFullSize, sprite);
  auto size = GetRect().GetFullSize();
  curMaxPosition_ = maxPosition_ = {size.Y / 2, -size.Y / 2, size.X / 2, -size.X / 2};
  changeRotation_ = true;
  ImageFullSize->GetRect().Rotation = 0;
}

void ImageViewer::ResetDefault(bool playSe) {
  if (playSe) AppUtil::PlayPageNextSe();
  curMaxPosition_ = maxPosition_;
  ImageFullSize->GetRect().Scale = {1, 1};
  ImageFullSize->GetRect().Position = {};
  KeepButtonsVisible();
}

void ImageViewer::ChangeRotation() {
  AppUtil::PlayPageNextSe();
  ImageFullSize->GetRect().Rotation = changeRotation_ ? 90 : 0;
  changeRotation_ = !changeRotation_;
  KeepButtonsVisible();
}

void ImageViewer::SetTouchEndWaitAction(std::function<void()> action, double second) {
  touchEndWaitAction_ = std::move(action);
  if (second > 0) touchEndWaitSecond_ = second;
}

void ImageViewer::KeepButtonsVisible() {
  touchEndActionTime_ = Time::Game + touchEndWaitSecond_;
  ShowButtons(true);
}

void ImageViewer::ShowButtons(bool isShown) {
  for (auto& button : Buttons)
    if (button) button->SetActive(isShown);
}

bool ImageViewer::IsButtonSelected() const {
  auto chosen = EventSystem::GetSelected();
  return chosen && EventSystem::IsNavigating() && chosen->GetInParent<ImageViewer>();
}

bool ImageViewer::IsMouseInUse() {
  auto& input = Input::Now();
  bool hasMoved = std::exchange(mousePosition_, input.MousePosition) != input.MousePosition;
  if (!input.HasMouse) return false;
  auto isPointedAt = [](auto& button) { return button && EventSystem::IsPointedAt(*button); };
  return hasMoved || isPointedAt(EventSystem::BackButton) || std::ranges::any_of(Buttons, isPointedAt);
}

void ImageViewer::Update() {
  bool isInUse = IsMouseInUse() || IsButtonSelected();
  if ((TouchStart || isInUse) && touchStartAction_) touchStartAction_();
  bool isHeld = touchArea->Pushed;
  if (isHeld || isInUse) KeepButtonsVisible();
  if (Time::Game > touchEndActionTime_ && touchEndWaitAction_) {
    touchEndWaitAction_();
    ShowButtons(false);
  }
  bool isNew = !std::exchange(pushing_, isHeld);
  TouchStart = isHeld && isNew;
  if (TouchStart) imageFullSizeStartPos_ = ImageFullSize->GetRect().Position;

  if (touchArea->TouchCount > 1) return Pinch();
  if (std::exchange(pinching_, false)) {
    imageFullSizeStartPos_ = ImageFullSize->GetRect().Position;
    return touchArea->OverwriteStartPosition();
  }
  if (touchArea->TouchCount == 1 && touchArea->DragDelta != Vector2{}) Drag();
}

/// Moves the picture along each axis separately, as far as it may go.
void ImageViewer::Drag() {
  auto target = imageFullSizeStartPos_ + touchArea->DragDelta;
  auto& position = ImageFullSize->GetRect().Position;
  if (target.X > curMaxPosition_.Right && target.X < curMaxPosition_.Left) position.X = target.X;
  if (target.Y > curMaxPosition_.Bottom && target.Y < curMaxPosition_.Top) position.Y = target.Y;
}

void ImageViewer::Pinch() {
  auto& rect = ImageFullSize->GetRect();
  if (!std::exchange(pinching_, true)) {
    scaleRate_ = nowRate_ = rect.Scale.X;
    return;
  }
  constexpr float maxChange = 0.2f;  // a larger change within one frame is taken for a mistake
  float rate = touchArea->PinchRate;
  if (rate == 0 || !std::isfinite(rate)) return;
  float previousRate = std::exchange(nowRate_, std::clamp(rate * scaleRate_, 0.5f, 3.f));
  if (nowRate_ == previousRate || std::abs(nowRate_ - previousRate) > maxChange) return;

  curMaxPosition_ = maxPosition_ * nowRate_;
  auto fit = [](float& value, float minimum, float maximum) {
    if (value <= minimum || value >= maximum) value = 0.98f * (value > 0 ? maximum : minimum);
  };
  fit(rect.Position.X, curMaxPosition_.Right, curMaxPosition_.Left);
  fit(rect.Position.Y, curMaxPosition_.Bottom, curMaxPosition_.Top);
  rect.Scale = {nowRate_, nowRate_};
}

}  // namespace Kas
