#include "screens/trial/Ka2BriefingView.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "core/Requests.h"
#include "core/Util.h"
#include "engine/ui/EventSystem.h"
#include "screens/story/Ka2SelectView.h"

namespace Kas {

REGISTER(SkillInfo);
REGISTER(Ka2BriefingSkillSet);
REGISTER(Ka2BriefingView);

// ---- a skill

void SkillInfo::Show(const GameKa2::Ka2AdvBriefing::Skill& skill) {
  constexpr int unknown = u'？';
  SkillName->Text = AppUtil::UnicodeToString(skill.Name);
  SkillPoint->Text = AppUtil::GetWord(skill.Name, 0) == unknown ? "" : fmt::format("SP {}", skill.Sp);
  Equip->SetActive(skill.Equipped);
}

// ---- the list of skills

void Ka2BriefingSkillSet::Init(const Skills& skills, int chapter) {
  Base->GetObject().Get<SkillInfo>()->Highlight->Sprite = BfMenu->FindOrNull(fmt::format("BfMenuCursor00{}", chapter));
  MakeRows(skills);
}

void Ka2BriefingSkillSet::MakeRows(const Skills& skills) {
  Base->DestroyAll();
  skillInfos_.clear();
  for (auto& skill : skills) {
    auto row = Base->Create().Get<SkillInfo>();
    row->GetObject().Name = fmt::format("Button:{}", skill.Id);
    row->Show(skill);
    skillInfos_.push_back(row);
  }
}

/// Opens the list. Skills without names only say which ones are equipped: then the rows stay as they are.
void Ka2BriefingSkillSet::Open(const Skills& skills) {
  GetObject().SetActive(true);
  if (!skills.empty() && !skills[0].Name.empty()) MakeRows(skills);
  ScrollRect->SetFraction({0, 1});
  if (skillInfos_.empty()) return;
  CursorToTouch->Select = Util::GetId(*skillInfos_.front());
  EventSystem::OfferFocus(skillInfos_.front()->GetObject());
}

int Ka2BriefingSkillSet::UpdateSelect(const Skills& skills) {
  int selected = CursorToTouch->Select;
  auto skill = std::find_if(skills.begin(), skills.end(), [&](auto& each) { return each.Id == selected; });
  bool isKnown = skill != skills.end();
  EquipButton->SetActive(isKnown && !skill->Equipped);
  RemoveButton->SetActive(isKnown && skill->Equipped);
  SkillName->Text = "";
  for (auto& row : skillInfos_) {
    bool isSelected = Util::GetId(*row) == selected;
    row->Cursor->SetActive(isSelected);
    if (!isSelected || !isKnown) continue;
    SkillName->Text = row->SkillName->Text;
    row->Equip->SetActive(skill->Equipped);
  }
  return selected;
}

void Ka2BriefingSkillSet::OnEquipClick() { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter); }

// ---- the core's modes

void Ka2BriefingView::Created() {
  BaseGameView::Created();
  SkillSet->GetObject().SetActive(false);
}

void Ka2BriefingView::BeforeProcess(const Game::UpdateFrame&) {
  gameViewState_.Active = GameSetting::TouchEnabled && mode_ != Mode::EBriefingStateInit;
}

void Ka2BriefingView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  auto& skills = frame.Ka2AdvBriefing.Skills;
  switch (mode) {
    case Mode::EBriefingStateLoading:
      return SkillSet->Init(skills, frame.Ka2AdvBriefing.Chapter);
    case Mode::EBriefingStateFrameIn:
      return OpenMenu(true);
    case Mode::EBriefingStateMain:
      pause_.Begin(Ka2SelectView::WaitSecond + AnswerList::ExtraSeconds);
      OpenMenu(true);
      return HideBackButton();
    case Mode::EBriefingStateSkillSet:
      SkillSet->Open(skills);
      [[fallthrough]];
    case Mode::EBriefingStatePocketBookInWait:
    case Mode::EBriefingStateWindowDifficult:
      OpenMenu(false);
      return ShowBackButton();
    case Mode::EBriefingStateFrameOut:
      OpenMenu(false);
      return HideBackButton();
    default:
      return;
  }
}

void Ka2BriefingView::OpenMenu(bool isOpen) {
  auto& group = *Main->GetObject().Get<CanvasGroup>();
  group.Interactable = group.BlocksPointers = isOpen;
  Main->SetBool("Opend", isOpen);
}

void Ka2BriefingView::ExitMode(Mode mode, const Game::UpdateFrame&) {
  if (mode == Mode::EBriefingStateSkillSet) SkillSet->GetObject().SetActive(false);
}

void Ka2BriefingView::Process(Mode mode, const Game::UpdateFrame& frame) {
  GameKa2::Ka2UpdateAdvBriefingRequest request;
  if (mode == Mode::EBriefingStateMain) {
    if (pause_.IsOver() && state_++ == 0)
      EventSystem::OfferFocus(Main->GetObject().GetInChildren<Button>()->GetObject());
    request.SelectMain = AutoSelect > 0 && pause_.IsOver() ? AutoSelect : select_;
  }
  if (mode == Mode::EBriefingStateSkillSet) request.SelectSkill = SkillSet->UpdateSelect(frame.Ka2AdvBriefing.Skills);
  WriteMessage(request);
  select_ = 0;
}

void Ka2BriefingView::OnClickButton(Object& button) {
  if (mode_ == Mode::EBriefingStateMain && pause_.IsOver()) select_ = Util::GetId(button);
}

}  // namespace Kas
