#pragma once

#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "screens/survival/ActionSettingCharaRow.h"
#include "screens/survival/SurvivalGameUiView.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// Who does what today: people on two tabs, and the places where each can be sent. The core hears of the chosen person
/// in every frame.
class SurvivalActionSettingView : public SurvivalGameUiView {
 public:
  SurvivalActionSettingView() : SurvivalGameUiView(SurvivalPage::Tasks) {}

  FIELD(Ref<PoolBehaviour>, Character);  // makes the rows
  FIELD(Ref<ToggleGroup>, TabGroup);     // "Tab:0" and "Tab:1"
  FIELD(Ref<ToggleGroup>, ActionGroup);  // "Task:2" leads to that place
  FIELD(Ref<Label>, Desc);               // what is to say of a place
  FIELD(Ref<ScrollView>, Scroll);

  SETTING(bool, Skip, false);  // begins without the player

  METHOD(OnCharacterRowClick, Object& row);
  METHOD(OnButtonActionSettingClick, Object& task);
  METHOD(SwitchBoyAndGirl, Object& tab);
  METHOD(OnButtonBeginClick);

 private:
  virtual void Tell(int place, int spot);
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  void AskToBegin();
  void MakeRows();
  void ShowTab(int tab);
  void ChangeCurrentCharacterRow(size_t place);
  void DescribePlace();

  std::vector<Ref<ActionSettingCharaRow>> characterRows_;
  size_t selectedCharacter_ = 0;  // its place in the core's list
  int selectedTab_ = 0;
  int described_ = -1;  // the place
  int frames_ = 0;      // of playing without the player
  bool isAsking_ = false;
};

class Ka2SurvivalActionSettingView : public SurvivalActionSettingView {
  std::optional<int> FindMode(const Game::UpdateFrame& frame) const override;
  void TakeNews(const Game::UpdateFrame& frame) override;
  void Tell(int place, int spot) override;
};

}  // namespace Kas
