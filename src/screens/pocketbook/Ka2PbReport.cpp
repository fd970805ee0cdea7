#include "screens/pocketbook/Ka2PbReport.h"

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/Marker.h"
#include "core/Requests.h"
#include "core/Sounds.h"
#include "engine/ui/EventSystem.h"
#include "protocol/Handlers.h"
#include "screens/pocketbook/Ka2PocketbookView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(Ka2PbReport);

using enum Game::KaCtrl;
using Request = GameKa2::Ka2ReportViewRequest;

void Ka2PbReport::Enabled() {
  Ka2PocketbookViewChild::Enabled();
  view_ = View::Icons;
  ShowView();
}

Ka2PbReport::Mode Ka2PbReport::GetMode(const Game::UpdateFrame& frame) {
  return Mode(Ka2State::GetPageMode(frame, GameKa2::Ka2PocketBook::Mode::EPocketBookMenuReport));
}
BackButtonHandler::Predicate Ka2PbReport::GetCanClickBackButton() {
  return [this](const Game::UpdateFrame& frame) {
    auto mode = GetMode(frame);
    return mode == Mode::EPbReportStateMain || mode == Mode::EPbReportStateDetails ||
           mode == Mode::EPbReportStateDetailsSkill || mode == Mode::EPbReportStateDetailsSkillDetails;
  };
}

// ---- what the core sends

/// Hides the gauges as soon as a frame comes without them.
void Ka2PbReport::UpdateView(const Game::UpdateFrame& frame) {
  if (!std::exchange(hasReceivedGauges_, false)) Gauges->SetActive(false);
  pomeliEnable_ = AppUtil::GetWord(frame.Ka2ScriptData.FlgData, Game::SCDATA_FLG_POCKET_BOOK) & Game::SCDATA_FLG_GRUMBO;
  page_ = frame.Ka2PbReport.NowPage;
  ShowKnownPeople(frame);
  UpdateGame(frame);
}

/// The first face is the player's own, which is always known.
void Ka2PbReport::ShowKnownPeople(const Game::UpdateFrame& frame) {
  auto& levels = frame.Ka2Savedata.Ka2AdventureData.ProfLevel;
  for (size_t i = 1; i < Faces.size(); ++i) Faces[i]->Interactable = AppUtil::GetWord(levels, int(i)) != 0;
  for (size_t i = 0; i < Others.size(); ++i) Others[i]->SetActive(AppUtil::GetWord(levels, int(Faces.size() + i)) != 0);
}

/// With keys or pad, the core opens the player's skills by itself, and this page follows.
void Ka2PbReport::EnterMode(Mode mode, const Game::UpdateFrame&) {
  if (mode == Mode::EPbReportStateDetailsSkill && view_ == View::Detail) OpenSkills();
}

/// On phones, the back button is half transparent on a person's first page.
void Ka2PbReport::Process(Mode mode, const Game::UpdateFrame& frame) {
  bool isTranslucent = mode == Mode::EPbReportStateDetails && page_ == 0 && !AppUtil::IsTablet();
  SetBackButtonAlpha(isTranslucent ? 0.5f : 1);
  UpdatePageArrows(frame.PageEnds & frame.LastPage);
}

/// If the focus is on an arrow that gets disabled, it moves to the other one, unless that is disabled, too.
void Ka2PbReport::UpdatePageArrows(bool isLast) {
  if (!PreviousPage || !FollowingPage) return;
  PreviousPage->Interactable = page_ > 0;
  FollowingPage->Interactable = !isLast;
  bool isOnlyPage = page_ == 0 && isLast;
  for (auto& arrow : {PreviousPage, FollowingPage}) arrow->GetObject().SetActive(!isOnlyPage);
  for (auto& [arrow, other] : {std::pair(PreviousPage, FollowingPage), {FollowingPage, PreviousPage}}) {
    bool losesFocus = !arrow->Interactable && EventSystem::GetSelected() == Ref<Object>(arrow->GetObject());
    if (losesFocus && other->Interactable) return other->Select();
  }
}

void Ka2PbReport::SetGauge(const GameKa2::Ka2ReportGaugeInfo& gauge) {
  constexpr float unitWidth = 3.4f, height = 40;
  hasReceivedGauges_ = true;
  Gauges->SetActive(true);
  GaugeHp->Size = {float(gauge.Hp) * unitWidth, height};
  GaugeSp->Size = {float(gauge.Sp) * unitWidth, height};
}

