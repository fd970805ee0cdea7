#include "game/InitializeTitleSelector.h"

#include "core/GameSetting.h"
#include "core/PlayerSlot.h"
#include "core/PrefsFormatter.h"
#include "core/Util.h"
#include "engine/Log.h"
#include "engine/platform/Input.h"
#include "engine/ui/EventSystem.h"
#include "game/InitializeScene.h"
#include "input/Hid.h"

namespace Kas {

REGISTER(InitializeTitleSelector);

static constexpr auto titleKey = "InitializeTitleSelector.Title";
static constexpr auto autostartKey = "InitializeTitleSelector.Autostart";
static constexpr auto usePadKey = "InitializeTitleSelector.UsePad";
static constexpr auto followsPadKey = "InitializeTitleSelector.FollowsPad";

Task InitializeTitleSelector::Open() {
  if (!InitializeScene::TitleSelectorEnabled) co_return;
  while (!PrefsFormatter::Initialized()) co_await NextFrame();
  startAt_ = Time::Real;
  title_ = PrefsFormatter::GetInt(titleKey, 1) == 2 ? 2 : 1;
  autostartEnabled_ = PrefsFormatter::GetBool(autostartKey, false);
  followsPad_ = PrefsFormatter::GetBool(followsPadKey, !PrefsFormatter::HasKey(usePadKey));
  bool usesPad = PrefsFormatter::GetBool(usePadKey, false);
  UsePadToggle->Set(usesPad && !followsPad_);
  AutostartToggle->Set(autostartEnabled_);
  ServerButton->SetActive(GameSetting::DebugMenuEnabled);
  EventSystem::OpenPage(GetObject());
  if (!autostartEnabled_) StartButton->Select();  // with autostart, the first press only stops the countdown
  Redraw();
}

void InitializeTitleSelector::Redraw() {
  for (size_t i = 0; i < TitleButtons.size(); ++i)
    TitleButtons[i]->Color = int(i) + 1 == title_ ? ChosenColor : PlainColor;
}

/// The first press on a pad sets the switch "Play with a controller", for this start only: the next time, the player
/// may come without a pad.
void InitializeTitleSelector::FollowPad() {
  if (!followsPad_ || hasUsedPad_ || !Input::Now().PadButtons.any()) return;
  hasUsedPad_ = true;
  UsePadToggle->Set(true);
}

/// The focus starts at "Play", but that isn't visible before the first press. If this press goes to the left or right,
/// it selects the title on that side instead.
void InitializeTitleSelector::BeginAtTitle() {
  if (hasNavigated_ || startAt_ < 0 || !EventSystem::IsNavigating()) return;
  hasNavigated_ = true;
  if (autostartEnabled_) StartButton->Select();
  int direction = Hid::RawArrow().X();
  if (direction == 0 || TitleButtons.empty()) return;
  auto& mark = direction < 0 ? TitleButtons.front() : TitleButtons.back();
  if (auto button = mark->GetObject().GetInParent<Selectable>()) button->Select();
}

/// A move by keys from a title straight to "Play" chooses that title.
void InitializeTitleSelector::FollowSelection() {
  auto selected = EventSystem::IsNavigating() ? EventSystem::GetSelected() : Ref<Object>();
  auto previous = std::exchange(selected_, selected);
  if (!previous || !selected || &*selected != &StartButton->GetObject()) return;
  for (auto& mark : TitleButtons)
    if (auto button = mark->GetObject().GetInParent<Selectable>(); button && &button->GetObject() == &*previous)
      title_ = Util::GetId(*previous);
  Redraw();
}

void InitializeTitleSelector::Update() {
  auto& input = Input::Now();
  FollowPad();
  BeginAtTitle();
  FollowSelection();
  touched_ |= !input.Touches.empty() || input.MouseHeld[0] || input.KeysHeld.any() || input.PadButtons.any() ||
              Hid::RawArrow().IsAxis();
  bool startsByItself = !touched_ && autostartEnabled_ && startAt_ >= 0;
  StayHint->SetActive(startsByItself);
  PadHint->SetActive(!startsByItself && UsePadToggle->IsOn && !EventSystem::IsNavigating());
  if (startsByItself && Time::Real >= startAt_ + Timeout) Unlock();
}

void InitializeTitleSelector::Unlock() {
  Locked = false;
  GetObject().SetActive(false);
  if (!InitializeScene::TitleSelectorEnabled) return;
  GameSetting::IsKa1 = title_ == 1;
  GameSetting::HidePadUi = GameSetting::TouchEnabled = !PrefsFormatter::GetBool(usePadKey);
}

/// Selects "Play" next, so that another press of the same button starts the title.
void InitializeTitleSelector::OnTitleButtonClick(Object& button) {
  title_ = Util::GetId(button);
  Redraw();
  StartButton->Select();
}

void InitializeTitleSelector::OnStartButtonClick() {
  FollowPad();  // this may be the very first press
  PrefsFormatter::SetInt(titleKey, title_);
  PrefsFormatter::SetBool(autostartKey, AutostartToggle->IsOn);
  PrefsFormatter::SetBool(usePadKey, UsePadToggle->IsOn);
  bool areTogglesUntouched = UsePadToggle->IsOn == hasUsedPad_ && !AutostartToggle->IsOn;
  PrefsFormatter::SetBool(followsPadKey, followsPad_ && areTogglesUntouched);
  try {
    PlayerSlot::Flush();
  } catch (const std::exception& error) {
    Log::Exception(error);  // the choice counts all the same
  }
  Unlock();
}

void InitializeTitleSelector::OnSelectServerButtonClick() { ServerSelector->Init(); }

}  // namespace Kas
