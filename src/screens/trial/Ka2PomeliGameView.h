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

/// Where the game with the lamp moth is, as its screen sees it. Only the modes that end with Ready take touches.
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
  FIELD(Ref<Object>, DefaultMark);  // it is worn
  FIELD(Ref<Object>, SelectBg);     // it is chosen

  GameKa2::Ka2PomeliEquipmentInfoList::Ka2PomeliEquipmentInfo Info;
  int IndexNo = 0;
};

/// Pomeli, the lamp moth, keeps the dark from nine lamps. The core plays the game; this shows what can be touched in
/// each of its scenes, and tells what was.
class Ka2PomeliGameView : public BaseGameView<PomeliMode> {
 public:
  FIELD(std::vector<Ref<Image>>, Curtain);  // beside the game's picture, where the screen has another shape
  FIELD(Ref<Object>, TitlePadFull);
  FIELD(Ref<Object>, SsPadFull);
  FIELD(Ref<Object>, SsButtons);  // stages, and what else can be done there
  FIELD(Ref<Object>, EqButtonEquipment);
  FIELD(Ref<Object>, EsEquipment);  // the list of what fits one place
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
  METHOD(OnSsButtonStage, int number);  // 1 to 6; 7 what to wear, 8 help, 9 save, 99 go
  METHOD(OnEqButtonEquipment, int number);
  METHOD(OnClickListButton, Object& row);
  METHOD(OnEsButtonEquipment);
  METHOD(OnLsButtonLevelLeft);
  METHOD(OnLsButtonLevelRight);
  METHOD(OnGameButtonJump);
  METHOD(OnGameButtonPause, int number);  // 2 goes on, 3 starts over, 4 leaves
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
  bool selectListLoaded_ = false;  // since the player last saw what is worn
  int selectedIndexNo_ = 0;
};

}  // namespace Kas
