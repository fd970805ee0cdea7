#include "screens/survival/SurvivalActionSettingView.h"

#include <fmt/format.h>

#include "content/G.h"
#include "core/Marker.h"
#include "core/Requests.h"
#include "core/Util.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(SurvivalActionSettingView);
REGISTER(Ka2SurvivalActionSettingView);

using enum Game::KaCtrl;

enum { Asking = 6, Closing = 8 };

static constexpr size_t firstTabSize = 8;

void SurvivalActionSettingView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  SurvivalGameUiView::EnterMode(mode, frame);
  switch (mode) {
    case Opening:
      Open();
      MakeRows();
      break;
    case Asking:
      if (!Skip) AskToBegin();  // the pad's own button for beginning the day leads here, too
      break;
    case Closing:
      Close();
      break;
  }
}

void SurvivalActionSettingView::Process(int mode, const Game::UpdateFrame&) {
  ShowCleanLevel();
  DescribePlace();
  constexpr int framesPerPress = 3;  // presses are repeated, since the core may not accept them yet
  bool isPressed = Skip && ++frames_ % framesPerPress == 0;
  if (isPressed && mode == Main) CoreFrame::PushKeyControl(CtrlObservingEye);
  if (isPressed && mode == Asking) CoreFrame::PushKeyControl(CtrlMenuEnter);
  if (!characterRows_.empty()) SendRequest(int(selectedCharacter_), characterRows_[selectedCharacter_]->TargetSpot);
}

void SurvivalActionSettingView::SendRequest(int character, int spot) {
  if (mode_ != Main || camp_.IsHelpMode) return;
  WriteMessage(Game::SurvivalActionSettingRequest{.CharacterId = character, .Spot = Game::Survival::Spot(spot)});
}

// ---- people

void SurvivalActionSettingView::MakeRows() {
  Character->DestroyAll();
  characterRows_.clear();
  for (auto& person : camp_.Characters) {
    int index = int(characterRows_.size());
    auto& object = Character->Create();
    object.Name = "chara:" + std::to_string(index);
    auto row = object.Get<ActionSettingCharaRow>();
    row->Show(index, person);
    row->ChangeTarget(int(person.Target));
    row->SetSelected(false);
    characterRows_.push_back(row);
  }
  for (auto& tab : TabGroup->GetObject().GetAllInChildren<Toggle>()) {
    bool isFirst = Util::GetId(*tab) == 0;
    tab->SetQuietly(isFirst);
    tab->GetObject().SetActive(isFirst || characterRows_.size() > firstTabSize);
  }
  ShowTab(0);
}

void SurvivalActionSettingView::ShowTab(int tab) {
  selectedTab_ = tab;
  for (size_t i = 0; i < characterRows_.size(); ++i)
    characterRows_[i]->GetObject().SetActive((i < firstTabSize) == (tab == 0));
  Scroll->SetFraction({0, 1});
  size_t first = tab == 0 ? 0 : firstTabSize;
  ChangeCurrentCharacterRow(first);
  if (first < characterRows_.size()) EventSystem::OfferFocus(characterRows_[first]->GetObject());
}

/// Selects a person by their index. If there is none, no place can be chosen.
void SurvivalActionSettingView::ChangeCurrentCharacterRow(size_t index) {
  ActionGroup->SwitchAllOff();
  bool isValid = index < characterRows_.size();
  if (isValid) selectedCharacter_ = index;
  for (size_t i = 0; i < characterRows_.size(); ++i) characterRows_[i]->SetSelected(i == selectedCharacter_);
  bool canAct = isValid && characterRows_[index]->CanAct();
  for (auto& task : ActionGroup->GetObject().GetAllInChildren<Toggle>()) {
    task->Interactable = canAct;
    if (canAct && Util::GetId(*task) == characterRows_[index]->TargetSpot) task->SetQuietly(true);
  }
}

/// Describes the place that has the focus of keys or pad, or else the place where the selected person goes.
void SurvivalActionSettingView::DescribePlace() {
  if (characterRows_.empty()) return;
  auto& person = *characterRows_[selectedCharacter_];
  auto focused = EventSystem::IsNavigating() ? EventSystem::GetSelected() : None;
  bool isOnPlace = focused && focused->GetInParent<ToggleGroup>() == ActionGroup;
  int spot = !person.CanAct() ? -1 : isOnPlace ? Util::GetId(*focused) : person.TargetSpot;
  if (std::exchange(describedSpot_, spot) == spot) return;
  Desc->Text = G::ResolveMessage("T", fmt::format("行き先{}の説明", spot), "", true).value_or("");
}

// ---- what the template calls

void SurvivalActionSettingView::OnCharacterRowClick(Object& row) {
  ChangeCurrentCharacterRow(size_t(Util::GetId(row)));
}

void SurvivalActionSettingView::OnButtonActionSettingClick(Object& task) {
  if (!task.Get<Toggle>()->IsOn || characterRows_.empty()) return;
  characterRows_[selectedCharacter_]->ChangeTarget(Util::GetId(task));
}

void SurvivalActionSettingView::SwitchBoyAndGirl(Object& tab) {
  int id = Util::GetId(tab);
  if (!tab.Get<Toggle>()->IsOn || id == selectedTab_) return;
  ShowTab(id);
  CoreFrame::PushKeyControl(CtrlGuideLeft);
}

void SurvivalActionSettingView::OnButtonBeginClick() {
  CoreFrame::PushKeyControl(CtrlObservingEye);
  AskToBegin();
}

void SurvivalActionSettingView::AskToBegin() {
  if (std::exchange(isAsking_, true)) return;
  Ask({.Message = Marker::T("行動を開始してもよろしいですか？").Text()}).Done([self = Ref(*this)](bool) {
    if (self) self->isAsking_ = false;
  });
}

// ---- title 2

std::optional<int> Ka2SurvivalActionSettingView::FindMode(const Game::UpdateFrame& frame) const {
  return int(frame.Ka2SurvivalActionSetting.Mode);
}

void Ka2SurvivalActionSettingView::ReadUpdate(const Game::UpdateFrame& frame) {
  camp_.Apply(frame.Ka2SurvivalActionSetting.Characters);
  camp_.CleanLevel = frame.Ka2SurvivalActionSetting.CleanLevel;
}

void Ka2SurvivalActionSettingView::SendRequest(int character, int spot) {
  WriteMessage(GameKa2::Ka2UpdateSurvivalActionSettingRequest{.CharacterId = character,
                                                              .Spot = GameKa2::Ka2Survival::Spot(spot)});
}

}  // namespace Kas
