#pragma once

#include "engine/ui/ScrollView.h"
#include "input/CommandRequesters.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/ChoiceButton.h"
#include "ui/widgets/ImageWidgets.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// Something that a conductor has learned, as a row.
class SkillInfo : public Component {
 public:
  FIELD(Ref<Object>, Cursor);
  FIELD(Ref<Image>, Highlight);  // in it, of the chapter's colour
  FIELD(Ref<Object>, Equip);     // shown while it is in use
  FIELD(Ref<Label>, SkillName);
  FIELD(Ref<Label>, SkillPoint);

  void Show(const GameKa2::Ka2AdvBriefing::Skill& skill);
};

/// What the player has learned, and uses in the Hearing.
class Ka2BriefingSkillSet : public Component {
 public:
  FIELD(Ref<Kas::CursorToTouch>, CursorToTouch);  // remembers the row that was tapped
  FIELD(Ref<PoolBehaviour>, Base);
  FIELD(Ref<Kas::ScrollView>, ScrollRect);
  FIELD(Ref<Label>, SkillName);     // of the chosen one
  FIELD(Ref<Object>, EquipButton);  // one of the two is there
  FIELD(Ref<Object>, RemoveButton);
  FIELD(Asset<SpriteSet>, BfMenu);

  using Skills = std::vector<GameKa2::Ka2AdvBriefing::Skill>;

  METHOD(OnEquipClick);
  void Init(const Skills& skills, int chapter);
  void Open(const Skills& skills);
  /// Follows the core; gives the id of the chosen row.
  int UpdateSelect(const Skills& skills);

 private:
  void MakeRows(const Skills& skills);

  std::vector<Ref<SkillInfo>> skillInfos_;
};

/// Before the Hearing: a menu, and what to take along.
class Ka2BriefingView : public CoreModeView<&Game::UpdateFrame::Ka2AdvBriefing> {
 public:
  FIELD(Ref<Animator>, Main);  // the menu, which takes "Opend"
  FIELD(Ref<Ka2BriefingSkillSet>, SkillSet);

  SETTING(bool, LogEnabled, false);
  SETTING(int, AutoSelect, 0);  // above 0, the menu's answer

  METHOD(OnClickButton, Object& button);
  void Created() override;

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  void OpenMenu(bool isOpen);

  TapPause pause_;  // nobody chooses by reading on
  int select_ = 0;  // since the last request
};

}  // namespace Kas
