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

/// Each mode begins with its look, whatever the core did before.
void TitleView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  constexpr int looks[] = {0, 2, 2, 4, 4};  // elsewhere, the core's mode is the animator's as well
  animator_->SetInteger("State", mode >= Opening && mode <= Menu ? looks[mode] : mode);
  TitleMenu->SetActive(mode == Menu);
  if (mode == Opening || mode == Entering) SetRightCharacterAtRandom();
  if (mode == Opening) {
    lastButton_ = -1;  // a story lies between
    isBackgroundTapped_ = isAnimationFinished_ = false;
    animator_->SetBool("TitleMenuOpen", false);
    animator_->SetTrigger("In");  // anew, also when it still waits for a tap, as after a film
  }
  Background->Interactable = mode != Menu;
  if (mode >= Opening && mode < Menu) EventSystem::BeginAt(Background->GetObject());
  if (mode == Menu) {
    bool goesOn = AppUtil::IsHsScriptDataStatusTrue(frame.ScriptData.Status, Game::SCDATA_STATUS_CONTINUE);
    OpenMenu(*TitleMenu, *Continue, goesOn, lastButton_);
  }
}

/// Tells the core, which is told elsewhere as well. Each tap and each button goes out once.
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

/// Keys and pad tap as well. It fills the screen: nobody has to be shown first where a press will go.
void TitleView::Process(int mode, const Game::UpdateFrame&) {
  if (mode == Menu) OfferSaves(*Continue);
  else if (!EventSystem::GetSelected()) EventSystem::Select(Background->GetObject());
}

void TitleView::OpenMenu(const Object& menu, Button& continues, bool goesOn, int last) {
  if (SaveDataManager::HasInstance()) continues.Interactable = goesOn;
  OfferSaves(continues);
  auto buttons = menu.GetAllBelow<Button>();
  std::erase_if(buttons, [](auto& button) { return !button->Interactable; });
  if (buttons.empty()) return;
  auto isLast = [last](auto& button) { return last >= 0 && Util::GetId(*button) == last; };
  auto begin = std::find_if(buttons.begin(), buttons.end(), isLast);
  EventSystem::BeginAt((begin == buttons.end() ? buttons.front() : *begin)->GetObject());
}

void TitleView::OfferSaves(Button& continues) {
  if (SaveDataManager::HasInstance() && SaveDataManager::Instance->HasSaves()) continues.Interactable = true;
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
  bool counts = pause_.IsOver();
  pause_.Begin();  // also after a tap that came too early
  if (!counts) return;
  if (auto toggle = button.Get<Toggle>()) toggle->Set(false);
  clickedButton_ = Util::GetId(button);
  lastButton_ = clickedButton_;
}

void TitleView::OnFinishedTitleInAnimation() { isAnimationFinished_ = true; }

}  // namespace Kas
