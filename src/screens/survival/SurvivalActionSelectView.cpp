#include "screens/survival/SurvivalActionSelectView.h"

#include "core/AppUtil.h"
#include "core/Requests.h"
#include "core/Sounds.h"
#include "core/Util.h"
#include "engine/assets/Files.h"
#include "engine/async/Tween.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Toggle.h"

namespace Kas {

REGISTER(SurvivalActionSelectView);
REGISTER(Ka2SurvivalActionSelectView);

using enum Game::KaCtrl;

enum { Chosen = 6, Leaving = 8, InHandbook = 11, ComingBack, Helping = 15, Helped };

// ---- the core's requests

/// The menu comes back however the core leaves its help.
void SurvivalActionSelectView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  SurvivalGameUiView::EnterMode(mode, frame);
  if (mode != Helping) CloseHelp();
  switch (mode) {
    case Opening:
      return OpenMenu();
    case Main:
      buttonPushed_ = false;
      if (camp_.IsHelpMode && !IsOpen()) OpenMenu();
      return;
    case ComingBack:
      if (buttonPushed_) OpenMenu();
      return;
    case Chosen:
    case Leaving:
      buttonPushed_ = false;
      return CloseAtOnce();
    case Helping:
      OpenHelp();
      gameViewState_.AppBrowserState.ShowBackButton = [this] { CloseHelp(); };
      return;
    case Helped:
      return AppUtil::PlayPagePrevSe();
    default:
      return;
  }
}

void SurvivalActionSelectView::ExitMode(int mode, const Game::UpdateFrame& frame) {
  auto hasStatus = [&](int bit) { return AppUtil::IsHsScriptDataStatusTrue(frame.ScriptData.Status, bit); };
  if (mode == InHandbook && !camp_.IsHelpMode && !hasStatus(9) && !hasStatus(7)) OpenMenu();
}

void SurvivalActionSelectView::Process(int mode, const Game::UpdateFrame&) {
  if (mode == Main && ShortcutNum > 0) SendChoice(ShortcutNum);
}

// ---- the menu

/// Whether an entry of the menu can be chosen. At the very beginning, only making things can.
bool SurvivalActionSelectView::CanChoose(int id) const {
  constexpr int making = 2;
  return id == making || camp_.TutorialStatus != Game::Survival::TutorialStatus::ItemCreateOnly;
}

void SurvivalActionSelectView::OpenMenu() {
  Open();
  ShowMenu();
}

void SurvivalActionSelectView::ShowMenu() {
  HideBackButton();
  buttonPushed_ = isHelpOpen_ = false;
  Help->GetObject().SetActive(false);
  TopMenu->SetActive(true);
  Desc->SetActive(camp_.TutorialStatus == Game::Survival::TutorialStatus::ItemCreateOnly);
  Ref<Button> first;
  for (auto& button : MenuButtons) {
    int id = Util::GetId(*button);
    bool canChoose = CanChoose(id);
    SetRestingLook(*button, canChoose ? "Normal" : "Disabled");
    if (canChoose && (!first || id == lastChoice_)) first = button;
  }
  if (first) EventSystem::OfferFocus(first->GetObject());
}

bool SurvivalActionSelectView::Press(int id) {
  if (id == 0 || buttonPushed_) return false;
  if (!CanChoose(id)) {
    AppUtil::PlayNgSe();
    return false;
  }
  buttonPushed_ = true;
  lastChoice_ = id;
  AppUtil::PlayDialogOkSe();
  return true;
}

/// Closes the menu a moment after the press, unless the core has opened it again meanwhile.
void SurvivalActionSelectView::Leave() {
  constexpr double pressSeconds = 0.1;
  CallLater(*this, pressSeconds, [this] {
    if (buttonPushed_) Close();
  });
}

void SurvivalActionSelectView::Choose(int id) {
  if (Press(id)) Leave();
}

void SurvivalActionSelectView::SendChoice(int id) {
  SendRequest(id);
  CoreFrame::PushKeyControl(CtrlMenuEnter);
}

