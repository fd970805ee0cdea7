#include "screens/pocketbook/Ka2PbPet.h"

#include "core/CoreFrame.h"
#include "engine/ui/CanvasGroup.h"

namespace Kas {

REGISTER(Ka2PbPet);

using enum Game::KaCtrl;

void Ka2PbPet::Enabled() {
  Ka2PocketbookViewChild::Enabled();
  status_ = {};
  Playable->GetObject().Get<CanvasGroup>()->Alpha = 0;  // until it is opened
}

BackButtonHandler::Predicate Ka2PbPet::GetCanClickBackButton() {
  return [this](const Game::UpdateFrame& frame) {
    return GetMode(frame) == Mode::PetMain || GetMode(frame) == Mode::PetFrameOut2;
  };
}

void Ka2PbPet::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  if (mode == Mode::PetMain) {
    ShowButtons();
    ButtonPresent->SetActive(frame.Ka2PbPet.CanSendPresent);
    Playable->Play("Open");
  } else if (mode == Mode::PetFrameOut) {
    Playable->Play("Close");
  }
}

void Ka2PbPet::Process(Mode mode, const Game::UpdateFrame& frame) {
  status_ = frame.Ka2PbPet.Status;
  if (mode == Mode::PetGet) ButtonOK->SetActive(true);
}

void Ka2PbPet::LogMode(Mode old, Mode next) {
  if (LogEnabled) Log::Info("{}: change mode {} -> {}", GetObject().Name, int(old), int(next));
}

void Ka2PbPet::ShowButtons() {
  ButtonReset->SetActive(status_ == Status::PetStatusDead || status_ == Status::PetStatusHone);
  ButtonClean->SetActive(true);
  ButtonOK->SetActive(status_ == Status::PetStatusSanran);
}

void Ka2PbPet::OnClickResetButton() { CoreFrame::PushKeyControl(CtrlShowMap); }
void Ka2PbPet::OnClickPresentButton() { CoreFrame::PushKeyControl(CtrlShowMap); }
void Ka2PbPet::OnClickCleanButton() { CoreFrame::PushKeyControl(CtrlMenuGalleryPlayMode); }
void Ka2PbPet::OnClickOkButton() { CoreFrame::PushKeyControl(CtrlMenuEnter); }

void Ka2PbPet::OnCloseAnimationEnd() {
  if (mode_ == Mode::PetFrameOut) GetObject().SetActive(false);
}

}  // namespace Kas
