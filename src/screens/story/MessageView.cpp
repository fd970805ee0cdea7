#include "screens/story/MessageView.h"

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "protocol/game/Adventure.h"
#include "screens/pocketbook/PocketbookView.h"
#include "ui/FrameState.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(MessageView);

using namespace Ka1State;

static constexpr int autoIconCounter = 2;  // index in the core's list of animations

/// Moves the buttons Skip and Auto in front of rooms and games, which take touches everywhere, even while somebody
/// speaks. Only the handbook and the screens after it stay in front of them.
Task MessageView::LiftButtons() {
  co_await Until([] { return bool(GameViews::Find<PocketbookView>()); });
  auto& buttons = AutoIconController->GetObject();
  buttons.SetParent(GameViews::Find<PocketbookView>()->GetObject());
  buttons.SetSiblingIndex(0);
}

void MessageView::BeforeProcess(const Game::UpdateFrame& frame) {
  gameViewState_.Active = !frame.ScriptCtr.FlashAnimCtr.empty();
  AutoIconController->GetObject().SetActive(gameViewState_.Active);
}

void MessageView::Process(int, const Game::UpdateFrame& frame) {
  bool isWindowOpen = IsBlackWindowOpen(frame) || IsNormalWindowOpen(frame) || IsTrialWindowOpen(frame);
  IsActive = isWindowOpen && frame.ScriptCtr.MenuState == 0;
  gameViewState_.AppBrowserState.ShowBacklogButton = isWindowOpen && CanShowBacklogButton(frame);
  if (!IsActive && AutoIconController->GetObject().IsActiveInScene()) AutoIconController->SetInteger("State", 0);
  if (ProcessMenu(frame, true)) return;

  using enum Game::KaCtrl;
  if (IsWindowHidden(frame)) {
    if (TouchAreaHandler->IsTaped) CoreFrame::PushKeyControl(CtrlHideWindow);
    return;
  }
  Game::UpdateMessageRequest request;
  if (TouchAreaHandler->IsTaped) CoreFrame::PushKeyControl(CtrlMessNext);
  else if (TouchAreaHandler->IsLongTapping() || AutoSkip) {
    CoreFrame::PushKeyControl(CtrlMessSkip);
    request.SuperSkip = true;
  }
  SetAutoIcon(frame);
  WriteMessage(request);
}

bool MessageView::CanShowBacklogButton(const Game::UpdateFrame& frame) {
  return ForceShowBacklogButton || (HasPocketbook(frame) && !IsPlayingScriptFlash(frame) && frame.PbState.CanOpenLog);
}

void MessageView::SetAutoIcon(const Game::UpdateFrame& frame) {
  if (!IsNormalWindowOpen(frame) || frame.ScriptCtr.GameMode == 1) return;
  int time = AppUtil::GetWord(frame.ScriptData.WakData, Game::SCDATA_WAK_TIME);
  if (time == 0 || time == 2) IconAuto->SetSprite("ButtonDesignIcnAuto000");
  if (time == 1 || time == 3) IconAuto->SetSprite("ButtonDesignIcnAuto001");
  if (time == 4 || time == 5) IconAuto->SetSprite("ButtonDesignIcnAuto002");
  bool hasIcon = AppUtil::GetWord(frame.ScriptCtr.FlashAnimCtr, autoIconCounter) > 0;
  AutoIconController->SetInteger("State", hasIcon ? 1 + IsAuto(frame) : 0);
}

}  // namespace Kas
