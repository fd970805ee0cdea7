#include "screens/menus/SqMainMenu.h"

#include <fmt/format.h>

#include "core/GameSetting.h"
#include "engine/async/Tween.h"
#include "save/SaveData.h"
#include "save/SaveDataManager.h"

namespace Kas {

REGISTER(SqMainMenu);

using Mode = enum Game::Ka1MainMenu::Mode;

static std::string DescribeNewestSave() {
  auto newest = SaveDataManager::HasInstance() ? SaveDataManager::Instance->LoadNewest() : std::nullopt;
  if (!newest) return "";
  return fmt::format("{}　{}", Game::GetDisplayTitle(*newest), Game::GetDisplayDateTime(*newest));
}

void SqMainMenu::Enabled() {
  SequenceMenu::Enabled();
  if (Newest) Newest->Text = DescribeNewestSave();
  if (GameSetting::DebugAutoLoadNo > 0 || GameSetting::DebugAutoSelectMenuNo > 0)
    CallLater(*this, 0.6, [] { SendEnter(GameSetting::DebugAutoSelectMenuNo); });
}

bool SqMainMenu::IsWaiting(const Game::UpdateFrame& frame) const {
  return frame.Ka1MainMenu.Mode == Mode::ModeMainMenuMain;
}

void SqMainMenu::UpdateView(const Game::UpdateFrame& frame) {
  if (frame.Ka1MainMenu.Mode == Mode::ModeMainMenuFrameOut) PlayCloseAnimation();
  SequenceMenu::UpdateView(frame);
  constexpr int continues = 1;
  bool goesOn = selectId_ == continues && ListItem[continues]->IsThere() && !isClosing_;
  if (Newest) Newest->GetObject().SetActive(goesOn);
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
