#include "screens/galleries/SuperArtGalleryView.h"

#include "content/G.h"
#include "core/AppUtil.h"
#include "core/Marker.h"
#include "core/Requests.h"
#include "core/Sounds.h"
#include "engine/Unicode.h"
#include "engine/async/Finally.h"
#include "engine/async/Tween.h"
#include "engine/ui/EventSystem.h"
#include "ui/Popup.h"
#include "ui/ScreenLocker.h"
#include "ui/widgets/AnimatorEx.h"

namespace Kas {

REGISTER(SuperArtGalleryItem);
REGISTER(SuperArtGalleryView);

void SuperArtGalleryItem::Init(int id, const Master::SuperArtGallery& art, bool isSecret) {
  constexpr int maxLength = 32;
  Id = id;
  Art = &art;
  isSecret_ = isSecret;
  Name = isSecret ? Marker::T("？？？？？？").Text()
                  : Truncate(G::FindSuperArtGalleryDescById(art.MessageId, false), maxLength);
  Row->Text->Text = Name;
  Row->SelectBg->SetActive(false);
  Price->Text = std::to_string(art.Price);
  UpdateInfo(false);
}

void SuperArtGalleryItem::UpdateInfo(bool isBuy) {
  IsBuy = isBuy;
  Row->SetAvailable(isBuy);
  Price->GetObject().SetActive(!isBuy && !isSecret_);
}

// ---- the core opens the gallery and closes it

void SuperArtGalleryView::UpdateView(const Game::UpdateFrame& frame) {
  constexpr int lastChapter = 6;
  bool isOpen = frame.UpdateSequence.Mode == int(Game::SequenceMenuInfo::SequenceMode::UltimateGallery);
  bool wasOpen = std::exchange(gameViewState_.Active, isOpen);
  Contents->SetActive(isOpen);
  LogOwnMode(mode_);
  if (isOpen && !wasOpen) {
    isStoryFinished_ = AppUtil::IsChapterClear(frame, lastChapter);
    BuildList();
    Run(Open());
  } else if (wasOpen && !isOpen) {
    Picture->Close();
    Animator->SetBool("Open", false);
    ShowPicture(*Detail, None);
    mode_ = Mode::None;
  }
  if (!isOpen) return;
  for (auto& item : galleryItems_) {
    bool isBuy = AppUtil::GetWord(frame.ScriptData.SuperArtGalleryFlag, item->Id) > 0;
    if (item->IsBuy == isBuy) continue;
    item->UpdateInfo(isBuy);
    if (item == current_) ShowAbout();
  }
  grumboMedal_ = AppUtil::GetGrumboMedal(frame);
  GrumboMedal->Text = std::to_string(grumboMedal_);
}

void SuperArtGalleryView::BuildList() {
  ListItemBase->ReleaseAll();
  galleryItems_.clear();
  current_ = None;
  for (auto& art : G::SuperArtGalleries) {
    auto item = ListItemBase->Create().Get<SuperArtGalleryItem>();
    item->Init(int(galleryItems_.size()), art, !isStoryFinished_);
    galleryItems_.push_back(item);
  }
  Scroll->SetFraction({0, 1});
  if (!galleryItems_.empty()) Choose(galleryItems_.front());
}

Task SuperArtGalleryView::Open() {
  mode_ = Mode::Open;
  Picture->Close();
  Animator->SetBool("Open", true);
  auto opened = AnimatorEx::WaitEnd(Animator);
  co_await std::move(opened);
  if (mode_ != Mode::Open) co_return;  // the core has closed it again
  mode_ = Mode::Select;
  BindBackButton();
  EventSystem::OfferFocus(current_ ? current_->GetObject() : Scroll->GetObject());
}

Task SuperArtGalleryView::Exit() {
  mode_ = Mode::Exit;
  ScreenLocker::Lock();
  Finally unlock([] { ScreenLocker::Unlock(); });
  gameViewState_.AppBrowserState.ShowBackButton = nullptr;
  Animator->SetBool("Open", false);
  auto closed = AnimatorEx::WaitEnd(Animator);
  co_await std::move(closed);
  mode_ = Mode::None;
  WriteMessage(Game::SequenceViewRequest{.Select = true});
}

void SuperArtGalleryView::BindBackButton() {
  gameViewState_.AppBrowserState.ShowBackButton = [this] { GoBack(); };
}

void SuperArtGalleryView::GoBack() {
  if (mode_ == Mode::Select) {
    AppUtil::PlayMenuBackSe();
    Run(Exit());
  } else if (mode_ == Mode::FullScreen) {
    AppUtil::PlayPagePrevSe();
    Picture->Close();
    mode_ = Mode::Select;
  }
}

// ---- what the player looks at and buys

void SuperArtGalleryView::Choose(const Ref<SuperArtGalleryItem>& row) {
  if (current_) current_->Row->SelectBg->SetActive(false);
  current_ = row;
  row->Row->SelectBg->SetActive(true);
  DetailName->Text = row->Name;
  ShowAbout();
  auto path = "static/ka1/all/super_art_gallery_thumb/Thumb_" + row->Art->ImageName + ".png";
  ShowPicture(*Detail, isStoryFinished_ ? LoadPicture(path) : None);
}

void SuperArtGalleryView::ShowAbout() {
  auto id = "FINEST_" + std::to_string(current_->Art->Id);
  if (!isStoryFinished_) DetailAbout->Text = Marker::T("結末を見ると、ひらきます。").Text();
  else DetailAbout->Text = current_->IsBuy ? G::ResolveMessage("T", id, "", true).value_or("") : "";
}

void SuperArtGalleryView::OnClickItem(const Ref<SuperArtGalleryItem>& row) {
  if (row != current_) AppUtil::PlayCursorSe();
  Choose(row);
}

void SuperArtGalleryView::OnViewClick() {
  if (mode_ != Mode::Select || !current_) return;
  if (!isStoryFinished_) return AppUtil::PlayNgSe();
  AppUtil::PlayPageNextSe();
  if (!current_->IsBuy) return AskToBuy();
  mode_ = Mode::FullScreen;
  Picture->Open(gameViewState_);
  Picture->ShowFile("static/ka1/all/super_art_gallery_image/" + current_->Art->ImageName + ".png");
}

void SuperArtGalleryView::AskToBuy() {
  int price = current_->Art->Price;
  bool canBuy = grumboMedal_ >= price;
  auto question = canBuy
                      ? Marker::T(
                            "こちらの特定をご覧いただくには、グルンボメダルが必要でございます。メダルと交換されますか？"
                            "\n必要グルンボメダル\n{0:00}\n枚")
                      : Marker::T("グルンボメダルが不足しております。\n必要グルンボメダル\n{0:00}\n枚");
  if (!canBuy) AppUtil::PlayNgSe();
  gameViewState_.AppBrowserState.ShowBackButton = nullptr;
  Popup::Open({.Message = question.Format({price}).Text(),
               .YesButtonText = canBuy ? "" : "OK",
               .FirstFocusYesButton = !canBuy,
               .SingleButton = !canBuy,
               .TargetResource = "PopupNormal"})
      .Done([self = Ref(*this), canBuy, price, id = current_->Id](bool isYes) {
        if (!self) return;
        self->BindBackButton();
        if (canBuy && isYes) self->Buy(id, price);
      });
}

void SuperArtGalleryView::Buy(int id, int price) {
  CallLater(*this, 0.6, [] { FrameHooks::PlaySound(0, 101); });
  WriteMessage(Game::PayMedalRequest{.Value = price});
  WriteMessage(Game::SuperArtGalleryRequest{.Id = id, .Value = int(Game::SuperArtGalleryRequest::BuyType::Buy)});
}

}  // namespace Kas
