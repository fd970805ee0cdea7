#include "screens/pocketbook/PbReport.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "engine/ui/EventSystem.h"
#include "protocol/Handlers.h"
#include "screens/pocketbook/PocketbookView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(ReportInfoParam);
REGISTER(PbReport);

using enum Game::KaCtrl;
using Request = Game::ReportViewRequest;

void ReportInfoParam::Show(const ReportInfo& info) {
  Info = info;
  NameImage->Show(info.Id);
  StarImage->SetActive(info.Star);
}

void PbReport::Enabled() {
  isLeafOpen_ = false;
  TapGuideObject->SetActive(false);
}

BackButtonHandler::Predicate PbReport::GetCanClickBackButton() {
  return [](const Game::UpdateFrame& frame) { return IsListWaiting(frame.Ka1PbReport.Mode); };
}

// ---- what the core sends

void PbReport::Fill(const Game::ReportInfoList& list) {
  List->Clear();
  for (auto& person : list.ReportList) List->Add(person.Id, "").GetObject().Get<ReportInfoParam>()->Show(person);
  if (list.ReportList.empty()) return;
  if (!isLeafOpen_ && pause_.Take()) Choose(List->SelectId);
  else SetSelectChara(List->SelectId);
}

void PbReport::SetSelectChara(int id) {
  List->Select(id);
  ReportInfoParam::ReportInfo info{.Id = id};
  if (auto row = List->Find(id)) info = row->GetObject().Get<ReportInfoParam>()->Info;
  TapGuideObject->SetActive(isLeafOpen_ && info.Page > 0);
  for (auto& header : Headers) header->Show(info);
}

static const bool onList =
    Handlers::On<Game::ReportInfoList>([](auto& list) { GameViews::Get<PocketbookView>().Report->Fill(list); });
static const bool onChange = Handlers::On<Game::ReportChangeInfo>(
    [](auto& change) { GameViews::Get<PocketbookView>().Report->SetSelectChara(change.SelectId); });

// ---- from the list to a leaf and back

void PbReport::OnClickListButton(Object& row) {
  if (isLeafOpen_) return;
  bool isFast = EventSystem::IsNavigating();  // keys and pad choose what they come by
  if (isFast || pause_.Take()) Choose(row.Get<BookRow>()->Id);
}

void PbReport::Choose(int id) {
  SetSelectChara(id);
  WriteMessage(Request{.Select = true, .SelectId = id});
}

void PbReport::OnClickOkButton() {
  if (isLeafOpen_ || !List->Find(List->SelectId) || !pause_.Take()) return;
  WriteMessage(Request{.Enter = true, .SelectId = List->SelectId});
  List->Decide([this] { OnAnimationEndBySelectCursorFlash(); });
  isLeafOpen_ = true;
}

void PbReport::OnAnimationEndBySelectCursorFlash() {
  List->ShowDetail();
  SetSelectChara(List->SelectId);
}

void PbReport::OnBackClick() {
  if (!pause_.Take()) return;
  if (!std::exchange(isLeafOpen_, false)) {
    Leave();
    GetObject().SetActive(false);
    return;
  }
  CoreFrame::PushKeyControl(CtrlMenuBack);
  WriteMessage(Request{.Select = true, .SelectId = List->SelectId});
  CallLater(*this, 0.6, [this] {
    if (isLeafOpen_) return;
    List->ResetToList();
    TapGuideObject->SetActive(false);
  });
}

// ---- on a leaf

void PbReport::OnClickPageButton() {
  if (isLeafOpen_ && pause_.Take()) WriteMessage(Request{.RightPage = true});
}

void PbReport::OnClickLeftButton() {
  if (!isLeafOpen_ || !pause_.Take()) return;
  CoreFrame::PushKeyControl(CtrlL);
  WriteMessage(Request{.LeftChara = true});
}

void PbReport::OnClickRightButton() {
  if (!isLeafOpen_ || !pause_.Take()) return;
  CoreFrame::PushKeyControl(CtrlR);
  WriteMessage(Request{.RightChara = true});
}

}  // namespace Kas
