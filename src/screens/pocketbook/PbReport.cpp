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
  isDetailOpen_ = false;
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
  if (!isDetailOpen_ && pause_.TryTap()) Choose(List->SelectId);
  else SetSelectChara(List->SelectId);
}

void PbReport::SetSelectChara(int id) {
  List->Select(id);
  ReportInfoParam::ReportInfo info{.Id = id};
  if (auto row = List->Find(id)) info = row->GetObject().Get<ReportInfoParam>()->Info;
  TapGuideObject->SetActive(isDetailOpen_ && info.Page > 0);
  for (auto& header : Headers) header->Show(info);
}

static const bool onList =
    Handlers::On<Game::ReportInfoList>([](auto& list) { GameViews::Get<PocketbookView>().Report->Fill(list); });
static const bool onChange = Handlers::On<Game::ReportChangeInfo>(
    [](auto& change) { GameViews::Get<PocketbookView>().Report->SetSelectChara(change.SelectId); });

// ---- from the list to a detail page and back

void PbReport::OnClickListButton(Object& row) {
  if (isDetailOpen_) return;
  bool isNavigating = EventSystem::IsNavigating();  // keys and pad select each row that they pass
  if (isNavigating || pause_.TryTap()) Choose(row.Get<BookRow>()->Id);
}

void PbReport::Choose(int id) {
  SetSelectChara(id);
  WriteMessage(Request{.Select = true, .SelectId = id});
}

void PbReport::OnClickOkButton() {
  if (isDetailOpen_ || !List->Find(List->SelectId) || !pause_.TryTap()) return;
  WriteMessage(Request{.Enter = true, .SelectId = List->SelectId});
  List->Decide([this] { OnAnimationEndBySelectCursorFlash(); });
  isDetailOpen_ = true;
}

void PbReport::OnAnimationEndBySelectCursorFlash() {
  List->ShowDetail();
  SetSelectChara(List->SelectId);
}

void PbReport::OnBackClick() {
  if (!pause_.TryTap()) return;
  if (!std::exchange(isDetailOpen_, false)) {
    Leave();
    GetObject().SetActive(false);
    return;
  }
  CoreFrame::PushKeyControl(CtrlMenuBack);
  WriteMessage(Request{.Select = true, .SelectId = List->SelectId});
  CallLater(*this, 0.6, [this] {
    if (isDetailOpen_) return;
    List->ResetToList();
    TapGuideObject->SetActive(false);
  });
}

// ---- on a detail page

void PbReport::OnClickPageButton() {
  if (isDetailOpen_ && pause_.TryTap()) WriteMessage(Request{.RightPage = true});
}

void PbReport::OnClickLeftButton() {
  if (!isDetailOpen_ || !pause_.TryTap()) return;
  CoreFrame::PushKeyControl(CtrlL);
  WriteMessage(Request{.LeftChara = true});
}

void PbReport::OnClickRightButton() {
  if (!isDetailOpen_ || !pause_.TryTap()) return;
  CoreFrame::PushKeyControl(CtrlR);
  WriteMessage(Request{.RightChara = true});
}

}  // namespace Kas
