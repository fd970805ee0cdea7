#pragma once

#include "engine/Log.h"
#include "engine/scene/Component.h"
#include "ui/FrameState.h"
#include "ui/IGameView.h"
#include "ui/ModeFollower.h"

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

/// A part of a screen that has modes of its own, and decides about the screen's back button.
class GameViewChild : public Component {
 public:
  /// Binds it to the state of the screen that it belongs to. Until then, it doesn't affect the back button.
  void Init(GameViewState& state, float maxAlpha = 1);
  /// Called in each frame while it is shown.
  virtual void UpdateView(const Game::UpdateFrame& frame) { UpdateBackButton(frame); }
  void SetBackButtonAlpha(float alpha) { backButtonHandler_.UpdateAlpha(alpha); }
  /// To be called once a frame, by the part itself or by the screen that holds it.
  void UpdateBackButton(const Game::UpdateFrame& frame) { backButtonHandler_.UpdateAction(frame); }

 protected:
  virtual BackButtonHandler::Predicate GetCanClickBackButton() = 0;
  virtual Mergeable<BackAction> GetBackButtonAction() {
    return BackAction([this] { OnBackClick(); });
  }
  virtual void OnBackClick();  // sends the core a press of its back control, unless overridden
  Task HideNextFrame();

 private:
  BackButtonHandler backButtonHandler_;
};

/// The base of parts that have modes.
template <class T>
class ModeViewChild : public GameViewChild, public ModeFollower<T> {
 public:
  /// Forgets the mode, so that a part that is enabled again enters the core's mode even if that hasn't changed.
  void Enabled() override { this->mode_ = {}; }

 protected:
  void LogMode(T old, T next) override { Log::Info("mode changed: {} -> {}", int(old), int(next)); }
};

/// A part of a screen of title 2.
template <class T>
class Ka2GameViewChild : public ModeViewChild<T> {
 public:
  bool CanInput() const { return canInput_; }  // as of its last update
  void UpdateGame(const Game::UpdateFrame& frame) {
    this->FollowMode(frame);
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

/// A page of title 2's handbook.
template <class T>
class Ka2PocketbookViewChild : public Ka2GameViewChild<T> {};

/// A page of title 1's handbook.
template <class T>
class PocketbookViewChild : public ModeViewChild<T> {
 public:
  void UpdateGame(const Game::UpdateFrame& frame) {
    this->FollowMode(frame);
    bool wasFrameOut = std::exchange(isFrameOut_, Ka1State::IsPocketbookClosing(frame));
    if (isFrameOut_ && !wasFrameOut) EnterFrameOut();
    this->UpdateBackButton(frame);
  }

 protected:
  virtual void EnterFrameOut() = 0;  // called once each time the handbook begins to close
  void LogMode(T, T) override {}
  bool isFrameOut_ = false;
};

}  // namespace Kas
