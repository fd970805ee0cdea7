#pragma once

#include "engine/scene/Enum.h"
#include "protocol/game/UpdateFrame.h"
#include "ui/IGameView.h"
#include "ui/ViewContents.h"

namespace Kas {

/// What all screens with modes share, whatever their modes are.
class ModelessGameView : public Component, public IGameView {
 public:
  FIELD(Ref<Object>, Contents);                       // shown exactly while the screen is active
  FIELD(Ref<Kas::ViewContents>, ViewContents, None);  // fades in and out

  GameViewState& GetState() override { return gameViewState_; }
  void Created() override;

 protected:
  /// Whether the game's menu is open. Then the menu button goes, and with the contents those too.
  bool ProcessMenu(const Game::UpdateFrame& frame, bool withUi);

  // ---- The screen's wishes for the buttons around it. "Release" leaves a button to others.
  virtual void ShowBackButton();
  void HideBackButton() { gameViewState_.AppBrowserState.ShowBackButton = Inherit; }
  void ShowMenuButton();
  void HideMenuButton() { gameViewState_.AppBrowserState.ShowMenuButton = false; }
  void HideMenuButtonImidiate();  // nor can it be tapped while it fades
  void ReleaseMenuButton() { gameViewState_.AppBrowserState.ShowMenuButton = Inherit; }
  void ShowBacklogButton();
  void HideBacklogButton() { gameViewState_.AppBrowserState.ShowBacklogButton = false; }
  void HideBacklogButtonImidiate();
  void ReleaseBacklogButton() { gameViewState_.AppBrowserState.ShowBacklogButton = Inherit; }

  /// For the debug menu, while logEnabled_ is on. It is switched off whenever the screen isn't active.
  void Log(const std::string& line);
  void LogChange(const std::string& from, const std::string& to);
  bool logEnabled_ = false;
  GameViewState gameViewState_;

 private:
  int logCount_ = 0;
};

/// The base of most screens: follows the mode that the core asks for, in every frame, and works while it is active.
template <class T>
class BaseGameView : public ModelessGameView {
 public:
  T GetCurrentMode() const { return mode_; }

  void UpdateView(const Game::UpdateFrame& frame) override {
    if (T mode = GetMode(frame); int(mode) != int(mode_)) SetMode(mode, frame);
    BeforeProcess(frame);
    if (gameViewState_.Active) Process(mode_, frame);
    else logEnabled_ = false;
    if (Contents->IsActive() != gameViewState_.Active) Contents->SetActive(gameViewState_.Active);
  }

 protected:
  virtual T GetMode(const Game::UpdateFrame& frame) = 0;             // that the frame asks for
  virtual void Process(T mode, const Game::UpdateFrame& frame) = 0;  // only while active
  virtual void EnterMode(T, const Game::UpdateFrame&) {}
  virtual void ExitMode(T, const Game::UpdateFrame&) {}
  virtual void BeforeProcess(const Game::UpdateFrame&) {}  // sets gameViewState_.Active

  void SetMode(T mode, const Game::UpdateFrame& frame) {
    if (logEnabled_) LogChange(GetName(mode_), GetName(mode));
    ExitMode(mode_, frame);
    mode_ = mode;
    EnterMode(mode, frame);
  }

  T mode_{};

 private:
  static std::string GetName(T mode) {
    if constexpr (std::is_enum_v<T>) return FastEnum<T>::ToString(mode);
    else return std::to_string(mode);
  }
};

}  // namespace Kas
