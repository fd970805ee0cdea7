#include "screens/trial/BriefingView.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "core/CamScaler.h"
#include "core/Marker.h"
#include "core/Requests.h"
#include "core/Util.h"
#include "engine/ui/EventSystem.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

REGISTER(SkillButton);
REGISTER(BriefingTelop);
REGISTER(BriefingView);

// ---- a skill

static constexpr const char* thimbles = "blue/thimbles";  // by their place in the list

void SkillButton::Init(int place, const Game::Skill& skill) {
  ShowPicture(*Picture, thimbles, place);
  Name->Text = Marker::T(skill.Name).Text();
  SetEquipped(skill.Equiped);
}

void SkillButton::SetEquipped(bool isEquipped) {
  IsEquipped = isEquipped;
  EquippedMark->SetActive(isEquipped);
  Background->Color = isEquipped ? EquippedColor : DefaultColor;
}

void SkillButton::Select() { Cursor->SetActive(true); }
void SkillButton::Deselect() { Cursor->SetActive(false); }

// ---- the moving line

void BriefingTelop::ResetTelop() { Text->GetRect().Position.X = 0; }

void BriefingTelop::Update() {
  float& x = Text->GetRect().Position.X;
  float view = CamScaler::CurrentScreenInfo ? float(CamScaler::CurrentScreenInfo->UiViewWidth) : 1920;
  x = std::abs(x) > Text->GetPreferredWidth() + view ? 0 : x - Speed * float(Time::Step);
}

// ---- the core's states

void BriefingView::Created() {
  BaseGameView::Created();
  SkillSelect->SetActive(false);
  items_ = GetObject().GetAllBelow<ChoiceButton>();
  SetInteractable(false);
  mode_ = Away;
}

void BriefingView::SetInteractable(bool isInteractable) {
  for (auto& item : items_) isInteractable ? item->Enable() : item->Disable();
}

/// While the core does something else.
static bool IsPaused(const Game::UpdateFrame& frame) {
  return frame.ScriptCtr.BriefingMode == 2 || frame.ScriptCtr.BriefingMode == 10;
}

int BriefingView::GetMode(const Game::UpdateFrame& frame) {
  if (frame.ScriptCtr.BriefingMode == 0) return Away;
  return IsPaused(frame) ? mode_ : frame.ScriptCtr.BriefingState;
}

void BriefingView::ExitMode(int mode, const Game::UpdateFrame&) {
  if (mode == Main) SetInteractable(false);
  if (mode != SkillMain) return;
  SkillSelect->SetActive(false);
  HideBackButton();
}

void BriefingView::EnterMode(int mode, const Game::UpdateFrame&) {
  constexpr int shown[] = {Open1, Open2, Main, MenuToMain, SkillMain};  // the others leave it as it is
  if (std::find(std::begin(shown), std::end(shown), mode) != std::end(shown)) areContentsShown_ = true;
  if (mode == Away || mode == Closed) areContentsShown_ = false;
  if (mode == Away) lastItem_ = None;
  if (mode == Main) {
    ChoiceController->SetBool("Opend", true);
    SetInteractable(false);
    tappedItem_ = None;
  }
  if (mode == SkillMain) ChoiceController->SetBool("Opend", false);
  request_ = {};
  selected_ = 0;
}

void BriefingView::BeforeProcess(const Game::UpdateFrame& frame) {
  gameViewState_.Active = areContentsShown_ && !IsPaused(frame);
}

void BriefingView::Process(int mode, const Game::UpdateFrame& frame) {
  if (tappedItem_ && !tappedItem_->EnterAnimation->IsPlayingAnimation()) {
    ChoiceController->SetBool("Opend", false);
    tappedItem_ = None;
    if (mode == Main) ++state_;  // the next mode counts for itself
  }
  ShowWorn(frame.SkillInfo);
  if (mode == Open2 && state_++ == 0) ChoiceController->SetBool("Opend", true);
  if (mode == Main) OfferMenu();
  if (mode == SkillMain) OfferSkills(frame);
}

