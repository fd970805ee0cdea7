#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "protocol/game/FrameRequest.h"
#include "protocol/game/Link.h"
#include "protocol/game/UpdateFrame.h"
#include "standin/Sounds.h"
#include "standin/Stage.h"

namespace Kas::Standin {

/// One frame after the other: what it sends beside the picture, and what the player did in it.
class Frames {
 public:
  Frames(FrontEnd& frontEnd, Stage& stage, Sounds& sounds, const Game::LoadConfigResponse& config);

  static constexpr int NoPage = 255;  // the handbook is closed
  Game::UpdateFrame State;            // as every frame sends it
  void Reset();                       // as it was at first
  void CloseHandbook();               // its pages go by themselves only when they are told

  void Next();
  void Pass(float seconds);
  /// Whoever taps through the story hasn't meant what has only just come by itself.
  void PassStrayTaps() { Pass(0.8f); }
  /// Brings a screen into a mode, and leaves it there so long: for a frame, unless told.
  template <class Mode>
  void Stay(Mode& mode, std::type_identity_t<Mode> next, float seconds = 1 / 60.f) {
    mode = next;
    Pass(seconds);
  }
  int GetNumber() const { return number_; }  // of the last one
  /// Runs first in each frame, before the player sees what has changed.
  std::function<void()> Begins;
  /// Runs at the end of each frame. What it throws leaves whatever the story is doing.
  std::function<void()> Arrived;

  // What came with the last frame
  bool IsPressed(Game::KaCtrl control) const { return pressed_[size_t(control)]; }
  bool IsHeld(Game::KaCtrl control) const { return held_[size_t(control)]; }
  bool IsSkipping() const { return IsHeld(Game::KaCtrl::CtrlMessSkip) && !hasSkipEnded_; }
  void EndSkip() { hasSkipEnded_ = true; }  // until the button is let go
  /// Where the screen was touched. Some screens tell their last place again in each frame: that is no touch.
  const std::optional<Game::KasVector2>& GetTap() const { return tap_; }
  const std::optional<Game::KasVector2>& GetToldPlace() const { return told_; }  // whether it is new or not
  /// Whether keys or a pad are in use, or the player has just touched something that presses a control.
  bool IsButtonHeld() const { return isButtonHeld_; }
  bool IsScreenPressed() const { return isScreenPressed_; }
  /// Where the arrows, the cross or the left stick point: to the right and down, each up to 1. A stick that is pushed
  /// far enough counts as a direction's button, too.
  Place GetWay() const { return way_; }
  /// A list of one's own: to act on one of them may take further frames.
  std::vector<AnyMessage> GetRequests() const { return requests_; }
  template <class M>
  std::shared_ptr<M> Find() const {
    for (auto& request : requests_)
      if (auto found = request.As<M>()) return found;
    return nullptr;
  }
  /// A choice, which most requests leave at 0.
  template <class M, class Value>
  Value FindChoice(Value M::*field) const {
    for (auto& request : requests_)
      if (auto found = request.As<M>(); found && (*found).*field != 0) return (*found).*field;
    return {};
  }
  void Forget() { requests_.clear(); }

  bool HasStarted() const { return hasStarted_; }  // the front end says when its own start is over
  bool IsAuto = false;                             // reads on by itself
  bool HasLog = false;                             // what was said can be read again
  struct {
    float Speed = 1;     // of turning
    bool Sways = false;  // with each step
  } Camera;              // in rooms, as the player likes it

 private:
  void React(const AnyMessage& request);
  void Follow(Game::UpdateFrameRequest& hands);

  FrontEnd& frontEnd_;
  Stage& stage_;
  Sounds& sounds_;
  bool isKa1_, hasStarted_;
  int number_ = 0;
  std::vector<AnyMessage> requests_;
  std::vector<bool> held_, pressed_;
  std::optional<Game::KasVector2> tap_, told_;
  Place way_;
  bool isButtonHeld_ = false, isScreenPressed_ = false, hasSkipEnded_ = false;
};

/// Tells, as long as it stands, on which side of the open page there is another one.
class PageEnds {
 public:
  explicit PageEnds(Game::UpdateFrame& state) : state_(state), former_(state.PageEnds) {}
  ~PageEnds() { state_.PageEnds = former_; }
  PageEnds(const PageEnds&) = delete;

  void Tell(bool isFirst, bool isLast) const {
    state_.PageEnds = (isFirst ? state_.FirstPage : 0) | (isLast ? state_.LastPage : 0);
  }

 private:
  Game::UpdateFrame& state_;
  const int32_t former_;
};

}  // namespace Kas::Standin
