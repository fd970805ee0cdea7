#include "screens/trial/OperateAnagramView.h"

#include "core/AppUtil.h"
#include "core/Requests.h"
#include "engine/Log.h"
#include "input/CommandRequesters.h"

namespace Kas {

REGISTER(OperateAnagramView);

using Trial = enum Game::HsTrial::Mode;

static bool IsAnagram(Trial trial) { return trial >= Trial::ModeAnagramIn && trial <= Trial::ModeAnagramClear; }

/// While the menu is open, the game's controls are hidden.
int OperateAnagramView::GetMode(const Game::UpdateFrame& frame) {
  return frame.TrialData.Mode == Trial::ModeAnagramGame && frame.ScriptCtr.MenuState <= 0 ? Normal : Initializing;
}

void OperateAnagramView::EnterMode(int mode, const Game::UpdateFrame&) {
  gameViewState_.Active = mode == Normal;
  if (mode == Initializing) gameViewState_.AppBrowserState.ShowCurtain = false;
  if (mode != Normal) return;
  HangMenuButton();
  ViewContents->Show();
  pushing_ = false;
}

void OperateAnagramView::ExitMode(int mode, const Game::UpdateFrame&) {
  if (mode == Normal) ViewContents->Hide();
}

/// The core needs a request in each frame of the game. Buttons are sent one frame late, also when they are released.
void OperateAnagramView::BeforeProcess(const Game::UpdateFrame& frame) {
  if (LogEnbled) Log::Info("Anagram mode{}, proc:{}", int(frame.TrialData.Mode), frame.TrialData.Proc);
  if (!IsAnagram(frame.TrialData.Mode)) {
    speedUp_ = concentrate_ = false;
    return;
  }
  Game::UpdateAnagramRequest request{.SpeedUp = std::exchange(speedUp_, false),
                                     .Concentrate = std::exchange(concentrate_, false)};
  if (mode_ == Normal && state_++ > 0) {
    concentrate_ = ConcentrateButton->Pushed;
    speedUp_ = FastForwardButton->Pushed;
    TouchArea->AimByMouse();
    bool wasPushing = std::exchange(pushing_, TouchArea->Pushed);
    request.CharacterShoot = pushing_ && !wasPushing;
    if (request.CharacterShoot) {
      auto position = AppUtil::UiToNativePosition(TouchArea->CurrentPosition.X, TouchArea->CurrentPosition.Y);
      request.Position = {.X = position.X, .Y = position.Y};
    }
  }
  WriteMessage(request);
}

void OperateAnagramView::OnMenuButtonPuched() { CommonCommand::OpenMenu(); }

}  // namespace Kas
