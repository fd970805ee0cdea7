#include "core/CoreFrame.h"

#include <cmath>

#include "core/AppUtil.h"
#include "core/FrameHooks.h"

namespace Kas {

bool CoreFrame::SendClickPosition(float x, float y, bool overflow) {
  if (!UpdateFrameRequest) return false;
  if (!overflow && (std::abs(x) > 960 || std::abs(y) > 544)) return false;
  auto position = AppUtil::UiToNativePosition(x, y);
  UpdateFrameRequest->NeedUpdatePosition = true;
  UpdateFrameRequest->Position = {.X = position.X, .Y = position.Y};
  return true;
}

void CoreFrame::PushKeyControl(Game::KaCtrl control) { FrameHooks::PushKeyControl(int(control)); }

bool CoreFrame::IsPressed(Game::KaCtrl control) {
  auto index = size_t(control);
  return UpdateFrameRequest && index < UpdateFrameRequest->CtrlList.size() && UpdateFrameRequest->CtrlList[index];
}

}  // namespace Kas
