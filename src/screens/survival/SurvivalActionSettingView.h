#pragma once

#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "screens/survival/ActionSettingCharaRow.h"
#include "screens/survival/SurvivalGameUiView.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// The page that plans the day: people on two tabs, and the places where each can be sent. In every frame, the core
/// receives which person is selected.
class SurvivalActionSettingView : public SurvivalGameUiView {
 public:
  SurvivalActionSettingView() : SurvivalGameUiView(SurvivalPage::Tasks) {}

  FIELD(Ref<PoolBehaviour>, Character);  // creates the rows
  FIELD(Ref<ToggleGroup>, TabGroup);     // "Tab:0" and "Tab:1"
  FIELD(Ref<ToggleGroup>, ActionGroup);  // "Task:2" sends a person to place 2
  FIELD(Ref<Label>, Desc);               // describes a place
  FIELD(Ref<ScrollView>, Scroll);

  SETTING(bool, Skip, false);  // begins the day without waiting for the player

  METHOD(OnCharacterRowClick, Object& row);
  METHOD(OnButtonActionSettingClick, Object& task);
  METHOD(SwitchBoyAndGirl, Object& tab);
  METHOD(OnButtonBeginClick);

 private:
  virtual void SendRequest(int character, int spot);
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  void AskToBegin();
  void MakeRows();
  void ShowTab(int tab);
  void ChangeCurrentCharacterRow(size_t index);
  void DescribePlace();

  std::vector<Ref<ActionSettingCharaRow>> characterRows_;
  size_t selectedCharacter_ = 0;  // the selected person's index in the core's list
  int selectedTab_ = 0;
  int describedSpot_ = -1;  // the place that is described, or -1
  int frames_ = 0;          // counted while Skip is set, to time its key presses
  bool isAsking_ = false;
};

class Ka2SurvivalActionSettingView : public SurvivalActionSettingView {
  std::optional<int> FindMode(const Game::UpdateFrame& frame) const override;
  void ReadUpdate(const Game::UpdateFrame& frame) override;
  void SendRequest(int character, int spot) override;
};

}  // namespace Kas
