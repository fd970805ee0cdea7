#include "screens/trial/Ka2PomeliGameView.h"

#include <algorithm>

#include "core/AppUtil.h"
#include "core/Requests.h"
#include "engine/ui/Layout.h"
#include "protocol/Handlers.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(Ka2PomeliEquipmentItemParam);
REGISTER(Ka2PomeliGameView);

using enum Game::KaCtrl;
using Request = GameKa2::Ka2PomeliGameRequest;

// ---- the scenes, and what can be touched in each

namespace {
struct PomeliScene {
  PomeliMode Mode;
  bool HasBackButton;
  std::vector<Ref<Object> Ka2PomeliGameView::*> Controls;
};
}  // namespace

static const std::vector<PomeliScene>& GetScenes() {
  using View = Ka2PomeliGameView;
  using enum PomeliMode;
  static const std::vector<PomeliScene> scenes{
      {TitleSkip, false, {&View::TitlePadFull}},
      {TitleReady, true, {&View::TitlePadFull}},
      {StageselectReady, true, {&View::SsPadFull, &View::SsButtons}},
      {StageselectCloseReady, false, {&View::SsPadFull}},
      {EquipmentReady, true, {&View::EqButtonEquipment}},
      {EquipmentselectReady, true, {&View::EsEquipment}},
      {LevelselectReady, true, {&View::LsLevels}},
      {SceneModeGameReady, false, {&View::GameJoystickArea, &View::GameButtons}},
      {SceneModeGamePause, false, {&View::GameButtonPause}},
      {SceneModeGameEnd, false, {&View::EndPadFull}},
      {SceneModeGameClose, false, {&View::GameJoystickArea}},
  };
  return scenes;
}

PomeliMode Ka2PomeliGameView::GetMode(const Game::UpdateFrame& frame) {
  using SceneMode = enum GameKa2::Ka2PomeliGame::SceneMode;
  using GameMode = enum GameKa2::Ka2PomeliGame::GameMode;
  using enum PomeliMode;
  auto& game = frame.Ka2PomeliGame;
  bool isOver = game.GameMode == GameMode::ModeDead ||
                (game.GameMode >= GameMode::ModeClearinit && game.GameMode <= GameMode::ModeFinish);
  switch (game.SceneMode) {
    case SceneMode::SceneModeStageselect:
      return game.CloseReady ? StageselectCloseReady : game.BackReady ? StageselectReady : Stageselect;
    case SceneMode::SceneModeLevelselect:
      return game.BackReady ? LevelselectReady : Levelselect;
    case SceneMode::SceneModeGame:
      if (game.BackReady) return SceneModeGameEnd;
      if (game.GamePause) return SceneModeGamePause;
      if (isOver) return SceneModeGameClose;
      return game.GameMoveReady ? SceneModeGameReady : SceneModeGame;
    case SceneMode::SceneModeEquip:
      if (game.EquipmentListReady) return EquipmentselectList;
      if (game.EquipmentSelect) return EquipmentselectReady;
      return game.BackReady ? EquipmentReady : Unknown;
    case SceneMode::SceneModeTitle:
      return game.TouchReady ? TitleSkip : game.BackReady ? TitleReady : Title;
    default:
      return Unknown;
  }
}

void Ka2PomeliGameView::Created() {
  BaseGameView::Created();
  HideControls();
}

void Ka2PomeliGameView::HideControls() {
  for (auto& scene : GetScenes())
    for (auto control : scene.Controls) (this->*control)->SetActive(false);
  HideMenuButton();
  HideBackButton();
}

void Ka2PomeliGameView::EnterMode(PomeliMode mode, const Game::UpdateFrame&) {
  HangMenuButton();
  gameViewState_.AppBrowserState.StartOpensMenu = true;  // the usual button is for the magic circle here
  if (mode == PomeliMode::EquipmentReady) selectListLoaded_ = false;
  if (mode == PomeliMode::SceneModeGameReady) ShowMenuButton();
  ShowControls();
}

/// Shows the controls of the current scene. The list of equipment may arrive before its scene or after.
void Ka2PomeliGameView::ShowControls() {
  bool isList = mode_ == PomeliMode::EquipmentselectReady;
  if (isList && !selectListLoaded_) return;
  for (auto& scene : GetScenes()) {
    if (scene.Mode != mode_) continue;
    if (scene.HasBackButton) ShowBackButton();
    for (auto control : scene.Controls) (this->*control)->SetActive(true);
  }
  if (isList) ScrollToSelected();
}

