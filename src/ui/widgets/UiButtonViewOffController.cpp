#include "ui/widgets/UiButtonViewOffController.h"

namespace Kas {

REGISTER(UiButtonViewOffController);

void UiButtonViewOffController::Update() {
  if (IsWindowOff && image_) image_->Color = {1, 1, 1, IsWindowOff() ? 0.f : 1.f};
}

}  // namespace Kas
