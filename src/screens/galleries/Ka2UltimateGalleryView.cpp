#include "screens/galleries/Ka2UltimateGalleryView.h"

#include "content/G.h"
#include "core/AppUtil.h"
#include "core/Requests.h"
#include "core/Sounds.h"

namespace Kas {

REGISTER(Ka2UltimateGalleryView);

using Mode = Ka2UltimateMode;
using Request = GameKa2::Ka2UpdateUltimateGalleryRequest;

static std::string GetPath(const std::string& picture) {
  return "static/ka2/all/ultimate_gallery_image/" + picture + ".png";
}

void Ka2UltimateGalleryView::BeforeProcess(const Game::UpdateFrame& frame) {
  bool isOpen = frame.Ka2UltimateGallery.Active;
  if (isOpen && !gameViewState_.Active) currentMode_ = Mode::PreEnter;
  gameViewState_.Active = isOpen;
}

void Ka2UltimateGalleryView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  switch (mode) {
    case Mode::PreEnter:
      Picture->Close();
      ShowMedals(frame);
      Menu->CreateItemObjects(CreateMenuItems(frame));
      gameViewState_.AppBrowserState.ShowBackButton = [this] { GoBack(); };
      currentMode_ = Mode::Enter;
      break;
    case Mode::Enter:
      currentMode_ = Mode::Select;
      Menu->PlayOpen();
      break;
    case Mode::Select:
      selectId_ = -1;  // so that the thumbnail is shown again
      Menu->RedrawItems(CreateMenuItems(frame));
      break;
    case Mode::BuyWindowOpen:
      WriteMessage(Request{.Id = selectId_, .Price = G::FindSuperArtGalleryById(selectId_, true)->Price});
      break;
    case Mode::FullScreen:
      WriteMessage(Request{.Id = selectId_});
      Picture->Open(gameViewState_);
      Picture->ShowFile(GetPath(G::FindSuperArtGalleryById(selectId_, true)->ImageName));
      break;
    case Mode::Exit:
      Menu->PlayClose();
      break;
    default:
      break;
  }
}

void Ka2UltimateGalleryView::ExitMode(Mode mode, const Game::UpdateFrame& frame) {
  if (mode == Mode::BuyWindowSelect) ShowMedals(frame);
  if (mode == Mode::FullScreen) Picture->Close();
}

void Ka2UltimateGalleryView::Process(Mode mode, const Game::UpdateFrame& frame) {
  bool isDialogOpen = frame.Ka2UltimateGallery.OpenDialog;
  if (mode == Mode::Select && selectId_ != Menu->SelectId) ShowThumbnail();
  if (mode == Mode::BuyWindowOpen && isDialogOpen) currentMode_ = Mode::BuyWindowSelect;
  if (mode == Mode::BuyWindowSelect && !isDialogOpen) currentMode_ = Mode::Select;
  if (mode == Mode::Exit && !Menu->PlayOpenComplated) {
    WriteMessage(Request{.Exit = true});
    currentMode_ = Mode::None;
  }
}

std::vector<MenuItemData> Ka2UltimateGalleryView::CreateMenuItems(const Game::UpdateFrame& frame) {
  std::vector<MenuItemData> items;
  viewableList_.clear();
  for (auto& picture : G::SuperArtGalleries) {
    int flag = AppUtil::GetWord(frame.Ka2ScriptData.SuperArtGalleryFlag, int(items.size()));  // 1: bought, 2: seen
    bool isBought = flag > 0, isSeen = flag > 1;
    viewableList_[picture.Id] = isBought;
    items.push_back({.Id = picture.Id,
                     .IsNew = !isSeen,
                     .Purchased = isBought,
                     .Name = G::FindSuperArtGalleryDescById(picture.MessageId, false),
                     .IsViewMedal = true,
                     .Medal = picture.Price});
  }
  return items;
}

void Ka2UltimateGalleryView::ShowMedals(const Game::UpdateFrame& frame) {
  GrumboMedal->Text = std::to_string(frame.Ka2Savedata.PomelifData.GrumboMedal);
}

void Ka2UltimateGalleryView::ShowThumbnail() {
  selectId_ = Menu->SelectId;
  auto* picture = G::FindSuperArtGalleryById(selectId_, false);
  ShowPicture(*Thumbnail, picture ? LoadPicture(GetPath("Thumb_" + picture->ImageName)) : None);
}

// ---- what the player does

void Ka2UltimateGalleryView::OnClick() {
  auto chosen = viewableList_.find(selectId_);
  if (mode_ != Mode::Select || !Menu->PlayOpenComplated || chosen == viewableList_.end()) return;
  AppUtil::PlayMenuOpenSe();
  currentMode_ = chosen->second ? Mode::FullScreen : Mode::BuyWindowOpen;
}

void Ka2UltimateGalleryView::GoBack() {
  if (mode_ == Mode::Select) {
    AppUtil::PlayMenuBackSe();
    currentMode_ = Mode::Exit;
  } else if (mode_ == Mode::FullScreen) {
    AppUtil::PlayPagePrevSe();
    currentMode_ = Mode::Select;
  }
}

}  // namespace Kas
