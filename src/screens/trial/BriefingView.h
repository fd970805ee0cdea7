#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/ChoiceButton.h"
#include "ui/widgets/LanguageMarkers.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// A skill that can be worn in the Reading.
class SkillButton : public Component {
 public:
  FIELD(Ref<Object>, Cursor);
  FIELD(Ref<Image>, Background);
  FIELD(Ref<Object>, EquippedMark);
  FIELD(Ref<Label>, Name);
  FIELD(Ref<Image>, Picture);  // by its place in the list
  FIELD(Color, EquippedColor);
  FIELD(Color, DefaultColor);

  bool IsEquipped = false;

  void Init(int place, const Game::Skill& skill);
  void SetEquipped(bool isEquipped);
  METHOD(Select);
  METHOD(Deselect);
};

/// What has happened meanwhile, as a moving line.
class BriefingTelop : public Component {
 public:
  FIELD(Ref<Label>, Text);
  FIELD(float, Speed, 180);  // units a second

  METHOD(ResetTelop);
  void SetText(std::string text) { Text->Text = std::move(text); }
  void Enabled() override { ResetTelop(); }
  void Update() override;
};

/// Before the Reading: a menu, and the thimbles to wear.
class BriefingView : public BaseGameView<int> {
 public:
  FIELD(Ref<Object>, SkillSelect);
  FIELD(Ref<PoolBehaviour>, SkillNameBase);
  FIELD(Ref<Object>, EquipButton);  // one of the two is there
  FIELD(Ref<Object>, RemoveButton);
  FIELD(Ref<Animator>, ChoiceController);  // takes "Opend"
  FIELD(Ref<ScrollView>, SkillList);
  FIELD(Ref<Label>, SkillName);
  FIELD(Ref<Label>, SkillDesc);
  FIELD(Ref<Image>, SkillPicture);
  FIELD(std::vector<Ref<Image>>, Fingers);  // what is worn
  FIELD(std::vector<Ref<Object>>, Shelf);   // what isn't

  SETTING(bool, LogEnabled, true);
  SETTING(bool, Skip, false);  // for developers: begins at once

  METHOD(OnButtonClick, Object& button);
  METHOD(OnSkillClick, Object& row);
  METHOD(OnEquipmentClick);

  void Created() override;

 private:
  enum State { Away = -1, Open1, Open2, Main, MenuToMain = 7, SkillMain = 10, Closed = 22 };  // as the core counts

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
  void ShowWorn(const std::vector<Game::Skill>& skills);

  bool areContentsShown_ = false;
  std::vector<Ref<ChoiceButton>> items_;
  Ref<ChoiceButton> tappedItem_;  // until its animation has ended
  Ref<ChoiceButton> lastItem_;    // where keys and pad begin
  std::vector<Ref<SkillButton>> rows_;
  int selected_ = 0;
  Game::UpdateBriefingRequest request_;  // what the player did since the last frame
};

}  // namespace Kas
