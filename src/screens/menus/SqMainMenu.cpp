#include "screens/menus/SqMainMenu.h"

#include <algorithm>
#include <utility>

#include "core/GameSetting.h"
#include "engine/async/Tween.h"

namespace Kas {

REGISTER(SqMainMenu);

using Mode = enum Game::Ka1MainMenu::Mode;

void SqMainMenu::Enabled() {
  isLeaving_ = true;
  SequenceMenu::Enabled();
  if (GameSetting::DebugAutoLoadNo > 0 || GameSetting::DebugAutoSelectMenuNo > 0)
    CallLater(*this, 0.6, [] { SendEnter(GameSetting::DebugAutoSelectMenuNo); });
}

bool SqMainMenu::IsWaiting(const Game::UpdateFrame& frame) const {
  return frame.Ka1MainMenu.Mode == Mode::ModeMainMenuMain;
}

void SqMainMenu::UpdateView(const Game::UpdateFrame& frame) {
  bool wasLeaving = std::exchange(isLeaving_, frame.Ka1MainMenu.Mode == Mode::ModeMainMenuFrameOut);
  if (isLeaving_ && !wasLeaving) PlayCloseAnimation();
  SequenceMenu::UpdateView(frame);
  auto chosen = std::find_if(ListItem.begin(), ListItem.end(), [this](auto& row) { return row->Id == selectId_; });
  bool isKnown = chosen != ListItem.end() && (*chosen)->Info && !isClosing_;
  if (Place) Place->Text = isKnown ? (*chosen)->Info->Name : "";
}

/// The core may ask whether the player means it. "No" brings the button back.
void SqMainMenu::Confirm() {
  SequenceMenu::Confirm();
  ButtonOK->SetActive(false);
}

void SqMainMenu::OnBackClick() {
  if (pause_.Take()) SendBack();
}

}  // namespace Kas
