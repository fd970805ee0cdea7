#include "screens/pocketbook/Ka2PbReportSkillEx.h"

#include <algorithm>

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "engine/ui/EventSystem.h"
#include "protocol/Handlers.h"
#include "screens/pocketbook/Ka2PocketbookView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(Ka2PbReportSkillEx);

using enum Game::KaCtrl;
using Request = GameKa2::Ka2ReportSkillExViewRequest;

void Ka2PbReportSkillEx::Enabled() {
  ShowQuestion(false);
  pause_.Begin(0.6);
  backPause_.Begin(0.4);
  List->OpenListIn(0.4);
  if (auto& rows = List->GetRows(); !rows.empty()) List->Select(rows[0]->Id);
}

void Ka2PbReportSkillEx::UpdateView(const Game::UpdateFrame& frame) {
  GrumboMedal->Text = std::to_string(frame.Ka2Savedata.PomelifData.GrumboMedal);
  isRefused_ = frame.Ka2CheckWindow.Mode != decltype(frame.Ka2CheckWindow.Mode)::ECheckWindowStateInit;
  Input->Interactable = !isRefused_ && !ConfirmWidget->IsActive();
  GameViewChild::UpdateView(frame);
}

BackButtonHandler::Predicate Ka2PbReportSkillEx::GetCanClickBackButton() {
  return [this](const Game::UpdateFrame& frame) {
    using enum GameKa2::Ka2PbReportSkillEx::Mode;
    int mode = Ka2State::GetPageMode(frame, GameKa2::Ka2PocketBook::Mode::EPocketBookMenuReportSkillEx);
    return backPause_.IsOver() && (mode == int(EPbReportSkillExStateMain) || mode == int(EPbReportSkillExStateDetails));
  };
}

// ---- what the core sends

/// The core sends the list again after each purchase. The same row stays selected until the player leaves the page.
void Ka2PbReportSkillEx::Fill(const GameKa2::Ka2ReportSkillExInfoList& list) {
  bool isOpen = GetObject().IsActiveInScene();
  int chosen = List->SelectId;
  List->Clear();
  skills_.clear();
  for (auto& object : TokenObjects) object->SetActive(list.CostTokens);
  for (auto& skill : list.SkillexList) {
    skills_.push_back({skill.Id, skill.Name, skill.Kakera, skill.IsGet});
    auto& row = List->Add(skill.Id, skill.Name);
    row.Text->Color = skill.IsGet ? OwnedColor : NameColor;
    row.GetObject().Get<SkillInfoParam>()->SetInfo(skills_.back());
  }
  if (isOpen && List->Find(chosen)) List->Select(chosen);
}

void Ka2PbReportSkillEx::SetDetailView(const GameKa2::Ka2ReportSkillExDetail& detail) {
  int id = List->GetIdAt(detail.No);
  openRow_ = detail.No;
  if (List->IsDetailOpen())
    List->Select(id);  // the detail page's arrows led to this entry, so it is now the entry to buy
  List->SetText(id, detail.Desc, detail.Name);
  auto skill = std::find_if(skills_.begin(), skills_.end(), [&](auto& each) { return each.Id == id; });
  if (skill == skills_.end()) return;
  DetailHeader->SetInfo(*skill);
  Learn->SetActive(!skill->IsGet);
}

static Ka2PbReportSkillEx& GetPage() { return *GameViews::Get<Ka2PocketbookView>().ReportSkillEx; }
static const bool onList = Handlers::On<GameKa2::Ka2ReportSkillExInfoList>([](auto& list) { GetPage().Fill(list); });
static const bool onDetail =
    Handlers::On<GameKa2::Ka2ReportSkillExDetail>([](auto& detail) { GetPage().SetDetailView(detail); });

// ---- from the list to a detail page and back

/// A tap opens the detail page at once. Keys and pad select each row that they pass, and open a detail page only when
/// pressed.
void Ka2PbReportSkillEx::OnClickListButton(Object& row) {
  bool isNavigating = EventSystem::IsNavigating();
  if (List->IsDetailOpen() || (!isNavigating && !pause_.TryTap())) return;
  List->Select(row.Get<BookRow>()->Id);
  if (isNavigating) return;
  WriteMessage(Request{.Select = true, .SelectId = List->SelectId});
  OpenDetail();
}

void Ka2PbReportSkillEx::OnClickDetail() {
  if (List->IsDetailOpen() || !List->Find(List->SelectId) || !pause_.TryTap()) return;
  WriteMessage(Request{.Enter = true, .SelectId = List->SelectId});
  OpenDetail();
}

void Ka2PbReportSkillEx::OpenDetail() {
  backPause_.Begin(BookList::FadeSeconds);
  List->ShowDetail();
}

void Ka2PbReportSkillEx::OnBackClick() {
  if (!pause_.TryTap()) return;
  CoreFrame::PushKeyControl(CtrlMenuBack);
  List->IsDetailOpen() ? GoBackToList() : List->Leave();
}

void Ka2PbReportSkillEx::GoBackToList() {
  pause_.Begin(BookList::FadeSeconds + 0.2);
  backPause_.Begin(BookList::FadeSeconds);
  List->ShowList();
}

void Ka2PbReportSkillEx::Turn(Game::KaCtrl control) {
  if (pause_.TryTap()) CoreFrame::PushKeyControl(control);
}
void Ka2PbReportSkillEx::OnClickLeft() { Turn(CtrlL); }
void Ka2PbReportSkillEx::OnClickRight() { Turn(CtrlR); }

// ---- learning a skill

void Ka2PbReportSkillEx::ShowQuestion(bool isShown) {
  ConfirmWidget->SetActive(isShown);
  Input->Interactable = !isShown && !isRefused_;
}

void Ka2PbReportSkillEx::OnClickBuy() {
  if (!pause_.TryTap()) return;
  WriteMessage(Request{.SelectId = List->SelectId, .Buy = true});
  ShowQuestion(true);
}

void Ka2PbReportSkillEx::OnClickConfirmNo() {
  if (!pause_.TryTap()) return;
  CoreFrame::PushKeyControl(CtrlMenuBack);
  ShowQuestion(false);
}

void Ka2PbReportSkillEx::OnClickConfirmYes() {
  if (!pause_.TryTap()) return;
  WriteMessage(Request{.Enter = true});
  ShowQuestion(false);
  Run(ReturnAfterPurchase());
}

/// Waits while the core shows its thanks, then goes back to the list.
Task Ka2PbReportSkillEx::ReturnAfterPurchase() {
  constexpr double thanksSeconds = 2.5;
  pause_.Begin(thanksSeconds + 0.2);
  backPause_.Begin(thanksSeconds + BookList::FadeSeconds);
  co_await Seconds(thanksSeconds);
  List->ResetToList();
  co_await NextFrame();
  auto count = float(List->GetRows().size());
  if (count > 0) List->ListView->SetFraction({0, std::clamp(1 - float(openRow_ + 1) / count, 0.f, 1.f)});
}

}  // namespace Kas
