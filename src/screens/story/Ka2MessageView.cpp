#include "screens/story/Ka2MessageView.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "protocol/game/Adventure.h"
#include "screens/story/Ka2MainView.h"
#include "ui/FrameState.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(Ka2MessageView);

using enum Game::KaCtrl;

/// Moves the touch area behind all other screens, so that they get their touches first.
Task Ka2MessageView::MoveTouchArea() {
  co_await Until([] { return bool(GameViews::Find<Ka2MainView>()); });
  TouchArea->GetObject().SetParent(*GameViews::Find<Ka2MainView>()->Contents);
}

/// In the locked car, touches advance the story only while there is text: all others are meant for the puzzles.
void Ka2MessageView::Process(int, const Game::UpdateFrame& frame) {
  Game::UpdateMessageRequest request;
  bool hasText = int(frame.Ka2Escape.Mode) == 0 || Ka2State::IsMessage(frame);
  if (AutoSkip || (hasText && TouchHandler->IsLongTapping())) {
    CoreFrame::PushKeyControl(CtrlMessSkip);
    request.SuperSkip = !frame.Ka2Quenfold.Active;
  } else if (hasText && TouchHandler->IsTaped) {
    CoreFrame::PushKeyControl(CtrlMessNext);
    CoreFrame::PushKeyControl(CtrlReact);
  }
  WriteMessage(request);
}

}  // namespace Kas
