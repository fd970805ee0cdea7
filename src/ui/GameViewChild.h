#pragma once

#include "engine/Log.h"
#include "engine/scene/Component.h"
#include "engine/scene/Enum.h"
#include "protocol/game/UpdateFrame.h"
#include "ui/IGameView.h"

namespace Kas {

/// Offers the back button in the frames that a predicate accepts, and hides it in all others.
class BackButtonHandler {
 public:
  using Predicate = std::function<bool(const Game::UpdateFrame& frame)>;

  void Init(GameViewState& state, Mergeable<BackAction> action, Predicate predicate, float maxAlpha);
  void UpdateAlpha(float alpha);
  void UpdateAction(const Game::UpdateFrame& frame);

 private:
  GameViewState* gameViewState_ = nullptr;
  Predicate predicate_;
  Mergeable<BackAction> backButtonAction_;
};

/// A part of a screen with modes of its own, which writes the screen's wish for the back button.
class GameViewChild : public Component {
 public:
  /// Binds it to the screen that it belongs to. Until then it can't be updated.
  void Init(GameViewState& state, float maxAlpha = 1);
  void SetBackButtonAlpha(float alpha) { backButtonHandler_.UpdateAlpha(alpha); }

 protected:
  virtual BackButtonHandler::Predicate GetCanClickBackButton() = 0;
  virtual Mergeable<BackAction> GetBackButtonAction();  // tells the core, unless the part says otherwise
  void UpdateBackButton(const Game::UpdateFrame& frame) { backButtonHandler_.UpdateAction(frame); }

 private:
  BackButtonHandler backButtonHandler_;
};

/// What the parts with modes share.
template <class T>
class ModeViewChild : public GameViewChild {
 public:
  T GetCurrentMode() const { return mode_; }

 protected:
  virtual T GetMode(const Game::UpdateFrame& frame) = 0;
  virtual void EnterMode(T, const Game::UpdateFrame&) {}
  virtual void ExitMode(T, const Game::UpdateFrame&) {}

  void ProcessMode(const Game::UpdateFrame& frame) {
    if (T mode = GetMode(frame); int(mode) != int(mode_)) SetMode(mode, frame);
  }
  void SetMode(T mode, const Game::UpdateFrame& frame) {
    if (LogsModes()) Log::Info("mode changed: {} -> {}", int(mode_), int(mode));
    ExitMode(mode_, frame);
    mode_ = mode;
    EnterMode(mode, frame);
  }
  virtual bool LogsModes() const { return true; }

  T mode_{};
};

template <class T>
class Ka2GameViewChild : public ModeViewChild<T> {
 public:
  bool CanInput() const { return canInput_; }  // as its last update found
  void UpdateGame(const Game::UpdateFrame& frame) {
    this->ProcessMode(frame);
    Process(this->mode_, frame);
    this->UpdateBackButton(frame);
    canInput_ = GetCanInput(frame);
  }

 protected:
  virtual bool GetCanInput(const Game::UpdateFrame&) { return true; }
  virtual void Process(T, const Game::UpdateFrame&) {}

 private:
  bool canInput_ = false;
};

template <class T>
class Ka2PocketbookViewChild : public ModeViewChild<T> {
 public:
  void UpdateGame(const Game::UpdateFrame& frame) {
    this->ProcessMode(frame);
    Process(this->mode_, frame);
    this->UpdateBackButton(frame);
  }

 protected:
  virtual void Process(T, const Game::UpdateFrame&) {}
};

/// Whether the first title's handbook is on its way out.
bool IsHandbookLeaving(const Game::UpdateFrame& frame);

template <class T>
class PocketbookViewChild : public ModeViewChild<T> {
 public:
  void UpdateGame(const Game::UpdateFrame& frame) {
    this->ProcessMode(frame);
    bool wasFrameOut = std::exchange(isFrameOut_, IsHandbookLeaving(frame));
    if (isFrameOut_ && !wasFrameOut) EnterFrameOut();
    this->UpdateBackButton(frame);
  }

 protected:
  virtual void EnterFrameOut() = 0;  // once for each leaving
  bool LogsModes() const override { return false; }
  bool isFrameOut_ = false;
};

}  // namespace Kas
