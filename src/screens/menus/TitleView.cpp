#include "screens/menus/TitleView.h"

#include <algorithm>
#include <random>

#include "core/AppUtil.h"
#include "core/CamScaler.h"
#include "core/GameSetting.h"
#include "core/Requests.h"
#include "core/Util.h"
#include "engine/assets/Files.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Toggle.h"
#include "save/OptionManager.h"
#include "save/SaveDataManager.h"

namespace Kas {

REGISTER(TitleView);

static constexpr int newStory = 2;

void TitleView::Created() {
  BaseGameView::Created();
  animator_ = GetObject().Get<Animator>();
  constexpr float wide = 0.5625f;
  if (!CamScaler::CurrentScreenInfo || CamScaler::CurrentScreenInfo->AspectRatio <= wide) return;
  float scale = 2 * CamScaler::CurrentScreenInfo->AspectRatio / wide;
  for (auto& image : {CharaRightImage, CharaLeftImage})
    if (image) image->Get<Rect>()->Scale = {scale, scale};
}

/// Sets everything that belongs to the new mode, since the core may come from any other.
void TitleView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  constexpr int states[] = {0, 2, 2, 4, 4};  // the animator's states; all other modes have the same number there
  animator_->SetInteger("State", mode >= Opening && mode <= Menu ? states[mode] : mode);
  TitleMenu->SetActive(mode == Menu);
  if (mode == Opening || mode == Entering) SetRightCharacterAtRandom();
  if (mode == Opening) {
    lastButton_ = -1;  // the player has been in a story since the last choice
    isBackgroundTapped_ = isAnimationFinished_ = false;
    animator_->SetBool("TitleMenuOpen", false);
    animator_->SetTrigger("In");  // plays the opening again, even if the title still waits for a tap, as after a movie
  }
  Background->Interactable = mode != Menu;
  if (mode >= Opening && mode < Menu) EventSystem::OfferFocus(Background->GetObject());
  if (mode == Menu) {
    bool canContinue = AppUtil::IsHsScriptDataStatusTrue(frame.ScriptData.Status, Game::SCDATA_STATUS_CONTINUE);
    OpenMenu(*TitleMenu, *Continue, canContinue, lastButton_);
  }
}

/// Sends the request in every frame, even while another screen is shown. Each tap and each button is sent once.
void TitleView::BeforeProcess(const Game::UpdateFrame&) {
  gameViewState_.Active = mode_ >= Opening && mode_ <= Menu;
  Game::TitleViewRequest request{.BackgroundClicked = isBackgroundTapped_,
                                 .ClickedButton = clickedButton_,
                                 .FisnishTitleAnimation = isAnimationFinished_};
  bool isAutoLoading = GameSetting::DebugAutoLoadNo > 0;
  switch (mode_) {
    case Opening:
      if (OptionManager::HasInstance()) OptionManager::Instance->SendValue();
      break;
    case Entering:
      if (animator_->HasStateEnded()) isAnimationFinished_ = true;
      break;
    case Waiting:
      isAnimationFinished_ = false;
      if (isAutoLoading && !std::exchange(hasSkippedTap_, true))
        request = {.BackgroundClicked = true, .ClickedButton = clickedButton_};
      if (request.BackgroundClicked) animator_->SetInteger("State", 4);
      break;
    case Menu:
      isAnimationFinished_ = false;
      if (isAutoLoading && !std::exchange(hasSkippedMenu_, true)) request = {.ClickedButton = 1};
      if (request.ClickedButton == newStory) animator_->SetInteger("State", 7);
      break;
  }
  isBackgroundTapped_ = false;
  clickedButton_ = -1;
  WriteMessage(request);
}

/// Keys and pad count as taps. The button fills the screen, so the first press needn't show the focus first.
void TitleView::Process(int mode, const Game::UpdateFrame&) {
  if (mode == Menu) EnableContinue(*Continue);
  else if (!EventSystem::GetSelected()) EventSystem::Select(Background->GetObject());
}

void TitleView::OpenMenu(const Object& menu, Button& continueButton, bool canContinue, int lastButton) {
  if (SaveDataManager::HasInstance()) continueButton.Interactable = canContinue;
  EnableContinue(continueButton);
  auto buttons = menu.GetAllInChildren<Button>();
  std::erase_if(buttons, [](auto& button) { return !button->Interactable; });
  if (buttons.empty()) return;
  auto isLast = [lastButton](auto& button) { return lastButton >= 0 && Util::GetId(*button) == lastButton; };
  auto initial = std::find_if(buttons.begin(), buttons.end(), isLast);
  EventSystem::OfferFocus((initial == buttons.end() ? buttons.front() : *initial)->GetObject());
}

void TitleView::EnableContinue(Button& continueButton) {
  if (SaveDataManager::HasInstance() && SaveDataManager::Instance->HasSaves()) continueButton.Interactable = true;
}

void TitleView::SetRightCharacterAtRandom() {
  if (!CharacterRight || !Files::Find("pictures/" + Characters + ".sprites")) return;
  auto characters = SpriteSet::Load(Characters).Sprites;
  static std::minstd_rand random(std::random_device{}());
  std::uniform_int_distribution<size_t> draw(0, characters.size() - 1);
  ShowPicture(*CharacterRight, characters[draw(random)]);
}

void TitleView::CloseForce() {
  animator_->SetInteger("State", 255);
  TitleMenu->SetActive(false);
}

// ---- what the template calls

void TitleView::OnButtonClick(Object& button) {
  bool isAccepted = pause_.IsOver();
  pause_.Begin();  // also after a tap that came too early
  if (!isAccepted) return;
  if (auto toggle = button.Get<Toggle>()) toggle->Set(false);
  clickedButton_ = Util::GetId(button);
  lastButton_ = clickedButton_;
}

void TitleView::OnFinishedTitleInAnimation() { isAnimationFinished_ = true; }

}  // namespace Kas
