#include "screens/galleries/Ka2ListGallery.h"

#include "core/CoreFrame.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

using enum Ka2GalleryMode;

void Ka2ListGallery::BeforeProcess(const Game::UpdateFrame&) {
  if (mode_ == Init) gameViewState_.Active = false;
  if (mode_ == FrameInInit) gameViewState_.Active = true;
  if (mode_ == FrameOut) gameViewState_.Active = Menu->PlayOpenComplated;
}

void Ka2ListGallery::EnterMode(Ka2GalleryMode mode, const Game::UpdateFrame& frame) {
  switch (mode) {
    case Init:
      Menu->OnAnimationEndOfClose();  // the core may go on before the list has closed
      break;
    case FrameInInit:
      EndCheck();  // the core may have started anew while something was looked at
      Menu->CreateItemObjects(Ka2GalleryMenu::CreateMenuItems(GetItems(frame)));
      ShowThumbnail(GetItems(frame));
      ShowBackButton();
      break;
    case Select:
      Menu->RedrawItems(Ka2GalleryMenu::CreateMenuItems(GetItems(frame)));
      ShowThumbnail(GetItems(frame));
      ShowBackButton();
      break;
    case Check:
      BeginCheck();
      break;
    case FrameOut:
      OkButton->Interactable = false;
      Menu->PlayClose();
      break;
    default:
      break;
  }
}

void Ka2ListGallery::ExitMode(Ka2GalleryMode mode, const Game::UpdateFrame&) {
  if (mode == Check) EndCheck();
}

/// The list opens as soon as the core's fade has ended, and again when the player has looked at something.
void Ka2ListGallery::Process(Ka2GalleryMode mode, const Game::UpdateFrame& frame) {
  GrumboMedal->Text = std::to_string(frame.Ka2Savedata.PomelifData.GrumboMedal);
  if (mode == Select) {
    OkButton->Interactable = Menu->PlayOpenComplated;
    TellSelection(Menu->SelectId + 1);
    if (shownId_ != Menu->SelectId) ShowThumbnail(GetItems(frame));
  }
  if (mode != FrameOut && frame.KaFade.Sync == 0 && !Menu->IsPlayOpen()) Menu->PlayOpen();
  Menu->OnClickBlockUpdate(mode != Select);
}

void Ka2ListGallery::ShowThumbnail(const Items& items) {
  shownId_ = Menu->SelectId;
  bool isThere = false, isLocked = false;
  for (auto& item : Ka2GalleryMenu::CreateMenuItems(items)) {
    if (item.Id != shownId_) continue;
    isThere = item.Purchased;
    isLocked = !item.Purchased && !item.IsViewMedal;
  }
  Hint->SetActive(isLocked);
  Wrapped->SetActive(!isThere);
  ShowPicture(*Thumbnail, isThere ? Thumbnails : "", shownId_);
}

void Ka2ListGallery::OnClickOk() {
  if (mode_ == Select) CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter);
}

// ---- what the core plays

void Ka2PlayedGallery::BeginCheck() {
  gameViewState_.AppBrowserState.ShowBackButton = nullptr;
  gameViewState_.AppBrowserState.ShowCurtain = true;
  SetActiveAll(false);
}

void Ka2PlayedGallery::EndCheck() {
  gameViewState_.AppBrowserState.ShowCurtain = false;
  SetActiveAll(true);
}

void Ka2PlayedGallery::SetActiveAll(bool isActive) {
  ButtonBackground->SetActive(isActive);
  Menu->GetObject().SetActive(isActive);
}

}  // namespace Kas
