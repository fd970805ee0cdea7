#include "screens/ka1/TitleView.h"

#include <random>

#include "core/CamScaler.h"
#include "core/GameSetting.h"
#include "core/Marker.h"
#include "core/Requests.h"
#include "core/Util.h"
#include "engine/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Toggle.h"
#include "protocol/game/UpdateFrame.h"
#include "save/OptionManager.h"

namespace Kas {

REGISTER(TitleView);

static constexpr double lockSeconds = 0.5;
static constexpr int newStory = 2;

void TitleView::Created() {
  animator_ = GetObject().Get<Animator>();
  constexpr float wide = 0.5625f;
  if (!CamScaler::CurrentScreenInfo || CamScaler::CurrentScreenInfo->AspectRatio <= wide) return;
  float scale = 2 * CamScaler::CurrentScreenInfo->AspectRatio / wide;
  for (auto& image : {CharaRightImage, CharaLeftImage})
    if (image) image->Get<Rect>()->Scale = {scale, scale};
}

void TitleView::UpdateView(const Game::UpdateFrame& frame) {
  int mode = frame.Title.ModeId;
  state_.Active = mode >= Opening && mode <= Menu;
  ExtensionMethod::SetActiveEx(Contents, state_.Active);
  if (mode == Menu && Time::Game > pressedAt_ + lockSeconds) isLocked_ = false;
  if (mode != prevMode_) {
    hasEntered_ = false;
    if (LogEnabled) Log::Info("{}", Marker::D("タイトル画面の状態 mode: {0}").Format({mode}).Text());
    if (mode == Opening) {
      isBackgroundTapped_ = isLocked_ = false;
      animator_->SetBool("TitleMenuOpen", false);
    }
  }
  SendRequest(mode);
  prevMode_ = mode;
}

/// Each tap and each button goes out once.
void TitleView::SendRequest(int mode) {
  Game::TitleViewRequest request{.BackgroundClicked = isBackgroundTapped_,
                                 .ClickedButton = clickedButton_,
                                 .FisnishTitleAnimation = isAnimationFinished_};
  TitleMenu->SetActive(mode == Menu);
  bool isFirst = !std::exchange(hasEntered_, true);
  bool isAutoLoading = GameSetting::DebugAutoLoadNo > 0;
  switch (mode) {
    case Opening:
      if (OptionManager::HasInstance()) OptionManager::Instance->SendValue();
      if (isFirst) SetRightCharacterAtRandom();
      animator_->SetInteger("State", 2);
      break;
    case Waiting:
      isAnimationFinished_ = false;
      if (isAutoLoading && !std::exchange(hasSkippedTap_, true))
        request = {.BackgroundClicked = true, .ClickedButton = clickedButton_};
      if (request.BackgroundClicked) animator_->SetInteger("State", 4);
      break;
    case Entering:
      if (isFirst) SetRightCharacterAtRandom();
      animator_->SetInteger("State", 4);
      break;
    case Menu:
      if (isFirst) EventSystem::BeginAt(TitleMenu->GetBelow<Button>()->GetObject());
      isAnimationFinished_ = false;
      if (isAutoLoading && !std::exchange(hasSkippedMenu_, true)) request = {.ClickedButton = 1};
      if (request.ClickedButton == newStory) animator_->SetInteger("State", 7);
      break;
    default:
      animator_->SetInteger("State", mode);
  }
  isBackgroundTapped_ = false;
  clickedButton_ = -1;
  WriteMessage(request);
}

void TitleView::SetRightCharacterAtRandom() {
  if (!Characters || Characters->Sprites.empty() || !CharacterRight) return;
  static std::minstd_rand random(std::random_device{}());
  std::uniform_int_distribution<size_t> draw(0, Characters->Sprites.size() - 1);
  CharacterRight->Sprite = Characters->Sprites[draw(random)];
}

void TitleView::CloseForce() { animator_->SetInteger("State", 255); }

// ---- what the template calls

void TitleView::OnBackgrouncClick() {
  if (prevMode_ != Menu) isBackgroundTapped_ = true;
}

void TitleView::OnButtonClick(Object& button) {
  pressedAt_ = Time::Game;
  if (std::exchange(isLocked_, true)) return;
  if (auto toggle = button.Get<Toggle>()) toggle->Set(false);
  clickedButton_ = Util::GetId(button);
}

void TitleView::OnFinishedTitleInAnimation() { isAnimationFinished_ = true; }

}  // namespace Kas
