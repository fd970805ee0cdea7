#include "screens/story/Ka2VendingMachineView.h"

#include <fmt/format.h>

#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "engine/Log.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(Ka2VendingMachineView);

using Game::KaCtrl;

void Ka2VendingMachineView::BeforeProcess(const Game::UpdateFrame&) {
  auto& isActive = gameViewState_.Active;
  if (mode_ == Mode::EVendingStateInit) isActive = false;
  if (mode_ == Mode::EVendingStateLoading) isActive = true;
  if (mode_ == Mode::EVendingStateFrameOut) isActive = Menu->PlayOpenComplated;
}

void Ka2VendingMachineView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  switch (mode) {
    case Mode::EVendingStateLoading:  // the last visit may have ended in any mode
      gameViewState_.AppBrowserState = {};
      MomentPlayable->GetObject().SetActive(false);
      CanvasGroup->Alpha = 1;
      Menu->OnAnimationEndOfClose();
      Menu->GetObject().Get<Kas::CanvasGroup>()->Alpha = 0;
      return ListItems(frame.Ka2AdvVending.Items);
    case Mode::EVendingStateFrameIn:
      return Menu->PlayOpen();
    case Mode::EVendingStateMain:
      CanvasGroup->Alpha = 1;
      CloseMoment();
      HangMenuButton();
      ShowMenuButton();
      return ShowBackButton();
    case Mode::EVendingStateBuyWindow:
      return HideMenuButton();
    case Mode::EVendingStateGet:
      HideBackButton();
      return ShowMoment();
    case Mode::EVendingStatePocketBookInInit:
    case Mode::EVendingStateHelpInInit:
      CanvasGroup->Alpha = 0;
      return HideMenuButton();
    case Mode::EVendingStateFrameOut:
      HideBackButton();
      return Menu->PlayClose();
    default:
      return;
  }
}

void Ka2VendingMachineView::Process(Mode mode, const Game::UpdateFrame& frame) {
  GrumboMedal->Text = std::to_string(frame.Ka2Savedata.PomelifData.GrumboMedal);
  CanvasGroup->Interactable = mode == Mode::EVendingStateMain;  // otherwise a question covers it
  OkButton->Interactable = Menu->PlayOpenComplated && mode != Mode::EVendingStateFrameOut;
  if (mode == Mode::EVendingStateMain) WriteMessage(GameKa2::Ka2UpdateAdvVendingRequest{.Select = Menu->SelectId});
}

void Ka2VendingMachineView::ListItems(const std::vector<GameKa2::Ka2GalleryItem>& items) {
  std::vector<MenuItemData> rows;
  itemIds_.clear();
  for (auto& item : items) {
    rows.push_back({.Id = item.Id,
                    .Purchased = true,
                    .Name = AppUtil::UnicodeToString(item.Name),
                    .IsViewMedal = true,
                    .Medal = item.Price});
    itemIds_.push_back(item.ItemNo);
  }
  Menu->CreateItemObjects(rows);
}

// ---- the gift that was bought

void Ka2VendingMachineView::ShowMoment() {
  ItemImage->GetObject().SetActive(false);
  MomentPlayable->GetObject().SetActive(true);
  MomentPlayable->Play("Open");
  EventSystem::OfferFocus(MomentPlayable->GetObject().GetInChildren<Button>()->GetObject());
  auto name = fmt::format("ka2/data/all/cg/present/present_ico_{:03}", AppUtil::GetWord(itemIds_, Menu->SelectId));
  ResourceCache::Load<Sprite>(name)
      .Then([self = Ref(*this)](const RcObject<Sprite>& picture) {
        if (!self || self->mode_ != Mode::EVendingStateGet) return;
        self->picture_ = picture;
        self->ItemImage->Sprite = picture.GetValue();
        self->ItemImage->GetRect().SetFullSize(picture.GetValue()->GetSize());
        self->ItemImage->GetObject().SetActive(true);
      })
      .Catch([name](const std::exception& error) { Log::Warning("{}", DescribeError(error, name)); })
      .Done();
}

void Ka2VendingMachineView::CloseMoment() {
  if (!MomentPlayable->GetObject().IsActiveInScene()) return MomentPlayable->GetObject().SetActive(false);
  MomentPlayable->Play("Close", [self = Ref(*this)] {
    if (self && self->mode_ != Mode::EVendingStateGet) self->MomentPlayable->GetObject().SetActive(false);
  });
}

// ---- what the template calls

void Ka2VendingMachineView::OnClickOk() {
  if (mode_ == Mode::EVendingStateMain) CoreFrame::PushKeyControl(KaCtrl::CtrlMenuEnter);
}
void Ka2VendingMachineView::OnClickGetItemMomentBackground() {
  if (mode_ == Mode::EVendingStateGet) CoreFrame::PushKeyControl(KaCtrl::CtrlMenuEnter);
}

}  // namespace Kas
