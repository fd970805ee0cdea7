#include "screens/pocketbook/Ka2PbKotodama.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "engine/ui/CanvasGroup.h"
#include "protocol/Handlers.h"
#include "screens/pocketbook/Ka2PocketbookView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(Ka2PbKotodama);

using enum Game::KaCtrl;
using Request = GameKa2::Ka2KotodamaViewRequest;

Ka2PbKotodama::Mode Ka2PbKotodama::GetMode(const Game::UpdateFrame& frame) {
  return Mode(Ka2State::GetPageMode(frame, GameKa2::Ka2PocketBook::Mode::EPocketBookMenuKotodama));
}

static bool WaitsForPlayer(enum GameKa2::Ka2PbKotodama::Mode mode) {
  using enum GameKa2::Ka2PbKotodama::Mode;
  return mode == EPbKotodamaStateMain || mode == EPbKotodamaStateDetailMain;
}
BackButtonHandler::Predicate Ka2PbKotodama::GetCanClickBackButton() {
  return [this](const Game::UpdateFrame& frame) { return !IsSelectMode && WaitsForPlayer(GetMode(frame)); };
}

// ---- what the core sends

void Ka2PbKotodama::Fill(const GameKa2::Ka2KotodamaInfoList& list) {
  List->Clear();
  for (auto& entry : list.KotodamaList) List->Add(entry.Id, entry.Name);
  cursor_ = 0;
}

void Ka2PbKotodama::SetDetailView(const GameKa2::Ka2KotodamaDetail& detail) {
  pendingTitle_ = detail.Name;
  ShowTitle();
  for (auto& text : KotodamaDetailTexts) text->Text = detail.Desc;
  KotodamaDetailView->SetFraction({0, 1});
}

void Ka2PbKotodama::ShowTitle() {
  for (auto& name : List->ChosenNames) name->Text = pendingTitle_;
}

static Ka2PbKotodama& GetPage() { return *GameViews::Get<Ka2PocketbookView>().Kotodama; }
static const bool onList = Handlers::On<GameKa2::Ka2KotodamaInfoList>([](auto& list) { GetPage().Fill(list); });
static const bool onDetail =
    Handlers::On<GameKa2::Ka2KotodamaDetail>([](auto& detail) { GetPage().SetDetailView(detail); });

// ---- the core's modes

void Ka2PbKotodama::UpdateView(const Game::UpdateFrame& frame) {
  UpdateGame(frame);
  SendArrowClicks();
}

void Ka2PbKotodama::EnterMode(Mode mode, const Game::UpdateFrame&) {
  switch (mode) {
    case Mode::EPbKotodamaStateFrameIn:
      List->OpenListIn(0.4);
      break;
    case Mode::EPbKotodamaStateDetailChangeWait:
      List->Decide();
      break;
    case Mode::EPbKotodamaStateDetailMain:
      if (!List->IsDetailOpen()) List->ShowDetail();
      break;
    case Mode::EPbKotodamaStateMain:  // some cores skip MainChangeWait
    case Mode::EPbKotodamaStateMainChangeWait:
      if (List->IsDetailOpen()) List->ShowList([this] { List->ScrollNear(cursor_); });
      break;
    case Mode::EPbKotodamaStateFrameOut:
      List->Leave();
      break;
    case Mode::EPbKotodamaStateEnd:
      if (IsSelectMode) Ka2State::HasPostedTruth = true;
      break;
    default:
      break;
  }
}

void Ka2PbKotodama::Process(Mode mode, const Game::UpdateFrame& frame) {
  SelectWidget->SetActive(IsSelectMode);
  BackToListButton->SetActive(IsSelectMode);
  ButtonPosting->Interactable = WaitsForPlayer(mode);
  List->ListWidget->GetObject().Get<CanvasGroup>()->Interactable = mode == Mode::EPbKotodamaStateMain;
  if (!WaitsForPlayer(mode)) return;
  List->Dim(IsSelectMode && Ka2State::IsBlackWindowOpen(frame));
  int cursor = frame.Ka2Progress.SelectCursor;
  auto& rows = List->GetRows();
  if (cursor < 0 || size_t(cursor) >= rows.size()) return;
  cursor_ = cursor;
  if (List->Select(rows[size_t(cursor)]->Id) && !pendingTitle_.empty()) ShowTitle();
  pendingTitle_.clear();
}

/// Both arrows in the same frame cancel each other out.
void Ka2PbKotodama::SendArrowClicks() {
  bool left = std::exchange(clickLeft_, false), right = std::exchange(clickRight_, false);
  if (left != right) CoreFrame::PushKeyControl(left ? CtrlL : CtrlR);
}

// ---- what the template calls

void Ka2PbKotodama::OnClickListButton(Object& object) {
  int id = object.Get<BookRow>()->Id;
  if (mode_ == Mode::EPbKotodamaStateMain && id != List->SelectId)
    WriteMessage(Request{.Select = true, .SelectId = id});
}
void Ka2PbKotodama::OnClickDetail() { WriteMessage(Request{.Enter = true, .SelectId = List->SelectId}); }
void Ka2PbKotodama::OnClickPosting() { WriteMessage(Request{.Post = true}); }
void Ka2PbKotodama::OnClickQuestion() { WriteMessage(Request{.LeftItem = true}); }
void Ka2PbKotodama::OnDetailBackClick() { CoreFrame::PushKeyControl(CtrlMenuBack); }
void Ka2PbKotodama::OnClickLeft() { clickLeft_ = true; }
void Ka2PbKotodama::OnClickRight() { clickRight_ = true; }

}  // namespace Kas
