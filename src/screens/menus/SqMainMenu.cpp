#include "screens/menus/SqMainMenu.h"

#include "core/GameSetting.h"
#include "engine/async/Tween.h"

namespace Kas {

REGISTER(SqMainMenu);

using Mode = enum Game::Ka1MainMenu::Mode;

void SqMainMenu::Enabled() {
  SequenceMenu::Enabled();
  if (GameSetting::DebugAutoLoadNo > 0 || GameSetting::DebugAutoSelectMenuNo > 0)
    CallLater(*this, 0.6, [] { SendEnter(GameSetting::DebugAutoSelectMenuNo); });
}

bool SqMainMenu::IsWaiting(const Game::UpdateFrame& frame) const {
  return frame.Ka1MainMenu.Mode == Mode::ModeMainMenuMain;
}

bool SqMainMenu::IsLeaving(const Game::UpdateFrame& frame) const {
  return frame.Ka1MainMenu.Mode == Mode::ModeMainMenuFrameOut;
}

void SqMainMenu::UpdateView(const Game::UpdateFrame& frame) {
  SequenceMenu::UpdateView(frame);
  bool isKnown = chosen_ && chosen_->Info && !isClosing_;
  if (Place) Place->Text = isKnown ? chosen_->Info->Name : "";
}

/// The core may ask whether the player means it. "No" brings the button back.
void SqMainMenu::Confirm() {
  SequenceMenu::Confirm();
  ButtonOK->SetActive(false);
}

void SqMainMenu::OnBackClick() {
  if (pause_.TryTap()) SendBack();
}

}  // namespace Kas
