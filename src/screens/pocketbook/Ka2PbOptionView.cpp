#include "screens/pocketbook/Ka2PbOptionView.h"

#include <algorithm>
#include <cmath>

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "engine/ui/EventTrigger.h"
#include "save/OptionManager.h"
#include "save/SaveDataManager.h"
#include "screens/pocketbook/Ka2PocketbookView.h"
#include "ui/FrameState.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(LampRow);
REGISTER(Ka2PbOptionView);

using Request = GameKa2::Ka2OptionRequest;
using Mode = enum GameKa2::Ka2PbOption::Mode;

void LampRow::Show(int value) {
  for (int i = 0; i < int(Lamps.size()); ++i) Lamps[size_t(i)]->SetActive(LightsUpTo ? i <= value : i == value);
}

void LampRow::OnTouch() {
  float x = EventTrigger::GetEvent().GetWorldPosition().X;
  auto getDistance = [x](auto& lamp) { return std::abs(lamp->template Get<Rect>()->GetWorldPosition().X - x); };
  auto nearest =
      std::min_element(Lamps.begin(), Lamps.end(), [&](auto& a, auto& b) { return getDistance(a) < getDistance(b); });
  ChosenValue = int(nearest - Lamps.begin());
  Chosen.Fire(*this);
}

void Ka2PbOptionView::BeforeProcess(const Game::UpdateFrame& frame) {
  bool isOpen = mode_ >= int(Mode::OptionLoading);
  if (std::exchange(gameViewState_.Active, isOpen) || !isOpen) return;
  Contents->SetActive(true);
  bool isInHandbook = Ka2State::IsHandbookOpen(frame);
  for (auto& object : SystemPage) object->SetActive(isInHandbook);
  WindowView->SetActive(!isInHandbook);
  SaveButton->Interactable = SaveDataManager::AutoSaveEnabled;
  Opening->Replay(isInHandbook ? ClipAnimation::InstantSpeed : 1);  // the handbook already shows the same page
  ResetFocus();
  OptionManager::Instance->LoadAllValue();
  Show();
}

void Ka2PbOptionView::EnterMode(int mode, const Game::UpdateFrame&) {
  HideBackButton();
  if (mode == int(Mode::OptionMain)) {
    gameViewState_.AppBrowserState.ShowBackButton = [this] { OnBackClick(); };
  } else if (mode == int(Mode::OptionFrameOut)) {
    if (WindowView->IsActive()) Opening->Replay(-2);
    OnBackClick();  // the core's system page expects it, too
  }
}

void Ka2PbOptionView::Process(int mode, const Game::UpdateFrame&) {
  if (mode == int(Mode::OptionMain)) UpdateFocus(*Contents);
}

// ---- changes

void Ka2PbOptionView::Change(const Request& request, int& option, int value, int maximum) {
  WriteMessage(request);
  option = std::clamp(value, 0, maximum);
  Store();
}

void Ka2PbOptionView::Store() {
  OptionManager::Instance->SendValue();
  OptionManager::Instance->SaveAllValue();
  Show();
}

void Ka2PbOptionView::Show() {
  auto& options = *OptionManager::Instance;
  BgmIndicator->Show(options.VolumeBgm);
  SeIndicator->Show(options.VolumeSe);
  VoiceIndicator->Show(options.VolumeVoice);
  SpeedIndicator->Show(options.CameraSpeedValue);
  FpsCameraIndicator->Show(options.FpsYureAnimeValue);
}

static constexpr int maxVolume = 9, maxSpeed = 4;

void Ka2PbOptionView::OnClickBgmButton(int step) {
  auto& volume = OptionManager::Instance->VolumeBgm;
  Change({.BgmVol = step}, volume, volume + step, maxVolume);
}
void Ka2PbOptionView::OnClickSeButton(int step) {
  auto& volume = OptionManager::Instance->VolumeSe;
  Change({.SeVol = step}, volume, volume + step, maxVolume);
}
void Ka2PbOptionView::OnClickVoiceButton(int step) {
  auto& volume = OptionManager::Instance->VolumeVoice;
  Change({.VoiceVol = step}, volume, volume + step, maxVolume);
}
void Ka2PbOptionView::OnClickSpeedButton(int step) {
  auto& speed = OptionManager::Instance->CameraSpeedValue;
  Change({.TargetSpeed = step}, speed, speed + step, maxSpeed);
}
/// Some cores read the one field, some the other.
void Ka2PbOptionView::OnClickYureButton(int isOn) {
  Change({.FpsCameraAnime = isOn, .CameraSpeed = isOn}, OptionManager::Instance->FpsYureAnimeValue, isOn, 1);
}

/// Steps through all values up to the chosen one, since the core only knows single steps.
void Ka2PbOptionView::OnLampChosen(const Ref<LampRow>& row) {
  auto& options = *OptionManager::Instance;
  auto stepToChosen = [&](const Ref<LampRow>& indicator, int value, void (Ka2PbOptionView::*change)(int step)) {
    int step = row->ChosenValue < value ? -1 : 1;
    for (; row == indicator && value != row->ChosenValue; value += step) (this->*change)(step);
  };
  stepToChosen(BgmIndicator, options.VolumeBgm, &Ka2PbOptionView::OnClickBgmButton);
  stepToChosen(SeIndicator, options.VolumeSe, &Ka2PbOptionView::OnClickSeButton);
  stepToChosen(VoiceIndicator, options.VolumeVoice, &Ka2PbOptionView::OnClickVoiceButton);
  stepToChosen(SpeedIndicator, options.CameraSpeedValue, &Ka2PbOptionView::OnClickSpeedButton);
  if (row == FpsCameraIndicator && row->ChosenValue != options.FpsYureAnimeValue) OnClickYureButton(row->ChosenValue);
}

void Ka2PbOptionView::OnClickDefaultButton() {
  WriteMessage(Request{.EnterDefault = true});
  OptionManager::Instance->DefaultAllValue();
  Store();
}
/// The rows replace the system page's buttons: the options close, and that page then presses its own button.
void Ka2PbOptionView::OnRowClick(Object& row) {
  if (auto book = GameViews::Find<Ka2PocketbookView>()) book->System->PressAfterReturn(row.Name);
  OnBackClick();
}
void Ka2PbOptionView::OnBackClick() { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuBack); }

}  // namespace Kas
