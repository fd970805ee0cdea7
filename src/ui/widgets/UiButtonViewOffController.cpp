#include "ui/widgets/UiButtonViewOffController.h"

#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "ui/FrameState.h"

namespace Kas {

REGISTER(UiButtonViewOffController);

void UiButtonViewOffController::Update() {
  auto& frame = CoreFrame::LastUpdateFrame;
  if (GameSetting::IsKa1 && frame && image_) image_->Color = {1, 1, 1, Ka1State::IsWindowHidden(*frame) ? 0.f : 1.f};
}

}  // namespace Kas
