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

// ---- what the core wants

/// Whatever way the core takes out of its help, the menu is there again.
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
      return Vanish();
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

/// At the very beginning, only making things can be chosen.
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
  if (first) EventSystem::BeginAt(first->GetObject());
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

/// Unless the core has brought the menu back meanwhile.
void SurvivalActionSelectView::Leave() {
  constexpr double pressed = 0.1;
  CallLater(*this, pressed, [this] {
    if (buttonPushed_) Close();
  });
}

void SurvivalActionSelectView::Choose(int id) {
  if (Press(id)) Leave();
}

void SurvivalActionSelectView::SendChoice(int id) {
  TellChoice(id);
  CoreFrame::PushKeyControl(CtrlMenuEnter);
}

void SurvivalActionSelectView::TellChoice(int id) { WriteMessage(Game::SurVivalActionSelectRequest{.Select = id}); }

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
  auto& firstTab = *Help->GetObject().GetBelow<Toggle>();
  firstTab.SetQuietly(true);
  HelpImage->SetSprite(firstTab.GetObject().Name);  // tabs and pictures share their names
  EventSystem::BeginAt(firstTab.GetObject());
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

/// The player has closed it.
void SurvivalActionSelectView::OnHelpClosed() {
  if (mode_ == Helping) CoreFrame::PushKeyControl(CtrlMenuBack);
}

void SurvivalActionSelectView::OnTabClick(std::string_view picture) {
  if (HelpImage->Equals(std::string(picture))) return;
  AppUtil::PlayPageNextSe();
  HelpImage->SetSprite(std::string(picture));
}

// ---- the second title

void Ka2SurvivalActionSelectView::UpdateView(const Game::UpdateFrame& frame) {
  constexpr int home = 100;
  isAtHome_ = frame.ScriptCtr.SurvivalMode == home;
  if (!isAtHome_ && !IsOpen()) Vanish();  // what goes is gone unseen
  SurvivalActionSelectView::UpdateView(frame);
}

std::optional<int> Ka2SurvivalActionSelectView::FindMode(const Game::UpdateFrame& frame) const {
  return int(frame.Ka2SurvivalActionSelect.Mode);
}

void Ka2SurvivalActionSelectView::TakeNews(const Game::UpdateFrame& frame) {
  auto& news = frame.Ka2SurvivalActionSelect;
  camp_.TutorialStatus = Game::Survival::TutorialStatus(news.TutorialStatus);
  camp_.IsHelpMode = news.IsHelpMode;
}

void Ka2SurvivalActionSelectView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  constexpr int leaving = 8, ended = 11, helping = 12, helped = 13;
  SurvivalGameUiView::EnterMode(mode, frame);
  bool isUnderHelp = camp_.IsHelpMode && IsOpen();  // and comes back when that closes
  if (mode == Main && !isUnderHelp) return OpenMenu();
  if (mode == helped) return AppUtil::PlayPagePrevSe();
  if (mode != helping) CloseHelp();
  if (mode == leaving || mode == ended) Vanish();
  if (mode != helping) return;
  OpenHelp();
  ShowBackButton();
}

void Ka2SurvivalActionSelectView::ExitMode(int mode, const Game::UpdateFrame&) {
  if (mode == Main && Press(std::exchange(selected_, 0)) && !camp_.IsHelpMode) Leave();
}

/// Also while the menu comes: it looks as if it could be touched, and can.
void Ka2SurvivalActionSelectView::Choose(int id) {
  if (!IsOpen()) return;
  selected_ = id;
  SendChoice(id);
}

void Ka2SurvivalActionSelectView::TellChoice(int id) {
  WriteMessage(GameKa2::Ka2UpdateSurvivalActionSelectRequest{.Select = id});
}

}  // namespace Kas
