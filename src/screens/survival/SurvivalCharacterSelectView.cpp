#include "screens/survival/SurvivalCharacterSelectView.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "core/Util.h"
#include "engine/ui/EventSystem.h"
#include "ui/FrameState.h"

namespace Kas {

REGISTER(SurvivalCharacterSelectView);

using enum Game::KaCtrl;

enum { Resting = 0, Waiting = 300, Starting, Opening, Choosing, Closing = 306, Last = 308, Compatibility = 430 };

static bool IsOwnMode(int mode) {
  return mode == Resting || (mode >= Waiting && mode <= Last) || mode == Compatibility;
}

/// Returns the core's mode if it belongs to this screen. Others hide the screen, which then keeps its last mode.
int SurvivalCharacterSelectView::GetMode(const Game::UpdateFrame& frame) {
  int mode = frame.ScriptCtr.SurvivalMode;
  if (IsOwnMode(mode)) return mode;
  isShown_ = false;
  return mode_;
}

/// Doesn't rely on the previous mode, since some cores leave out a step.
void SurvivalCharacterSelectView::EnterMode(int mode, const Game::UpdateFrame&) {
  auto& people = MainAnima->GetObject();
  bool isOpen = MainAnima->GetCurrentStateName() == "Open";
  if (mode == Resting || mode == Waiting) {
    isShown_ = true;
    people.SetActive(false);
    TouchArea->Disable();
    ReleaseMenuButton();
  } else if (mode < Closing) {
    HideMenuButton();
    Button->GetObject().SetActive(false);
    TouchArea->Enable();
  }
  if (mode >= Opening && mode < Closing && !isOpen) {
    people.SetActive(true);
    MainAnima->Play("Open");
  }
  if (mode >= Closing && isOpen) MainAnima->Play("Close", [this] { MainAnima->GetObject().SetActive(false); });
  if (mode == Choosing) {
    ShowBackButton();
    EventSystem::OfferFocus(people.GetInChildren<Kas::Button>()->GetObject());
  } else {
    HideBackButton();
    selectedId_ = 0;
    pushing_ = false;
  }
}

void SurvivalCharacterSelectView::BeforeProcess(const Game::UpdateFrame&) { gameViewState_.Active = isShown_; }

void SurvivalCharacterSelectView::Process(int mode, const Game::UpdateFrame& frame) {
  if (mode == Resting || mode == Waiting)
    Button->GetObject().SetActive(Ka1State::CanInvestigate(frame) && frame.ScriptCtr.MenuState == 0);
  if (mode == Choosing) Choose();
}

void SurvivalCharacterSelectView::Choose() {
  if (std::exchange(pushing_, TouchArea->Pushed) && !pushing_) return CoreFrame::PushKeyControl(CtrlMenuBack);
  int id = std::exchange(selectedId_, 0);
  WriteMessage(Game::SurvivalShortcutRequest{.Id = id});
  if (id > 0) CoreFrame::PushKeyControl(CtrlMenuEnter);
}

void SurvivalCharacterSelectView::OnCharacterClick(Object& person) { selectedId_ = Util::GetId(person); }
void SurvivalCharacterSelectView::OnShortcutButtonClick() { CoreFrame::PushKeyControl(CtrlShowMap); }

}  // namespace Kas