/// The items can be tapped after a frame, and until one of them was.
void BriefingView::OfferMenu() {
  if (state_ == 0) request_ = {};
  if (state_ == 1) {
    SetInteractable(true);
    if (!lastItem_ && !items_.empty()) lastItem_ = items_.front();
    if (lastItem_) EventSystem::BeginAt(lastItem_->Button->GetObject());
  }
  if (state_ < 2) ++state_;
  else if (state_ == 2) {
    constexpr int begin = 3;
    WriteMessage(Game::UpdateBriefingRequest{.Selected = Skip ? begin : request_.Selected});
    request_ = {};
  }
}

// ---- the thimbles

void BriefingView::OfferSkills(const Game::UpdateFrame& frame) {
  if (state_ == 0) ListSkills(frame.SkillInfo);
  if (state_ < 2) {
    ++state_;
    return;
  }
  ShowSelected(frame.SkillInfo);
  request_.SelectedSkill = selected_;
  WriteMessage(request_);
  request_ = {};
}

void BriefingView::ListSkills(const std::vector<Game::Skill>& skills) {
  gameViewState_.AppBrowserState.ShowBackButton = BackAction([this] { request_.CancelRequest = true; });
  SkillSelect->SetActive(true);
  SkillNameBase->DestroyAll();
  rows_.clear();
  for (auto& skill : skills) {
    auto& row = SkillNameBase->Create();
    int place = int(rows_.size());
    row.Name = fmt::format("SkillName:{}", place);
    rows_.push_back(row.Get<SkillButton>());
    rows_.back()->Init(place, skill);
    rows_.back()->Deselect();
  }
  SkillList->SetPart({0, 1});
  SkillName->Text = SkillDesc->Text = {};
  if (rows_.empty()) return;
  rows_.front()->Select();
  EventSystem::BeginAt(rows_.front()->GetObject());
}

void BriefingView::ShowSelected(const std::vector<Game::Skill>& skills) {
  auto place = size_t(selected_);
  bool isThere = place < std::min(skills.size(), rows_.size()), isWorn = isThere && skills[place].Equiped;
  EquipButton->SetActive(isThere && !isWorn);
  RemoveButton->SetActive(isWorn);
  ShowPicture(*SkillPicture, isThere ? thimbles : "", selected_);
  if (!isThere) return;
  auto& skill = skills[place];
  auto& row = *rows_[place];
  if (row.IsEquipped != skill.Equiped) row.SetEquipped(skill.Equiped);
  SkillName->Text = row.Name->Text;
  SkillDesc->Text = Marker::T(skill.Desc).Text();
}

/// One on each finger, in the order of the list. The others lie on the shelf.
void BriefingView::ShowWorn(const std::vector<Game::Skill>& skills) {
  size_t worn = 0;
  for (size_t place = 0; place < skills.size() && worn < Fingers.size(); ++place)
    if (skills[place].Equiped) ShowPicture(*Fingers[worn++], thimbles, int(place));
  for (; worn < Fingers.size(); ++worn) ShowPicture(*Fingers[worn], None);
  for (size_t place = 0; place < Shelf.size(); ++place)
    Shelf[place]->SetActive(place >= skills.size() || !skills[place].Equiped);
}

// ---- what the template calls

void BriefingView::OnButtonClick(Object& button) {
  request_.Selected = Util::GetId(button);
  tappedItem_ = button.GetAbove<ChoiceButton>();
  if (!tappedItem_) return;
  lastItem_ = tappedItem_;
  tappedItem_->Enter();
  tappedItem_->EnterAnimation->PlayAnimation();
}

void BriefingView::OnSkillClick(Object& row) {
  int skill = Util::GetId(row);
  request_.MoveCursor |= skill != selected_;
  selected_ = skill;
  EventSystem::BeginAt(row);  // also after a touch beside the list
  for (auto& each : rows_) Util::GetId(*each) == skill ? each->Select() : each->Deselect();
}

void BriefingView::OnEquipmentClick() { request_.EquipRequest = true; }

}  // namespace Kas
