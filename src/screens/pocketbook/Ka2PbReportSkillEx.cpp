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
  Ask(false);
  pause_.Begin(0.6);
  turning_.Begin(0.4);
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
    return turning_.IsOver() && (mode == int(EPbReportSkillExStateMain) || mode == int(EPbReportSkillExStateDetails));
  };
}

// ---- what the core sends

/// The list comes anew after each purchase; what was chosen stays so until the page is left.
void Ka2PbReportSkillEx::Fill(const GameKa2::Ka2ReportSkillExInfoList& list) {
  bool isReading = GetObject().IsActiveInScene();
  int chosen = List->SelectId;
  List->Clear();
  skills_.clear();
  for (auto& object : OfTokens) object->SetActive(list.CostTokens);
  for (auto& skill : list.SkillexList) {
    skills_.push_back({skill.Id, skill.Name, skill.Kakera, skill.IsGet});
    auto& row = List->Add(skill.Id, skill.Name);
    row.Text->Color = skill.IsGet ? OwnedColor : NameColor;
    row.GetObject().Get<SkillInfoParam>()->SetInfo(skills_.back());
  }
  if (isReading && List->Find(chosen)) List->Select(chosen);
}

void Ka2PbReportSkillEx::SetDetailView(const GameKa2::Ka2ReportSkillExDetail& detail) {
  int id = List->GetIdAt(detail.No);
  openRow_ = detail.No;
  if (List->IsLeafOpen()) List->Select(id);  // the arrows led there: it's what is bought now
  List->Tell(id, detail.Desc, detail.Name);
  auto skill = std::find_if(skills_.begin(), skills_.end(), [&](auto& each) { return each.Id == id; });
  if (skill == skills_.end()) return;
  DetailHeader->SetInfo(*skill);
  Learn->SetActive(!skill->IsGet);
}

static Ka2PbReportSkillEx& GetPage() { return *GameViews::Get<Ka2PocketbookView>().ReportSkillEx; }
static const bool onList = Handlers::On<GameKa2::Ka2ReportSkillExInfoList>([](auto& list) { GetPage().Fill(list); });
static const bool onDetail =
    Handlers::On<GameKa2::Ka2ReportSkillExDetail>([](auto& detail) { GetPage().SetDetailView(detail); });

// ---- from the list to a leaf and back

/// A tap opens the leaf at once; keys and pad only come by, and open what they press.
void Ka2PbReportSkillEx::OnClickListButton(Object& row) {
  bool isFast = EventSystem::IsNavigating();
  if (List->IsLeafOpen() || (!isFast && !pause_.Take())) return;
  List->Select(row.Get<BookRow>()->Id);
  if (isFast) return;
  WriteMessage(Request{.Select = true, .SelectId = List->SelectId});
  OpenLeaf();
}

void Ka2PbReportSkillEx::OnClickDetail() {
  if (List->IsLeafOpen() || !List->Find(List->SelectId) || !pause_.Take()) return;
  WriteMessage(Request{.Enter = true, .SelectId = List->SelectId});
  OpenLeaf();
}

void Ka2PbReportSkillEx::OpenLeaf() {
  turning_.Begin(BookList::FadeSeconds);
  List->ShowDetail();
}

void Ka2PbReportSkillEx::OnBackClick() {
  if (!pause_.Take()) return;
  CoreFrame::PushKeyControl(CtrlMenuBack);
  List->IsLeafOpen() ? GoBackToList() : List->Leave();
}

void Ka2PbReportSkillEx::GoBackToList() {
  pause_.Begin(BookList::FadeSeconds + 0.2);
  turning_.Begin(BookList::FadeSeconds);
  List->ShowList();
}

void Ka2PbReportSkillEx::Turn(Game::KaCtrl control) {
  if (pause_.Take()) CoreFrame::PushKeyControl(control);
}
void Ka2PbReportSkillEx::OnClickLeft() { Turn(CtrlL); }
void Ka2PbReportSkillEx::OnClickRight() { Turn(CtrlR); }

// ---- learning it

void Ka2PbReportSkillEx::Ask(bool isAsked) {
  ConfirmWidget->SetActive(isAsked);
  Input->Interactable = !isAsked && !isRefused_;
}

void Ka2PbReportSkillEx::OnClickBuy() {
  if (!pause_.Take()) return;
  WriteMessage(Request{.SelectId = List->SelectId, .Buy = true});
  Ask(true);
}

void Ka2PbReportSkillEx::OnClickConfirmNo() {
  if (!pause_.Take()) return;
  CoreFrame::PushKeyControl(CtrlMenuBack);
  Ask(false);
}

void Ka2PbReportSkillEx::OnClickConfirmYes() {
  if (!pause_.Take()) return;
  WriteMessage(Request{.Enter = true});
  Ask(false);
  Run(ShowBought());
}

/// The core says its thanks meanwhile.
Task Ka2PbReportSkillEx::ShowBought() {
  constexpr double thanks = 2.5;
  pause_.Begin(thanks + 0.2);
  turning_.Begin(thanks + BookList::FadeSeconds);
  co_await Seconds(thanks);
  List->ResetToList();
  co_await NextFrame();
  auto count = float(List->GetRows().size());
  if (count > 0) List->ListView->SetPart({0, std::clamp(1 - float(openRow_ + 1) / count, 0.f, 1.f)});
}

}  // namespace Kas
