#include "ui/widgets/ImageViewer.h"

#include <algorithm>
#include <cmath>

#include "core/Sounds.h"
#include "engine/platform/Input.h"
#include "engine/ui/EventSystem.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

REGISTER(ImageViewer);

/// While it has none, nothing is seen: an image would be a white rectangle.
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
  Wait();
}

void ImageViewer::ChangeRotation() {
  AppUtil::PlayPageNextSe();
  ImageFullSize->GetRect().Rotation = changeRotation_ ? 90 : 0;
  changeRotation_ = !changeRotation_;
  Wait();
}

void ImageViewer::SetTouchEndWaitAction(std::function<void()> action, double second) {
  touchEndWaitAction_ = std::move(action);
  if (second > 0) touchEndWaitSecond_ = second;
}

void ImageViewer::Wait() {
  touchEndActionTime_ = Time::Game + touchEndWaitSecond_;
  ShowButtons(true);
}

void ImageViewer::ShowButtons(bool isShown) {
  for (auto& button : Buttons)
    if (button) button->SetActive(isShown);
}

bool ImageViewer::IsButtonChosen() const {
  auto chosen = EventSystem::GetSelected();
  return chosen && EventSystem::IsNavigating() && chosen->GetAbove<ImageViewer>();
}

bool ImageViewer::IsMouseComing() {
  auto& input = Input::Now();
  bool hasMoved = std::exchange(mousePosition_, input.MousePosition) != input.MousePosition;
  if (!input.HasMouse) return false;
  auto isPointedAt = [](auto& button) { return button && EventSystem::IsPointedAt(*button); };
  return hasMoved || isPointedAt(EventSystem::WayBack) || std::ranges::any_of(Buttons, isPointedAt);
}

void ImageViewer::Update() {
  bool isComing = IsMouseComing() || IsButtonChosen();
  if ((TouchStart || isComing) && touchStartAction_) touchStartAction_();
  bool isHeld = touchArea->Pushed;
  if (isHeld || isComing) Wait();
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

/// Each way is followed on its own, as far as the picture may go.
void ImageViewer::Drag() {
  auto wanted = imageFullSizeStartPos_ + touchArea->DragDelta;
  auto& position = ImageFullSize->GetRect().Position;
  if (wanted.X > curMaxPosition_.Right && wanted.X < curMaxPosition_.Left) position.X = wanted.X;
  if (wanted.Y > curMaxPosition_.Bottom && wanted.Y < curMaxPosition_.Top) position.Y = wanted.Y;
}

void ImageViewer::Pinch() {
  auto& rect = ImageFullSize->GetRect();
  if (!std::exchange(pinching_, true)) {
    scaleRate_ = nowRate_ = rect.Scale.X;
    return;
  }
  constexpr float jump = 0.2f;  // more in one frame is a mistake
  float rate = touchArea->PinchRate;
  if (rate == 0 || !std::isfinite(rate)) return;
  float before = std::exchange(nowRate_, std::clamp(rate * scaleRate_, 0.5f, 3.f));
  if (nowRate_ == before || std::abs(nowRate_ - before) > jump) return;

  curMaxPosition_ = maxPosition_ * nowRate_;
  auto fit = [](float& value, float least, float most) {
    if (value <= least || value >= most) value = 0.98f * (value > 0 ? most : least);
  };
  fit(rect.Position.X, curMaxPosition_.Right, curMaxPosition_.Left);
  fit(rect.Position.Y, curMaxPosition_.Bottom, curMaxPosition_.Top);
  rect.Scale = {nowRate_, nowRate_};
}

}  // namespace Kas
