#include "ui/BaseGameView.h"

#include "core/GameSetting.h"
#include "ui/AppBrowser.h"
#include "ui/DebugLog.h"
#include "ui/FrameState.h"

namespace Kas {

void CommonGameView::Created() {
  Contents->SetActive(false);
  if (ViewContents) ViewContents->DeActivateUi();
  for (auto& setting : GetClass().Settings)
    if (setting.Name == "LogEnabled") logEnabled_ = static_cast<const bool*>(setting.Value);
}

bool CommonGameView::IsMenuOpen(const Game::UpdateFrame& frame) {
  if (!GameSetting::IsKa1) return int(frame.ScriptCtr.Ka2MenuState) != 0;
  return frame.ScriptCtr.MenuState > 0 || Ka1State::IsPocketbookOpen(frame);
}

bool CommonGameView::ProcessMenu(const Game::UpdateFrame& frame, bool withUi) {
  bool isOpen = IsMenuOpen(frame);
  if (withUi && ViewContents) isOpen ? ViewContents->Hide() : ViewContents->Show();
  if (isOpen) HideMenuButton();
  return isOpen;
}

void CommonGameView::ShowBackButton() {
  gameViewState_.AppBrowserState.ShowBackButton = AppBrowser::DefaultBackAction();
}

void CommonGameView::ShowMenuButton() {
  gameViewState_.AppBrowserState.ShowMenuButton = true;
  AppBrowser::EnableMenuButton(gameViewState_.AppBrowserState);
}
void CommonGameView::HideMenuButtonImmediately() {
  HideMenuButton();
  AppBrowser::DisableMenuButton(gameViewState_.AppBrowserState);
}
void CommonGameView::ReleaseMenuButton() {
  auto& state = gameViewState_.AppBrowserState;
  state.ShowMenuButton = state.MenuButtonEnabled = Inherit;
}

void CommonGameView::ShowBacklogButton() {
  gameViewState_.AppBrowserState.ShowBacklogButton = true;
  AppBrowser::EnableBacklogButton(gameViewState_.AppBrowserState);
}
void CommonGameView::HideBacklogButtonImmediately() {
  HideBacklogButton();
  AppBrowser::DisableBacklogButton(gameViewState_.AppBrowserState);
}
void CommonGameView::ReleaseBacklogButton() {
  auto& state = gameViewState_.AppBrowserState;
  state.ShowBacklogButton = state.BacklogButtonEnabled = Inherit;
}

void CommonGameView::Log(const std::string& line) {
  constexpr int maxLines = 20;
  if (!IsLogged()) return;
  if (++logCount_ > maxLines) {
    DebugLog::Text.clear();
    logCount_ = 0;
  }
  DebugLog::Text += line + "\n";
}

void CommonGameView::LogChange(const std::string& from, const std::string& to) {
  if (!IsLogged()) return;
  auto& name = GetObject().Name;
  Log(name.substr(0, name.find("(Clone)")) + ": change mode " + from + " -> " + to);
}

}  // namespace Kas
