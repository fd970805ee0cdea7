#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "input/Joystick.h"
#include "input/TouchAreaHandler.h"
#include "protocol/game_ka2/Exploration.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// The steps of the lamp moth game, as this screen distinguishes them. GetScenes() lists what can be touched in each.
enum class PomeliMode {
  Unknown,
  Title,
  TitleSkip,
  TitleReady,
  Stageselect,
  StageselectReady,
  StageselectCloseReady,
  Equipment,
  EquipmentReady,
  Equipmentselect,
  EquipmentselectList,
  EquipmentselectReady,
  Levelselect,
  LevelselectReady,
  SceneModeGame,
  SceneModeGameReady,
  SceneModeGamePause,
  SceneModeGameEnd,
  SceneModeGameClose
};

/// Something that the moth can wear.
class Ka2PomeliEquipmentItemParam : public Component {
 public:
  FIELD(Ref<Label>, Text);
  FIELD(Ref<Object>, DefaultMark);  // shown if the moth wears it
  FIELD(Ref<Object>, SelectBg);     // shown if it is selected in the list

  GameKa2::Ka2PomeliEquipmentInfoList::Ka2PomeliEquipmentInfo Info;
  int IndexNo = 0;
};

/// The game of Pomeli, the lamp moth, who protects nine lamps from the dark. The core runs the game; this screen shows
/// the touch controls for each of its scenes, and sends the core what was touched.
class Ka2PomeliGameView : public BaseGameView<PomeliMode> {
 public:
  FIELD(std::vector<Ref<Image>>, Curtain);  // the areas around the game's picture, if the screen has another shape
  FIELD(Ref<Object>, TitlePadFull);
  FIELD(Ref<Object>, SsPadFull);
  FIELD(Ref<Object>, SsButtons);  // the buttons for the stages, equipment, help, saving and starting
  FIELD(Ref<Object>, EqButtonEquipment);
  FIELD(Ref<Object>, EsEquipment);  // the list of equipment that fits the chosen slot
  FIELD(Ref<PoolBehaviour>, BaseListItem);
  FIELD(Ref<ScrollView>, EsScrollView);
  FIELD(Ref<Label>, EsDescEquipment);
  FIELD(Ref<Object>, LsLevels);
  FIELD(Ref<Object>, GameJoystickArea);
  FIELD(Ref<Joystick>, GameJoystick);
  FIELD(Ref<Object>, GameButtons);
  FIELD(Ref<TouchAreaHandler>, GameMagicalCircle);
  FIELD(Ref<TouchAreaHandler>, GamePomeliTransform);
  FIELD(Ref<Object>, GameButtonPause);
  FIELD(Ref<Object>, EndPadFull);

  SETTING(bool, LogEnabled, false);

  METHOD(OnStart);
  METHOD(OnSsPadFull);
  METHOD(OnSsButtonStage, int number);  // 1 to 6: a stage; 7: equipment, 8: help, 9: save, 99: start
  METHOD(OnEqButtonEquipment, int number);
  METHOD(OnClickListButton, Object& row);
  METHOD(OnEsButtonEquipment);
  METHOD(OnLsButtonLevelLeft);
  METHOD(OnLsButtonLevelRight);
  METHOD(OnGameButtonJump);
  METHOD(OnGameButtonPause, int number);  // 2: continue, 3: start over, 4: leave
  METHOD(OnEndPadFull);

  void Created() override;
  void SetList(const GameKa2::Ka2PomeliEquipmentInfoList& list);

 private:
  PomeliMode GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(PomeliMode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(PomeliMode, const Game::UpdateFrame&) override { HideControls(); }
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(PomeliMode mode, const Game::UpdateFrame& frame) override;
  void HideControls();
  void ShowControls();
  void Select(int index);
  void ScrollToSelected();

  std::vector<Ref<Ka2PomeliEquipmentItemParam>> listItem_;
  bool selectListLoaded_ = false;  // the list has arrived since the player was last on the equipment page
  int selectedIndexNo_ = 0;
};

}  // namespace Kas
