#include "screens/pocketbook/Ka2PbPresent.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "protocol/Handlers.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "screens/pocketbook/Ka2PocketbookView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(Ka2PbPresent);

using Mode = enum GameKa2::Ka2PbPresent::Mode;

static Mode GetMode(const Game::UpdateFrame& frame) {
  return Mode(Ka2State::GetPageMode(frame, GameKa2::Ka2PocketBook::Mode::EPocketBookMenuPresent));
}

BackButtonHandler::Predicate Ka2PbPresent::GetCanClickBackButton() {
  return [](const Game::UpdateFrame& frame) {
    return GetMode(frame) == Mode::EPbPresentStateMain || GetMode(frame) == Mode::EPbPresentStateDetailMain;
  };
}

void Ka2PbPresent::Enabled() {
  GiftPage::Enabled();
  List->OpenListIn(0.65);
}

void Ka2PbPresent::UpdateView(const Game::UpdateFrame& frame) {
  SelectWidget->SetActive(IsSelect);
  bool isLeaving = GetMode(frame) == Mode::EPbPresentStateFrameOut;
  if (!std::exchange(isLeaving_, isLeaving) && isLeaving) List->Leave();
  UpdateBackButton(frame);
  List->Dim(Ka2State::IsBlackWindowOpen(frame));
}

// ---- what the core sends

void Ka2PbPresent::Fill(const GameKa2::Ka2PresentInfoList& list) {
  List->Clear();
  for (auto& gift : list.PresentList) List->Add(gift.Id, gift.Name).ShowCount(gift.Get, gift.Count);
  List->ScrollToTop();
  pause_.Begin(1.5);
  if (auto row = List->Find(List->SelectId)) Select(row->Id);
}

/// A gift that the player doesn't have stays secret: the name in its row replaces the description.
void Ka2PbPresent::SetDetailView(const GameKa2::Ka2PresentDetail& detail) {
  auto row = List->Find(detail.Id);
  if (row && !row->IsOwned) List->SetText(detail.Id, row->Name);
  else List->SetText(detail.Id, detail.Desc, detail.Name);
}

static Ka2PbPresent& GetPage() { return *GameViews::Get<Ka2PocketbookView>().Present; }
static const bool onList = Handlers::On<GameKa2::Ka2PresentInfoList>([](auto& list) { GetPage().Fill(list); });
static const bool onDetail =
    Handlers::On<GameKa2::Ka2PresentDetail>([](auto& detail) { GetPage().SetDetailView(detail); });

// ---- what is sent to the core

void Ka2PbPresent::Send(const Request& request) {
  WriteMessage(GameKa2::Ka2PresentViewRequest{.Select = request.Select,
                                              .Enter = request.Enter,
                                              .SelectId = request.SelectId,
                                              .LeftItem = request.LeftItem,
                                              .Post = request.Post});
}

/// Notifies the core even if the row was already selected.
void Ka2PbPresent::Select(int id) {
  List->Select(id);
  Send({.Select = true, .SelectId = id});
}

void Ka2PbPresent::Leave() { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuBack); }

void Ka2PbPresent::OnGiven() {
  GameViews::Get<Ka2PocketbookView>().SetBackButtonAction(Inherit);
  if (!List->IsDetailOpen()) return;
  List->ResetToList();
  pause_.Begin(0.5);
}

void Ka2PbPresent::OnClickMessage() { Send({.LeftItem = true}); }

}  // namespace Kas
