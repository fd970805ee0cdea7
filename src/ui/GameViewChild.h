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

/// A part of a screen with modes of its own, which writes the screen's wish for the back button.
class GameViewChild : public Component {
 public:
  /// Binds it to the screen that it belongs to. Until then it has no wish.
  void Init(GameViewState& state, float maxAlpha = 1);
  /// Each frame, while it is shown.
  virtual void UpdateView(const Game::UpdateFrame& frame) { UpdateBackButton(frame); }
  void SetBackButtonAlpha(float alpha) { backButtonHandler_.UpdateAlpha(alpha); }
  /// Once a frame, by the part itself or by the screen that holds it.
  void UpdateBackButton(const Game::UpdateFrame& frame) { backButtonHandler_.UpdateAction(frame); }

 protected:
  virtual BackButtonHandler::Predicate GetCanClickBackButton() = 0;
  virtual Mergeable<BackAction> GetBackButtonAction() {
    return BackAction([this] { OnBackClick(); });
  }
  virtual void OnBackClick();  // tells the core, unless the part says otherwise
  Task HideNextFrame();

 private:
  BackButtonHandler backButtonHandler_;
};

/// What the parts with modes share.
template <class T>
class ModeViewChild : public GameViewChild, public ModeFollower<T> {
 public:
  /// Switched on again, it enters the core's mode as it did first, whatever that was meanwhile.
  void Enabled() override { this->mode_ = {}; }

 protected:
  void LogMode(T old, T next) override { Log::Info("mode changed: {} -> {}", int(old), int(next)); }
};

/// A part of a screen of the second title.
template <class T>
class Ka2GameViewChild : public ModeViewChild<T> {
 public:
  bool CanInput() const { return canInput_; }  // as its last update found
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

/// A page of the second title's handbook.
template <class T>
class Ka2PocketbookViewChild : public Ka2GameViewChild<T> {};

/// A page of the first title's handbook.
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
  virtual void EnterFrameOut() = 0;  // once for each leaving
  void LogMode(T, T) override {}
  bool isFrameOut_ = false;
};

}  // namespace Kas
