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
  next_.clear();
}

Ka2PbSystem::Mode Ka2PbSystem::GetMode(const Game::UpdateFrame& frame) {
  return Mode(Ka2State::GetPageMode(frame, thisPage));
}
/// Not while it asks: only its answers can be chosen then.
BackButtonHandler::Predicate Ka2PbSystem::GetCanClickBackButton() {
  return [this](const Game::UpdateFrame& frame) {
    return GetMode(frame) == Mode::EPbSystemStateMain && !TitleBackDialog->IsActive();
  };
}

/// After a load the core begins anew, without a word to this page.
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
  isChosen_ = false;
  TitleBackDialog->SetActive(false);
  ShowButtons();
  for (auto& button : Buttons)
    if (menu_ == noMenu && button->GetObject().Name == next_) {
      next_.clear();
      return button->Press();
    }
}

/// The player saves only while the story saves by itself, too.
void Ka2PbSystem::ShowButtons() {
  Rows->Interactable = !isChosen_;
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
      MenuInput->Interactable = false;  // but seen: the options lie above it, and go a frame before the core is back
      break;
    case Mode::EPbSystemStateFrameOut:
      Run(Close());
      break;
    default:
      break;
  }
}

/// Once, in whichever mode it is first seen.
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

void Ka2PbSystem::Choose() {
  isChosen_ = true;
  ShowButtons();  // now, so that nothing counts twice
}

void Ka2PbSystem::OnSaveButtonClick() {
  Choose();
  WriteMessage(Request{.SaveButtonClicked = true});
}

void Ka2PbSystem::OnLoadButtonClick() {
  WriteMessage(Request{.LoadButtonClicked = true});
  isLoading_ = true;
}

void Ka2PbSystem::OnOptionButtonClick() { WriteMessage(Request{.OptionButtonClicked = true}); }

void Ka2PbSystem::OnTitleButtonClick() {
  Choose();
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