void Ka2PbReport::Fill(const GameKa2::Ka2ReportSkillInfoList& list) {
  List->Clear();
  for (auto& skill : list.SkillList) {
    constexpr int unknown = 0;
    auto name = skill.IsGet ? skill.Name : Marker::T("？？？？？？").Text();
    List->Add(skill.Id, name, skill.IsGet ? skill.Id : unknown).IsOwned = skill.IsGet;
  }
}

void Ka2PbReport::SetDetailView(const GameKa2::Ka2ReportSkillDetail& detail) {
  auto row = List->Find(detail.Id);
  if (row && !row->IsOwned) List->SetText(detail.Id, row->Name);
  else List->SetText(detail.Id, detail.Desc, detail.Name);
}

static Ka2PbReport& GetPage() { return *GameViews::Get<Ka2PocketbookView>().Report; }
static const bool onList = Handlers::On<GameKa2::Ka2ReportSkillInfoList>([](auto& list) { GetPage().Fill(list); });
static const bool onDetail =
    Handlers::On<GameKa2::Ka2ReportSkillDetail>([](auto& detail) { GetPage().SetDetailView(detail); });
static const bool onGauge = Handlers::On<GameKa2::Ka2ReportGaugeInfo>([](auto& gauge) { GetPage().SetGauge(gauge); });

// ---- from people to one of them, and to the player's skills

void Ka2PbReport::OnClickIconButton(int person) {
  if (!pause_.IsOver()) return;
  if (view_ == View::SkillList || view_ == View::SkillDetail) return AppUtil::PlayNgSe();
  if (view_ == View::Icons && mode_ != Mode::EPbReportStateMain)
    return;  // the core is still opening the page, and wouldn't follow
  WriteMessage(Request{.Enter = true, .SelectId = person});
  if (person < 0 && !pomeliEnable_) return;
  ShowPicture(*Photograph, Photographs, person + 1);
  Photograph->GetObject().GetParent()->SetActive(Photograph->GetObject().IsActive());  // no paper without a photograph
  ButtonSkillList->SetActive(person == 0);
  if (view_ == View::Icons) SwitchTo(View::Detail, 0.6);
}

void Ka2PbReport::OnClickPageButton(int step) {
  if (pause_.IsOver() && page_ + step >= 0) WriteMessage(Request{.Select = true, .SelectId = page_ + step});
}

void Ka2PbReport::OnClickSkillButton() {
  if (!pause_.IsOver() || !pomeliEnable_) return;
  CoreFrame::PushKeyControl(CtrlLogicJump);
  OpenSkills();
}

void Ka2PbReport::OpenSkills() {
  List->ScrollToTop();
  SwitchTo(View::SkillList, 0.1);
}

void Ka2PbReport::OnClickListButton(Object& row) {
  if (!pause_.IsOver()) return;
  List->Select(row.Get<BookRow>()->Id);
  WriteMessage(GameKa2::Ka2ReportSkillViewRequest{.Select = true, .SelectId = List->SelectId});
  SwitchTo(View::SkillDetail, 0.1);
}

void Ka2PbReport::OnBackClick() {
  if (!backPause_.IsOver()) return;
  backPause_.Begin(0.4);
  CoreFrame::PushKeyControl(CtrlMenuBack);
  if (view_ == View::SkillDetail) SwitchTo(View::SkillList, 0.1);
  else if (view_ == View::SkillList) SwitchTo(View::Detail, 0.1);
  else if (view_ == View::Detail) SwitchTo(View::Icons, 0.6);
  else Run(HideNextFrame());
}

void Ka2PbReport::SwitchTo(View view, double seconds) {
  view_ = view;
  pause_.Begin(seconds + 0.5);
  backPause_.Begin(0.8);
  Run(ShowLater(seconds));
}

Task Ka2PbReport::ShowLater(double seconds) {
  co_await Seconds(seconds);
  ShowView();
}

void Ka2PbReport::ShowView() {
  ReportIconView->SetActive(view_ == View::Icons);
  ReportDetailView->SetActive(view_ == View::Detail);
  ReportSkillListWidget->SetActive(view_ == View::SkillList);
  ReportSkillDetailWidget->SetActive(view_ == View::SkillDetail);
}

}  // namespace Kas
