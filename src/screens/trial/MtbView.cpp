#include "screens/trial/MtbView.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "protocol/game/TrialGames.h"
#include "screens/trial/GironView.h"

namespace Kas {

REGISTER(MtbView);

using enum Game::KaCtrl;

void MtbView::Created() {
  BaseGameView::Created();
  for (auto& handler : {FeverHundler, ShootHundler}) handler->GetRect().Scale = {ButtonSize / 100, ButtonSize / 100};
}

void MtbView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  if (mode != Mode::ModeMtbGame) return;
  HangMenuButton();
  FeverHundler->GetObject().SetActive(frame.MtbStage.EnabledFever);
  ViewContents->Show();
}

void MtbView::ExitMode(Mode mode, const Game::UpdateFrame&) {
  if (mode == Mode::ModeMtbGame) ViewContents->Hide();
}

void MtbView::BeforeProcess(const Game::UpdateFrame&) {
  gameViewState_.Active = mode_ >= Mode::ModeMtbIn && mode_ <= Mode::ModeMtbLose;
}

void MtbView::Process(Mode mode, const Game::UpdateFrame& frame) {
  if (mode != Mode::ModeMtbGame) return;
  frame.ScriptCtr.MenuState > 0 ? ViewContents->Hide() : ViewContents->Show();
  if (TouchHandler->IsTaped) CoreFrame::PushKeyControl(CtrlTrialShootSilent);
  if (ShootHundler->IsTaped) CoreFrame::PushKeyControl(CtrlTrialShoot);
  if (FeverHundler->IsTaped) CoreFrame::PushKeyControl(CtrlTrialConcentrate);
  WriteMessage(Game::UpdateMtbRequest{
      .OnePunch = OnePunch, .Immortal = Immortal, .TimeOver = GironView::TrialTimeOver, .SkipGame = SkipGame});
}

}  // namespace Kas
