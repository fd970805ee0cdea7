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
  if (!autostartEnabled_) StartButton->Select();  // otherwise, the first press is only for staying here
  Redraw();
}

void InitializeTitleSelector::Redraw() {
  for (size_t i = 0; i < TitleButtons.size(); ++i)
    TitleButtons[i]->Color = int(i) + 1 == title_ ? ChosenColor : PlainColor;
}

/// Whoever comes with a pad means to play with it, and may come with a finger the next time.
void InitializeTitleSelector::FollowPad() {
  if (!followsPad_ || hasPadCome_ || !Input::Now().PadButtons.any()) return;
  hasPadCome_ = true;
  UsePadToggle->Set(true);
}

/// Keys begin at "Play", which nobody sees before the first press: to the left or right of it, one means a title.
void InitializeTitleSelector::BeginAtTitle() {
  if (hasSteered_ || startAt_ < 0 || !EventSystem::IsNavigating()) return;
  hasSteered_ = true;
  if (autostartEnabled_) StartButton->Select();
  int way = Hid::RawArrow().X();
  if (way == 0 || TitleButtons.empty()) return;
  auto& frame = way < 0 ? TitleButtons.front() : TitleButtons.back();
  if (auto card = frame->GetObject().GetAbove<Selectable>()) card->Select();
}

/// Whoever goes from a title straight to "Play" means that title.
void InitializeTitleSelector::FollowWay() {
  auto selected = EventSystem::IsNavigating() ? EventSystem::GetSelected() : Ref<Object>();
  auto before = std::exchange(selected_, selected);
  if (!before || !selected || &*selected != &StartButton->GetObject()) return;
  for (auto& frame : TitleButtons)
    if (auto card = frame->GetObject().GetAbove<Selectable>(); card && &card->GetObject() == &*before)
      title_ = Util::GetId(*before);
  Redraw();
}

void InitializeTitleSelector::Update() {
  auto& input = Input::Now();
  FollowPad();
  BeginAtTitle();
  FollowWay();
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

/// What is left to do with it is to play it: the next press of the same button does.
void InitializeTitleSelector::OnTitleButtonClick(Object& button) {
  title_ = Util::GetId(button);
  Redraw();
  StartButton->Select();
}

void InitializeTitleSelector::OnStartButtonClick() {
  FollowPad();  // by the first press of all
  PrefsFormatter::SetInt(titleKey, title_);
  PrefsFormatter::SetBool(autostartKey, AutostartToggle->IsOn);
  PrefsFormatter::SetBool(usePadKey, UsePadToggle->IsOn);
  bool wasLeftAlone = UsePadToggle->IsOn == hasPadCome_ && !AutostartToggle->IsOn;
  PrefsFormatter::SetBool(followsPadKey, followsPad_ && wasLeftAlone);
  try {
    PlayerSlot::Flush();
  } catch (const std::exception& error) {
    Log::Exception(error);  // the choice counts all the same
  }
  Unlock();
}

void InitializeTitleSelector::OnSelectServerButtonClick() { ServerSelector->Init(); }

}  // namespace Kas
