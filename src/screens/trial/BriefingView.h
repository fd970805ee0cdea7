#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/ChoiceButton.h"
#include "ui/widgets/LanguageMarkers.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// A row for a skill that can be equipped for the Reading.
class SkillButton : public Component {
 public:
  FIELD(Ref<Object>, Cursor);
  FIELD(Ref<Image>, Background);
  FIELD(Ref<Object>, EquippedMark);
  FIELD(Ref<Label>, Name);
  FIELD(Ref<Image>, Picture);  // chosen by the skill's position in the list
  FIELD(Color, EquippedColor);
  FIELD(Color, DefaultColor);

  bool IsEquipped = false;

  void Init(int index, const Game::Skill& skill);
  void SetEquipped(bool isEquipped);
  METHOD(Select);
  METHOD(Deselect);
};

/// A line of news that scrolls from right to left.
class BriefingTelop : public Component {
 public:
  FIELD(Ref<Label>, Text);
  FIELD(float, Speed, 180);  // units a second

  METHOD(ResetTelop);
  void SetText(std::string text) { Text->Text = std::move(text); }
  void Enabled() override { ResetTelop(); }
  void Update() override;
};

/// The screen before the Reading: a menu, and the thimbles (skills) to equip.
class BriefingView : public BaseGameView<int> {
 public:
  FIELD(Ref<Object>, SkillSelect);
  FIELD(Ref<PoolBehaviour>, SkillNameBase);
  FIELD(Ref<Object>, EquipButton);  // only one of the two is shown
  FIELD(Ref<Object>, RemoveButton);
  FIELD(Ref<Animator>, ChoiceController);  // has the flag "Opend"
  FIELD(Ref<ScrollView>, SkillList);
  FIELD(Ref<Label>, SkillName);
  FIELD(Ref<Label>, SkillDesc);
  FIELD(Ref<Image>, SkillPicture);
  FIELD(std::vector<Ref<Image>>, Fingers);  // show the equipped thimbles
  FIELD(std::vector<Ref<Object>>, Shelf);   // shows the others

  SETTING(bool, LogEnabled, true);
  SETTING(bool, Skip, false);  // for developers: begins at once

  METHOD(OnButtonClick, Object& button);
  METHOD(OnSkillClick, Object& row);
  METHOD(OnEquipmentClick);

  void Created() override;

 private:
  enum State { Away = -1, Open1, Open2, Main, MenuToMain = 7, SkillMain = 10, Closed = 22 };  // the core's numbers

  int GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return areContentsShown_; }

  void SetInteractable(bool isInteractable);
  void OfferMenu();
  void OfferSkills(const Game::UpdateFrame& frame);
  void ListSkills(const std::vector<Game::Skill>& skills);
  void ShowSelected(const std::vector<Game::Skill>& skills);
  void ShowEquipped(const std::vector<Game::Skill>& skills);

  bool areContentsShown_ = false;
  std::vector<Ref<ChoiceButton>> items_;
  Ref<ChoiceButton> tappedItem_;  // until its animation has ended
  Ref<ChoiceButton> lastItem_;    // the focus starts here
  std::vector<Ref<SkillButton>> rows_;
  int selected_ = 0;
  Game::UpdateBriefingRequest request_;  // what the player did since the last frame
};

}  // namespace Kas
