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

static constexpr const char* thimbleAtlas = "blue/thimbles";  // has a picture for each position in the list

void SkillButton::Init(int index, const Game::Skill& skill) {
  ShowPicture(*Picture, thimbleAtlas, index);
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
  float viewWidth = CamScaler::CurrentScreenInfo ? float(CamScaler::CurrentScreenInfo->UiViewWidth) : 1920;
  x = std::abs(x) > Text->GetPreferredWidth() + viewWidth ? 0 : x - Speed * float(Time::Step);
}

// ---- the core's states

void BriefingView::Created() {
  BaseGameView::Created();
  SkillSelect->SetActive(false);
  items_ = GetObject().GetAllInChildren<ChoiceButton>();
  SetInteractable(false);
  mode_ = Away;
}

void BriefingView::SetInteractable(bool isInteractable) {
  for (auto& item : items_) isInteractable ? item->Enable() : item->Disable();
}

/// Whether the core does something else for a while, and will return to the briefing.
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
  constexpr int visibleModes[] = {Open1, Open2, Main, MenuToMain, SkillMain};  // no other mode makes the screen appear
  if (std::find(std::begin(visibleModes), std::end(visibleModes), mode) != std::end(visibleModes))
    areContentsShown_ = true;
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
    if (mode == Main) ++state_;  // in a new mode, state_ already counts other steps
  }
  ShowEquipped(frame.SkillInfo);
  if (mode == Open2 && state_++ == 0) ChoiceController->SetBool("Opend", true);
  if (mode == Main) OfferMenu();
  if (mode == SkillMain) OfferSkills(frame);
}

/// Lets the player choose an item of the menu, from one frame after it has opened until one was tapped.
void BriefingView::OfferMenu() {
  if (state_ == 0) request_ = {};
  if (state_ == 1) {
    SetInteractable(true);
    if (!lastItem_ && !items_.empty()) lastItem_ = items_.front();
    if (lastItem_) EventSystem::OfferFocus(lastItem_->Button->GetObject());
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
    int index = int(rows_.size());
    row.Name = fmt::format("SkillName:{}", index);
    rows_.push_back(row.Get<SkillButton>());
    rows_.back()->Init(index, skill);
    rows_.back()->Deselect();
  }
  SkillList->SetFraction({0, 1});
  SkillName->Text = SkillDesc->Text = {};
  if (rows_.empty()) return;
  rows_.front()->Select();
  EventSystem::OfferFocus(rows_.front()->GetObject());
}

void BriefingView::ShowSelected(const std::vector<Game::Skill>& skills) {
  auto index = size_t(selected_);
  bool isValid = index < std::min(skills.size(), rows_.size()), isEquipped = isValid && skills[index].Equiped;
  EquipButton->SetActive(isValid && !isEquipped);
  RemoveButton->SetActive(isEquipped);
  ShowPicture(*SkillPicture, isValid ? thimbleAtlas : "", selected_);
  if (!isValid) return;
  auto& skill = skills[index];
  auto& row = *rows_[index];
  if (row.IsEquipped != skill.Equiped) row.SetEquipped(skill.Equiped);
  SkillName->Text = row.Name->Text;
  SkillDesc->Text = Marker::T(skill.Desc).Text();
}

/// Shows one equipped thimble on each finger, in the order of the list, and the others on the shelf.
void BriefingView::ShowEquipped(const std::vector<Game::Skill>& skills) {
  size_t finger = 0;
  for (size_t index = 0; index < skills.size() && finger < Fingers.size(); ++index)
    if (skills[index].Equiped) ShowPicture(*Fingers[finger++], thimbleAtlas, int(index));
  for (; finger < Fingers.size(); ++finger) ShowPicture(*Fingers[finger], None);
  for (size_t index = 0; index < Shelf.size(); ++index)
    Shelf[index]->SetActive(index >= skills.size() || !skills[index].Equiped);
}

// ---- what the template calls

void BriefingView::OnButtonClick(Object& button) {
  request_.Selected = Util::GetId(button);
  tappedItem_ = button.GetInParent<ChoiceButton>();
  if (!tappedItem_) return;
  lastItem_ = tappedItem_;
  tappedItem_->Enter();
  tappedItem_->EnterAnimation->PlayAnimation();
}

void BriefingView::OnSkillClick(Object& row) {
  int skill = Util::GetId(row);
  request_.MoveCursor |= skill != selected_;
  selected_ = skill;
  EventSystem::OfferFocus(row);  // even if the last touch was outside the list
  for (auto& each : rows_) Util::GetId(*each) == skill ? each->Select() : each->Deselect();
}

void BriefingView::OnEquipmentClick() { request_.EquipRequest = true; }

}  // namespace Kas
