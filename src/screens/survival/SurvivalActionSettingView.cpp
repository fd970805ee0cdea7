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
      if (!Skip) AskToBegin();  // the pad's own button leads here, too
      break;
    case Closing:
      Close();
      break;
  }
}

void SurvivalActionSettingView::Process(int mode, const Game::UpdateFrame&) {
  ShowCleanLevel();
  DescribePlace();
  constexpr int framesForAPress = 3;  // anew and anew: the core may not listen yet
  bool isPressed = Skip && ++frames_ % framesForAPress == 0;
  if (isPressed && mode == Main) CoreFrame::PushKeyControl(CtrlObservingEye);
  if (isPressed && mode == Asking) CoreFrame::PushKeyControl(CtrlMenuEnter);
  if (!characterRows_.empty()) Tell(int(selectedCharacter_), characterRows_[selectedCharacter_]->TargetSpot);
}

void SurvivalActionSettingView::Tell(int place, int spot) {
  if (mode_ != Main || camp_.IsHelpMode) return;
  WriteMessage(Game::SurvivalActionSettingRequest{.CharacterId = place, .Spot = Game::Survival::Spot(spot)});
}

// ---- people

void SurvivalActionSettingView::MakeRows() {
  Character->DestroyAll();
  characterRows_.clear();
  for (auto& person : camp_.Characters) {
    int place = int(characterRows_.size());
    auto& object = Character->Create();
    object.Name = "chara:" + std::to_string(place);
    auto row = object.Get<ActionSettingCharaRow>();
    row->Show(place, person);
    row->ChangeTarget(int(person.Target));
    row->SetSelected(false);
    characterRows_.push_back(row);
  }
  for (auto& tab : TabGroup->GetObject().GetAllBelow<Toggle>()) {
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
  Scroll->SetPart({0, 1});
  size_t first = tab == 0 ? 0 : firstTabSize;
  ChangeCurrentCharacterRow(first);
  if (first < characterRows_.size()) EventSystem::BeginAt(characterRows_[first]->GetObject());
}

/// Without such a row, nobody's places can be chosen.
void SurvivalActionSettingView::ChangeCurrentCharacterRow(size_t place) {
  ActionGroup->SwitchAllOff();
  bool isThere = place < characterRows_.size();
  if (isThere) selectedCharacter_ = place;
  for (size_t i = 0; i < characterRows_.size(); ++i) characterRows_[i]->SetSelected(i == selectedCharacter_);
  bool canAct = isThere && characterRows_[place]->CanAct();
  for (auto& task : ActionGroup->GetObject().GetAllBelow<Toggle>()) {
    task->Interactable = canAct;
    if (canAct && Util::GetId(*task) == characterRows_[place]->TargetSpot) task->SetQuietly(true);
  }
}

/// The one that keys or a pad have reached, or else the one where the chosen person goes.
void SurvivalActionSettingView::DescribePlace() {
  if (characterRows_.empty()) return;
  auto& person = *characterRows_[selectedCharacter_];
  auto reached = EventSystem::IsNavigating() ? EventSystem::GetSelected() : None;
  bool isAtPlaces = reached && reached->GetAbove<ToggleGroup>() == ActionGroup;
  int spot = !person.CanAct() ? -1 : isAtPlaces ? Util::GetId(*reached) : person.TargetSpot;
  if (std::exchange(described_, spot) == spot) return;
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

// ---- the second title

std::optional<int> Ka2SurvivalActionSettingView::FindMode(const Game::UpdateFrame& frame) const {
  return int(frame.Ka2SurvivalActionSetting.Mode);
}

void Ka2SurvivalActionSettingView::TakeNews(const Game::UpdateFrame& frame) {
  camp_.Take(frame.Ka2SurvivalActionSetting.Characters);
  camp_.CleanLevel = frame.Ka2SurvivalActionSetting.CleanLevel;
}

void Ka2SurvivalActionSettingView::Tell(int place, int spot) {
  WriteMessage(
      GameKa2::Ka2UpdateSurvivalActionSettingRequest{.CharacterId = place, .Spot = GameKa2::Ka2Survival::Spot(spot)});
}

}  // namespace Kas
