#include "screens/survival/SurvivalActionSelectView.h"

#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "core/Requests.h"
#include "core/Sounds.h"
#include "core/Util.h"
#include "engine/async/Tween.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(SurvivalActionSelectView);

/// The second title's screen is the same one; its settings are found by its own name as well.
class Ka2SurvivalActionSelectView : public SurvivalActionSelectView {};
REGISTER(Ka2SurvivalActionSelectView);

using enum Game::KaCtrl;

// ---- what the core wants

/// The second title's core goes elsewhere without telling this page.
void SurvivalActionSelectView::UpdateView(const Game::UpdateFrame& frame) {
  constexpr int home = 100;
  isAtHome_ = GameSetting::IsKa1 || frame.ScriptCtr.SurvivalMode == home;
  SurvivalGameUiView::UpdateView(frame);
}

void SurvivalActionSelectView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  SurvivalGameUiView::EnterMode(mode, frame);
  GameSetting::IsKa1 ? EnterKa1(mode) : EnterKa2(mode);
}

void SurvivalActionSelectView::EnterKa1(int mode) {
  constexpr int chosen = 6, leaving = 8, helping = 15, helped = 16;
  if (mode == Opening) OpenMenu();
  if (mode == chosen || mode == leaving) Vanish();
  if (mode == helping) {
    OpenHelp();
    gameViewState_.AppBrowserState.ShowBackButton = [this] {
      HideBackButton();
      CloseHelp([] { CoreFrame::PushKeyControl(CtrlMenuBack); });
    };
  }
  if (mode != helped) return;
  HideBackButton();
  AppUtil::PlayPagePrevSe();
}

void SurvivalActionSelectView::EnterKa2(int mode) {
  constexpr int leaving = 8, ended = 11, helping = 12, helped = 13, closingHelp = 14;
  if (mode == Main && !camp_.IsHelpMode) OpenMenu();
  if (mode == leaving || mode == ended) Vanish();
  if (mode == helping) {
    OpenHelp();
    ShowBackButton();
  }
  if (mode == helped) AppUtil::PlayPagePrevSe();
  if (mode == closingHelp) CloseHelp();
}

void SurvivalActionSelectView::ExitMode(int mode, const Game::UpdateFrame& frame) {
  constexpr int inHandbook = 11;
  if (!GameSetting::IsKa1) {
    if (mode == Main) Press(std::exchange(selected_, 0));
    return;
  }
  auto hasStatus = [&](int bit) { return AppUtil::IsHsScriptDataStatusTrue(frame.ScriptData.Status, bit); };
  if (mode == inHandbook && !camp_.IsHelpMode && !hasStatus(9) && !hasStatus(7)) OpenMenu();
}

void SurvivalActionSelectView::Process(int mode, const Game::UpdateFrame&) {
  if (mode == Main && ShortcutNum > 0) SendChoice(ShortcutNum);
}

// ---- the menu

/// At the very beginning, only making things can be chosen.
bool SurvivalActionSelectView::CanChoose(int id) const {
  constexpr int making = 2;
  return id == making || camp_.TutorialStatus != Game::Survival::TutorialStatus::ItemCreateOnly;
}

void SurvivalActionSelectView::OpenMenu() {
  Open();
  HideBackButton();
  buttonPushed_ = false;
  selected_ = 0;
  Help->GetObject().SetActive(false);
  TopMenu->SetActive(true);
  Desc->SetActive(camp_.TutorialStatus == Game::Survival::TutorialStatus::ItemCreateOnly);
  Ref<Button> first;
  for (auto& button : MenuButtons) {
    bool canChoose = CanChoose(Util::GetId(*button));
    SetRestingLook(*button, canChoose ? "Normal" : "Disabled");
    if (canChoose && !first) first = button;
  }
  if (first) EventSystem::BeginAt(first->GetObject());
}

void SurvivalActionSelectView::Press(int id, std::function<void()> onClosed) {
  constexpr double pressed = 0.1;
  if (id == 0 || buttonPushed_) return;
  if (!CanChoose(id)) return AppUtil::PlayNgSe();
  buttonPushed_ = true;
  AppUtil::PlayDialogOkSe();
  if (!camp_.IsHelpMode) CallLater(*this, pressed, [this, onClosed] { Close(onClosed); });
}

void SurvivalActionSelectView::SendChoice(int id) {
  if (GameSetting::IsKa1) WriteMessage(Game::SurVivalActionSelectRequest{.Select = id});
  else WriteMessage(GameKa2::Ka2UpdateSurvivalActionSelectRequest{.Select = id});
  CoreFrame::PushKeyControl(CtrlMenuEnter);
}

void SurvivalActionSelectView::OnButtonOk(Object& button) {
  if (mode_ != Main) return;
  int id = Util::GetId(button);
  if (GameSetting::IsKa1) return Press(id, [this, id] { SendChoice(id); });
  if (!IsReady()) return;
  selected_ = id;
  SendChoice(id);
}

// ---- help

void SurvivalActionSelectView::OpenHelp() {
  Open();
  TopMenu->SetActive(false);
  Desc->SetActive(false);
  Help->GetObject().SetActive(true);
  Help->Play("Open");
}

void SurvivalActionSelectView::CloseHelp(std::function<void()> onClosed) {
  HideBackButton();
  Help->Play("Close", [this, onClosed] {
    Help->GetObject().SetActive(false);
    if (onClosed) onClosed();
  });
}

void SurvivalActionSelectView::OnTabClick(std::string_view picture) {
  if (HelpImage->Equals(std::string(picture))) return;
  AppUtil::PlayPageNextSe();
  HelpImage->SetSprite(std::string(picture));
}

}  // namespace Kas
