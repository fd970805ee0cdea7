#pragma once

#include "engine/ui/ScrollView.h"
#include "input/CommandRequesters.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/ChoiceButton.h"
#include "ui/widgets/ImageWidgets.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// A row for a skill that a conductor has learned.
class SkillInfo : public Component {
 public:
  FIELD(Ref<Object>, Cursor);
  FIELD(Ref<Image>, Highlight);  // part of Cursor, in the chapter's colour
  FIELD(Ref<Object>, Equip);     // shown while the skill is equipped
  FIELD(Ref<Label>, SkillName);
  FIELD(Ref<Label>, SkillPoint);

  void Show(const GameKa2::Ka2AdvBriefing::Skill& skill);
};

/// The list of skills that the player has learned, to equip some of them for the Hearing.
class Ka2BriefingSkillSet : public Component {
 public:
  FIELD(Ref<Kas::CursorToTouch>, CursorToTouch);  // remembers the row that was tapped
  FIELD(Ref<PoolBehaviour>, Base);
  FIELD(Ref<Kas::ScrollView>, ScrollRect);
  FIELD(Ref<Label>, SkillName);     // of the selected skill
  FIELD(Ref<Object>, EquipButton);  // only one of the two is shown
  FIELD(Ref<Object>, RemoveButton);
  FIELD(Asset<SpriteSet>, BfMenu);

  using Skills = std::vector<GameKa2::Ka2AdvBriefing::Skill>;

  METHOD(OnEquipClick);
  void Init(const Skills& skills, int chapter);
  void Open(const Skills& skills);
  /// Shows the selected skill, and whether it is equipped. Returns its id.
  int UpdateSelect(const Skills& skills);

 private:
  void MakeRows(const Skills& skills);

  std::vector<Ref<SkillInfo>> skillInfos_;
};

/// The screen before the Hearing: a menu, and the skills to equip.
class Ka2BriefingView : public CoreModeView<&Game::UpdateFrame::Ka2AdvBriefing> {
 public:
  FIELD(Ref<Animator>, Main);  // the menu, which has the flag "Opend"
  FIELD(Ref<Ka2BriefingSkillSet>, SkillSet);

  SETTING(bool, LogEnabled, false);
  SETTING(int, AutoSelect, 0);  // above 0, this is chosen in the menu without a tap

  METHOD(OnClickButton, Object& button);
  void Created() override;

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  void OpenMenu(bool isOpen);

  TapPause pause_;  // ignores taps that were meant to advance the text
  int select_ = 0;  // chosen since the last request, or 0
};

}  // namespace Kas
