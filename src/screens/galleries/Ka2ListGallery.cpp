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
      Menu->OnAnimationEndOfClose();  // the core may get here before the closing animation has ended
      break;
    case FrameInInit:
      EndViewing();  // the core may have restarted while an item was viewed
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
      BeginViewing();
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
  if (mode == Check) EndViewing();
}

/// Opens the list as soon as the core's fade has ended, and again after the player has viewed an item.
void Ka2ListGallery::Process(Ka2GalleryMode mode, const Game::UpdateFrame& frame) {
  GrumboMedal->Text = std::to_string(frame.Ka2Savedata.PomelifData.GrumboMedal);
  if (mode == Select) {
    OkButton->Interactable = Menu->PlayOpenComplated;
    SendSelection(Menu->SelectId + 1);
    if (shownId_ != Menu->SelectId) ShowThumbnail(GetItems(frame));
  }
  if (mode != FrameOut && frame.KaFade.Sync == 0 && !Menu->IsPlayOpen()) Menu->PlayOpen();
  Menu->OnClickBlockUpdate(mode != Select);
}

void Ka2ListGallery::ShowThumbnail(const Items& items) {
  shownId_ = Menu->SelectId;
  bool isAvailable = false, isLocked = false;
  for (auto& item : Ka2GalleryMenu::CreateMenuItems(items)) {
    if (item.Id != shownId_) continue;
    isAvailable = item.Purchased;
    isLocked = !item.Purchased && !item.IsViewMedal;
  }
  Hint->SetActive(isLocked);
  LockedPicture->SetActive(!isAvailable);
  ShowPicture(*Thumbnail, isAvailable ? Thumbnails : "", shownId_);
}

void Ka2ListGallery::OnClickOk() {
  if (mode_ == Select) CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter);
}

// ---- items that the core plays

void Ka2PlayedGallery::BeginViewing() {
  gameViewState_.AppBrowserState.ShowBackButton = nullptr;
  gameViewState_.AppBrowserState.ShowCurtain = true;
  SetActiveAll(false);
}

void Ka2PlayedGallery::EndViewing() {
  gameViewState_.AppBrowserState.ShowCurtain = false;
  SetActiveAll(true);
}

void Ka2PlayedGallery::SetActiveAll(bool isActive) {
  ButtonBackground->SetActive(isActive);
  Menu->GetObject().SetActive(isActive);
}

}  // namespace Kas