void Ka2PomeliGameView::BeforeProcess(const Game::UpdateFrame& frame) {
  gameViewState_.Active = frame.Ka2Progress.Mode == GameKa2::Ka2Progress::Mode::EprogressSceneLapetteMode;
  constexpr Color black{0, 0, 0, 1};
  for (auto& curtain : Curtain) curtain->Color = AppUtil::IsCloseInValue16vs9() ? black : White;
}

void Ka2PomeliGameView::Process(PomeliMode, const Game::UpdateFrame&) {
  Game::InputPadData pad;
  if (GameJoystick->IsDragged())
    pad = {.LeftPadAxisX = GameJoystick->GetHorizontal(), .LeftPadAxisY = -GameJoystick->GetVertical()};
  WriteMessage(pad);
  if (GameMagicalCircle->IsPushing()) CoreFrame::PushKeyControl(CtrlPomeliMagicalCircle);
  if (GamePomeliTransform->IsPushing()) CoreFrame::PushKeyControl(CtrlPomeliTransform);
}

// ---- what the moth can wear

static const bool onList = Handlers::On<GameKa2::Ka2PomeliEquipmentInfoList>([](auto& list) {
  if (auto view = GameViews::Find<Ka2PomeliGameView>()) view->SetList(list);
});

void Ka2PomeliGameView::SetList(const GameKa2::Ka2PomeliEquipmentInfoList& list) {
  listItem_.clear();
  BaseListItem->DestroyAll();
  int selected = -1;
  for (auto& info : list.EquipmentList) {
    auto& row = *BaseListItem->Create().Get<Ka2PomeliEquipmentItemParam>();
    row.Info = info;
    row.Text->Text = info.Name;
    row.IndexNo = int(listItem_.size());
    row.DefaultMark->SetActive(info.Selected);
    if (info.Selected) selected = row.IndexNo;
    listItem_.push_back(row);
  }
  Select(selected);
  selectListLoaded_ = true;
  ShowControls();
}

/// Selects a row. If there is no such row, none is marked, and the last selection stays valid.
void Ka2PomeliGameView::Select(int index) {
  for (auto& row : listItem_) {
    row->SelectBg->SetActive(row->IndexNo == index);
    if (row->IndexNo != index) continue;
    selectedIndexNo_ = index;
    EsDescEquipment->Text = row->Info.Desc;
  }
}

/// Scrolls the selected row to the middle, as far as the ends of the list allow.
void Ka2PomeliGameView::ScrollToSelected() {
  EsScrollView->Content->GetObject().Get<Layout>()->Apply();
  float viewHeight = EsScrollView->GetRect().GetFullSize().Y, contentHeight = EsScrollView->Content->GetFullSize().Y;
  if (viewHeight >= contentHeight) return;
  float middle = (float(selectedIndexNo_) + 0.5f) / float(listItem_.size());
  EsScrollView->SetFraction(
      {0, std::clamp(1 - (middle - 0.5f * viewHeight / contentHeight) / (1 - viewHeight / contentHeight), 0.f, 1.f)});
}

void Ka2PomeliGameView::OnClickListButton(Object& row) {
  Select(row.Get<Ka2PomeliEquipmentItemParam>()->IndexNo);
  WriteMessage(Request{.EquipmentSelect = selectedIndexNo_ + 1});
}
void Ka2PomeliGameView::OnEsButtonEquipment() {
  WriteMessage(Request{.EquipmentSelect = selectedIndexNo_ + 1, .EquipmentDecision = true});
}

// ---- everything else

void Ka2PomeliGameView::OnStart() { CoreFrame::PushKeyControl(CtrlPomeliStart); }
void Ka2PomeliGameView::OnSsPadFull() { WriteMessage(Request{.StageselectTouch = true}); }
void Ka2PomeliGameView::OnSsButtonStage(int number) { WriteMessage(Request{.StageselectNo = number}); }
void Ka2PomeliGameView::OnEqButtonEquipment(int number) { WriteMessage(Request{.EquipmentNo = number}); }
void Ka2PomeliGameView::OnLsButtonLevelLeft() { WriteMessage(Request{.LevelselectLeft = true}); }
void Ka2PomeliGameView::OnLsButtonLevelRight() { WriteMessage(Request{.LevelselectRight = true}); }
void Ka2PomeliGameView::OnGameButtonJump() { CoreFrame::PushKeyControl(CtrlPomeliJump); }
void Ka2PomeliGameView::OnGameButtonPause(int number) { WriteMessage(Request{.GamePause = number}); }
void Ka2PomeliGameView::OnEndPadFull() { WriteMessage(Request{.EndTouch = true}); }

}  // namespace Kas
