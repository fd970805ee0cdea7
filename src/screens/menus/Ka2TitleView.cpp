#include "screens/menus/Ka2TitleView.h"

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "core/Requests.h"
#include "core/Util.h"
#include "engine/ui/EventSystem.h"
#include "save/OptionManager.h"
#include "screens/menus/TitleView.h"

namespace Kas {

REGISTER(Ka2TitleView);

void Ka2TitleView::Created() {
  BaseGameView::Created();
  StartButton->SetActive(false);
  SelectButtons->SetActive(false);
}

void Ka2TitleView::BeforeProcess(const Game::UpdateFrame& frame) {
  gameViewState_.Active = frame.Ka2HsSequence.Mode == GameKa2::Ka2HsSequence::Mode::ESequence_Type_Title;
}

void Ka2TitleView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  if (mode == Mode::ETitleStateFrameInInit) {
    lastButton_ = -1;  // the player has been in a story since the last choice
    if (OptionManager::HasInstance()) OptionManager::Instance->Init();
  }
  if (mode == Mode::ETitleStateWait) {
    StartButton->SetActive(true);
    EventSystem::OfferFocus(StartButton);
  }
  if (mode == Mode::ETitleStateSelect) {
    SelectButtons->SetActive(true);
    auto& saved = frame.Ka2Savedata.ScrData;
    bool canContinue =
        !saved.empty() && AppUtil::IsHsScriptDataStatusTrue(saved[0].Status, Game::SCDATA_STATUS_CONTINUE);
    TitleView::OpenMenu(*SelectButtons, *Continue, canContinue, lastButton_);
  }
}

void Ka2TitleView::ExitMode(Mode mode, const Game::UpdateFrame&) {
  if (mode == Mode::ETitleStateWait) StartButton->SetActive(false);
  if (mode != Mode::ETitleStateSelect) return;
  SelectButtons->SetActive(false);
  select_ = 0;  // ignores a second tap, which came too late
}

void Ka2TitleView::Process(Mode mode, const Game::UpdateFrame&) {
  constexpr int load = 2;
  int automatic = AutoSelect > 0 ? AutoSelect : GameSetting::DebugAutoLoadNo > 0 ? load : 0;
  if (mode == Mode::ETitleStateWait && automatic > 0) OnStartButtonClick();
  // The button fills the screen, so the first key press needn't show the focus first.
  if (mode == Mode::ETitleStateWait && !EventSystem::GetSelected()) EventSystem::Select(StartButton);
  if (mode != Mode::ETitleStateSelect) return;
  TitleView::EnableContinue(*Continue);
  WriteMessage(GameKa2::Ka2UpdateTitleRequest{.Select = automatic > 0 ? automatic : select_});
  select_ = 0;
}

void Ka2TitleView::OnStartButtonClick() { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter); }

void Ka2TitleView::OnSelectButtonClick(Object& button) {
  select_ = Util::GetId(button);
  lastButton_ = select_;
}

}  // namespace Kas
