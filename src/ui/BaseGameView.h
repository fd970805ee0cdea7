#pragma once

#include "engine/scene/Enum.h"
#include "ui/IGameView.h"
#include "ui/ModeFollower.h"
#include "ui/TapPause.h"
#include "ui/widgets/ViewContents.h"

namespace Kas {

/// What all screens share, whatever their modes are.
class ModelessGameView : public Component, public IGameView {
 public:
  FIELD(Ref<Object>, Contents);                       // shown exactly while AreContentsShown
  FIELD(Ref<Kas::ViewContents>, ViewContents, None);  // fades in and out
  FIELD(bool, LiesUnderBook, false);                  // its contents go while the handbook is open

  GameViewState& GetState() override { return gameViewState_; }
  void Created() override;

 protected:
  virtual bool AreContentsShown() const { return gameViewState_.Active; }

  static bool IsMenuOpen(const Game::UpdateFrame& frame);
  /// Whether the game's menu is open. Then the menu button goes, and with the contents those too.
  bool ProcessMenu(const Game::UpdateFrame& frame, bool withUi);

  // ---- The screen's wishes for the buttons around it. "Release" leaves a button to others.
  virtual void ShowBackButton();
  void HideBackButton() { gameViewState_.AppBrowserState.ShowBackButton = Inherit; }
  void ShowMenuButton();
  void HideMenuButton() { gameViewState_.AppBrowserState.ShowMenuButton = false; }
  void HideMenuButtonImmediately();  // nor can it be tapped while it fades
  /// From the upper edge, out of the way of a picture in which the player acts.
  void HangMenuButton(bool hangs = true) { gameViewState_.AppBrowserState.HangsMenuButton = hangs; }
  void ReleaseMenuButton();
  void ShowBacklogButton();
  void HideBacklogButton() { gameViewState_.AppBrowserState.ShowBacklogButton = false; }
  void HideBacklogButtonImmediately();
  void ReleaseBacklogButton();

  /// For the debug menu, while the class's setting LogEnabled is on and the screen is active.
  void Log(const std::string& line);
  void LogChange(const std::string& from, const std::string& to);
  /// Of a screen whose modes are its own: tells in each frame which one it is in.
  template <class Mode>
  void LogOwnMode(Mode mode) {
    auto old = Mode(std::exchange(ownMode_, int(mode)));
    if (old != mode) LogChange(FastEnum<Mode>::ToString(old), FastEnum<Mode>::ToString(mode));
  }

  GameViewState gameViewState_;

 private:
  bool IsLogged() const { return logEnabled_ && *logEnabled_ && gameViewState_.Active; }

  const bool* logEnabled_ = nullptr;  // none in a class without that setting
  int logCount_ = 0;
  int ownMode_ = 0;
};

/// The base of the screens that the core drives. It follows the mode that the core asks for, in every frame.
template <class T>
class BaseGameView : public ModelessGameView, public ModeFollower<T> {
 public:
  void UpdateView(const Game::UpdateFrame& frame) override {
    this->FollowMode(frame);
    BeforeProcess(frame);
    if (gameViewState_.Active) Process(this->mode_, frame);
    bool isShown = AreContentsShown() && !(LiesUnderBook && IsMenuOpen(frame));
    if (Contents->IsActive() != isShown) Contents->SetActive(isShown);
  }

 protected:
  virtual void BeforeProcess(const Game::UpdateFrame&) {}  // sets gameViewState_.Active
  virtual void Process(T, const Game::UpdateFrame&) {}     // only while active

 private:
  void LogMode(T old, T next) override { LogChange(GetName(old), GetName(next)); }
  static std::string GetName(T mode) {
    if constexpr (std::is_enum_v<T>) return FastEnum<T>::ToString(mode);
    else return std::to_string(mode);
  }
};

/// A screen that follows the mode of one part of the core's state, and is active while that isn't 0:
/// CoreModeView<&Game::UpdateFrame::Ka2Novel>.
template <auto Part>
class CoreModeView : public BaseGameView<decltype((std::declval<Game::UpdateFrame>().*Part).Mode)> {
 protected:
  using Mode = decltype((std::declval<Game::UpdateFrame>().*Part).Mode);
  Mode GetMode(const Game::UpdateFrame& frame) override { return (frame.*Part).Mode; }
  void BeforeProcess(const Game::UpdateFrame&) override { this->gameViewState_.Active = int(this->mode_) > 0; }
};

}  // namespace Kas