void SurvivalActionSelectView::SendRequest(int id) { WriteMessage(Game::SurVivalActionSelectRequest{.Select = id}); }

void SurvivalActionSelectView::OnButtonOk(Object& button) {
  if (mode_ == Main) Choose(Util::GetId(button));
}

// ---- help

void SurvivalActionSelectView::OpenHelp() {
  if (!IsReady()) Open();
  isHelpOpen_ = true;
  TopMenu->SetActive(false);
  Desc->SetActive(false);
  Help->GetObject().SetActive(true);
  Help->Play("Open");
  if (Files::Find("pictures/" + HelpPictures + ".sprites")) HelpImage->Atlas = Asset<SpriteSet>::Get(HelpPictures);
  auto& firstTab = *Help->GetObject().GetInChildren<Toggle>();
  firstTab.SetQuietly(true);
  HelpImage->SetSprite(firstTab.GetObject().Name);  // each tab has the same name as its picture
  EventSystem::OfferFocus(firstTab.GetObject());
}

void SurvivalActionSelectView::CloseHelp() {
  if (!std::exchange(isHelpOpen_, false)) return;
  HideBackButton();
  Help->Play("Close", [this] {
    if (isHelpOpen_ || !Help->GetObject().IsActive()) return;
    ShowMenu();
    OnHelpClosed();
  });
}

/// Notifies the core if it was the player who closed the help.
void SurvivalActionSelectView::OnHelpClosed() {
  if (mode_ == Helping) CoreFrame::PushKeyControl(CtrlMenuBack);
}

void SurvivalActionSelectView::OnTabClick(std::string_view picture) {
  if (HelpImage->Equals(std::string(picture))) return;
  AppUtil::PlayPageNextSe();
  HelpImage->SetSprite(std::string(picture));
}

// ---- title 2

void Ka2SurvivalActionSelectView::UpdateView(const Game::UpdateFrame& frame) {
  constexpr int home = 100;
  isAtHome_ = frame.ScriptCtr.SurvivalMode == home;
  if (!isAtHome_ && !IsOpen()) CloseAtOnce();  // without an animation, which nobody would see
  SurvivalActionSelectView::UpdateView(frame);
}

std::optional<int> Ka2SurvivalActionSelectView::FindMode(const Game::UpdateFrame& frame) const {
  return int(frame.Ka2SurvivalActionSelect.Mode);
}

void Ka2SurvivalActionSelectView::ReadUpdate(const Game::UpdateFrame& frame) {
  auto& update = frame.Ka2SurvivalActionSelect;
  camp_.TutorialStatus = Game::Survival::TutorialStatus(update.TutorialStatus);
  camp_.IsHelpMode = update.IsHelpMode;
}

void Ka2SurvivalActionSelectView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  constexpr int leaving = 8, ended = 11, helping = 12, helped = 13;
  SurvivalGameUiView::EnterMode(mode, frame);
  bool isUnderHelp = camp_.IsHelpMode && IsOpen();  // the menu appears again when the help closes
  if (mode == Main && !isUnderHelp) return OpenMenu();
  if (mode == helped) return AppUtil::PlayPagePrevSe();
  if (mode != helping) CloseHelp();
  if (mode == leaving || mode == ended) CloseAtOnce();
  if (mode != helping) return;
  OpenHelp();
  ShowBackButton();
}

void Ka2SurvivalActionSelectView::ExitMode(int mode, const Game::UpdateFrame&) {
  if (mode == Main && Press(std::exchange(selected_, 0)) && !camp_.IsHelpMode) Leave();
}

/// Accepts taps even while the menu is still opening, since it already looks ready.
void Ka2SurvivalActionSelectView::Choose(int id) {
  if (!IsOpen()) return;
  selected_ = id;
  SendChoice(id);
}

void Ka2SurvivalActionSelectView::SendRequest(int id) {
  WriteMessage(GameKa2::Ka2UpdateSurvivalActionSelectRequest{.Select = id});
}

}  // namespace Kas
