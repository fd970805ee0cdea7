#pragma once

#include "engine/scene/Enum.h"
#include "ui/IGameView.h"
#include "ui/ModeFollower.h"
#include "ui/TapPause.h"
#include "ui/widgets/ViewContents.h"

namespace Kas {

/// The part of BaseGameView that doesn't depend on the type of a screen's modes.
class CommonGameView : public Component, public IGameView {
 public:
  FIELD(Ref<Object>, Contents);                       // active while AreContentsShown() is true
  FIELD(Ref<Kas::ViewContents>, ViewContents, None);  // fades the contents in and out
  FIELD(bool, LiesUnderBook, false);                  // hides its contents while the handbook is open

  GameViewState& GetState() override { return gameViewState_; }
  void Created() override;

 protected:
  virtual bool AreContentsShown() const { return gameViewState_.Active; }

  static bool IsMenuOpen(const Game::UpdateFrame& frame);
  /// Returns whether the game's menu is open. If it is, hides the menu button and, with `withUi`, the contents.
  bool ProcessMenu(const Game::UpdateFrame& frame, bool withUi);

  // ---- The screen's wishes for the buttons around it. `Release` leaves a button to the layers below.
  virtual void ShowBackButton();
  void HideBackButton() { gameViewState_.AppBrowserState.ShowBackButton = Inherit; }
  void ShowMenuButton();
  void HideMenuButton() { gameViewState_.AppBrowserState.ShowMenuButton = false; }
  void HideMenuButtonImmediately();  // also keeps it from being tapped while it fades out
  /// Lets the button hang from the top edge, for scenes without a message window on which it could stand.
  void HangMenuButton(bool hangs = true) { gameViewState_.AppBrowserState.HangsMenuButton = hangs; }
  void ReleaseMenuButton();
  void ShowBacklogButton();
  void HideBacklogButton() { gameViewState_.AppBrowserState.ShowBacklogButton = false; }
  void HideBacklogButtonImmediately();
  void ReleaseBacklogButton();

  /// Writes a line to the debug menu's log, if the class's setting LogEnabled is on and the screen is active.
  void Log(const std::string& line);
  void LogChange(const std::string& from, const std::string& to);
  /// Logs each change of a mode that the screen itself defines. Such screens call this in each frame, with the current
  /// mode.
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

/// The base of the screens that the core drives. In every frame, it follows the mode that the core sends.
template <class T>
class BaseGameView : public CommonGameView, public ModeFollower<T> {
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
  virtual void Process(T, const Game::UpdateFrame&) {}     // called only while the screen is active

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
