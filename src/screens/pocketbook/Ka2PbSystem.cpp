#include "screens/pocketbook/Ka2PbSystem.h"

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "save/SaveDataManager.h"
#include "ui/widgets/AnimationExtension.h"

namespace Kas {

REGISTER(Ka2PbSystem);

using Request = GameKa2::Ka2SystemRequest;

static constexpr auto thisPage = GameKa2::Ka2PocketBook::Mode::EPocketBookMenuSystem;
static constexpr int noMenu = 0;

void Ka2PbSystem::Enabled() {
  Ka2PocketbookViewChild::Enabled();
  MenuInput->Alpha = 0;  // until it is opened
  TitleBackDialog->SetActive(false);
}
void Ka2PbSystem::Disabled() {
  isLoading_ = false;
  pendingButton_.clear();
}

Ka2PbSystem::Mode Ka2PbSystem::GetMode(const Game::UpdateFrame& frame) {
  return Mode(Ka2State::GetPageMode(frame, thisPage));
}
/// Disables the back button while the page asks whether to go back to the title: only the answers can be chosen then.
BackButtonHandler::Predicate Ka2PbSystem::GetCanClickBackButton() {
  return [this](const Game::UpdateFrame& frame) {
    return GetMode(frame) == Mode::EPbSystemStateMain && !TitleBackDialog->IsActive();
  };
}

/// After a load, the core starts again without closing this page.
void Ka2PbSystem::UpdateView(const Game::UpdateFrame& frame) {
  if (GetMode(frame) == Mode::EPbSystemStateInit) {
    if (std::exchange(isLoading_, false)) Run(Close());
    return;
  }
  UpdateGame(frame);
  ShowButtons();
  int menu = AppUtil::GetWord(frame.Ka2PocketBook.PbMenuState, int(thisPage));
  if (std::exchange(menu_, menu) == menu || mode_ != Mode::EPbSystemStateMain) return;
  MenuInput->Interactable = menu == noMenu;
  if (menu == noMenu) ReturnToMenu();
}

void Ka2PbSystem::ReturnToMenu() {
  areButtonsLocked_ = false;
  TitleBackDialog->SetActive(false);
  ShowButtons();
  for (auto& button : Buttons)
    if (menu_ == noMenu && button->GetObject().Name == pendingButton_) {
      pendingButton_.clear();
      return button->Press();
    }
}

/// The player can save only while the story saves automatically, too.
void Ka2PbSystem::ShowButtons() {
  Rows->Interactable = !areButtonsLocked_;
  SaveButton->Interactable = SaveDataManager::AutoSaveEnabled;
}

void Ka2PbSystem::EnterMode(Mode mode, const Game::UpdateFrame&) {
  switch (mode) {
    case Mode::EPbSystemStateFrameIn:
    case Mode::EPbSystemStateFrameInWait:
      MenuInput->Interactable = false;
      Open();
      break;
    case Mode::EPbSystemStateMain:
      isLoading_ = false;
      MenuInput->Interactable = true;
      Open();
      ReturnToMenu();
      break;
    case Mode::EPbSystemStateOptionWait:
      MenuInput->Interactable = false;  // but visible: the options in front disappear one frame before the core is back
      break;
    case Mode::EPbSystemStateFrameOut:
      Run(Close());
      break;
    default:
      break;
  }
}

/// Plays the opening animation once, in whichever mode the page is first shown.
void Ka2PbSystem::Open() {
  if (MenuInput->Alpha == 0) Menu->Replay(1);
}

Task Ka2PbSystem::Close() {
  co_await Until([this] { return !Menu->IsPlaying(); });
  auto closing = AnimationEx::Replay(*Menu, -1);
  co_await AsWait(closing);
  GetObject().SetActive(false);
}

// ---- the buttons

void Ka2PbSystem::LockButtons() {
  areButtonsLocked_ = true;
  ShowButtons();  // now, so that a second tap doesn't count
}

void Ka2PbSystem::OnSaveButtonClick() {
  LockButtons();
  WriteMessage(Request{.SaveButtonClicked = true});
}

void Ka2PbSystem::OnLoadButtonClick() {
  WriteMessage(Request{.LoadButtonClicked = true});
  isLoading_ = true;
}

void Ka2PbSystem::OnOptionButtonClick() { WriteMessage(Request{.OptionButtonClicked = true}); }

void Ka2PbSystem::OnTitleButtonClick() {
  LockButtons();
  TitleBackDialog->SetActive(true);
  WriteMessage(Request{.TitlebackButtonClicked = true});
}

void Ka2PbSystem::OnTitleBackYesButton() {
  WriteMessage(Request{.TitlebackButtonClicked = true});
  TitleBackDialog->SetActive(false);
  Run(Close());
}

void Ka2PbSystem::OnTitleBackNoButton() {
  OnBackClick();
  TitleBackDialog->SetActive(false);
}

void Ka2PbSystem::OnBackClick() { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuBack); }

}  // namespace Kas
