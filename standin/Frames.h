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

/// The core's frames. Each of them sends the state and the picture, and receives what the player did.
class Frames {
 public:
  Frames(FrontEnd& frontEnd, Stage& stage, Sounds& sounds, const Game::LoadConfigResponse& config);

  static constexpr int NoPage = 255;  // the handbook is closed
  Game::UpdateFrame State;            // is sent with every frame
  void Reset();                       // sets the state back to how it was at the start
  void CloseHandbook();               // its pages don't close by themselves

  void Next();
  void Wait(float seconds);
  /// Ignores the taps of a player who is still tapping through the story when something opens by itself.
  void IgnoreStrayTaps() { Wait(0.8f); }
  /// Sets a screen's mode, and then runs frames for this time. By default, that is a single frame.
  template <class Mode>
  void SetModeAndWait(Mode& mode, std::type_identity_t<Mode> next, float seconds = 1 / 60.f) {
    mode = next;
    Wait(seconds);
  }
  int GetNumber() const { return number_; }  // of the last frame
  /// Runs first in each frame, before the player sees what has changed.
  std::function<void()> OnFrameBegin;
  /// Runs at the end of each frame. An exception from it interrupts whatever the story is doing.
  std::function<void()> OnFrameEnd;

  // Input and requests that the front end sent with the last frame
  bool IsPressed(Game::KaCtrl control) const { return pressed_[size_t(control)]; }
  bool IsHeld(Game::KaCtrl control) const { return held_[size_t(control)]; }
  bool IsSkipping() const { return IsHeld(Game::KaCtrl::CtrlMessSkip) && !hasSkipEnded_; }
  void EndSkip() { hasSkipEnded_ = true; }  // until the button is released
  /// Returns where the screen was touched in this frame, if it was. Some screens send the last position again in each
  /// frame, which doesn't count.
  const std::optional<Game::KasVector2>& GetTap() const { return tap_; }
  /// Returns the position that a screen has sent, even if it only repeats the last position.
  const std::optional<Game::KasVector2>& GetReportedPlace() const { return reported_; }
  /// Whether a key, a button of a pad or its stick is held.
  bool IsButtonHeld() const { return isButtonHeld_; }
  /// Whether a touch on the screen has just pressed a control.
  bool IsScreenPressed() const { return isScreenPressed_; }
  /// Returns the direction of the arrow keys, the D-pad or the left stick: X to the right and Y down, each from -1 to
  /// 1. A stick that is pushed far enough also counts as a pressed direction button.
  Point GetDirection() const { return direction_; }
  /// Returns a copy, since handling a request may run further frames, which replace the list.
  std::vector<AnyMessage> GetRequests() const { return requests_; }
  template <class M>
  std::shared_ptr<M> Find() const {
    for (auto& request : requests_)
      if (auto found = request.As<M>()) return found;
    return nullptr;
  }
  /// Returns the first value of this field that isn't 0, as most requests leave it at 0.
  template <class M, class Value>
  Value FindChoice(Value M::*field) const {
    for (auto& request : requests_)
      if (auto found = request.As<M>(); found && (*found).*field != 0) return (*found).*field;
    return {};
  }
  void ClearRequests() { requests_.clear(); }

  bool HasStarted() const { return hasStarted_; }  // the front end has finished its own start
  bool IsAuto = false;                             // the story continues by itself
  bool HasLog = false;                             // the player can open the log
  struct {
    float Speed = 1;     // how fast it turns
    bool Sways = false;  // moves up and down with each step
  } Camera;              // the player's settings for 3D rooms

 private:
  void React(const AnyMessage& request);
  void ReadInput(Game::UpdateFrameRequest& input);

  FrontEnd& frontEnd_;
  Stage& stage_;
  Sounds& sounds_;
  bool isKa1_, hasStarted_;
  int number_ = 0;
  std::vector<AnyMessage> requests_;
  std::vector<bool> held_, pressed_;
  std::optional<Game::KasVector2> tap_, reported_;
  Point direction_;
  bool isButtonHeld_ = false, isScreenPressed_ = false, hasSkipEnded_ = false;
};

/// Reports to the front end whether the open page is the first or the last one, for as long as this object exists.
class PageEnds {
 public:
  explicit PageEnds(Game::UpdateFrame& state) : state_(state), former_(state.PageEnds) {}
  ~PageEnds() { state_.PageEnds = former_; }
  PageEnds(const PageEnds&) = delete;

  void Report(bool isFirst, bool isLast) const {
    state_.PageEnds = (isFirst ? state_.FirstPage : 0) | (isLast ? state_.LastPage : 0);
  }

 private:
  Game::UpdateFrame& state_;
  const int32_t former_;
};

}  // namespace Kas::Standin
