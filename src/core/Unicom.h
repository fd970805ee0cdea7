#pragma once

#include <chrono>
#include <string>
#include <utility>

#include "core/KasDll.h"
#include "protocol/AnyMessage.h"

namespace Kas {

/// The link to the game's core for one run of it, in lock step: the core works on a frame, sends its messages, and
/// waits for the answer, which holds all requests written since the last answer.
class Unicom {
 public:
  explicit Unicom(std::function<CoreEntry> core = KasDll::DllTest);
  ~Unicom() { Dispose(); }

  /// Start and OnUpdate wait no longer than their `timeout`. They return false while the core is still working: call
  /// them again in the next frame, and leave the shared records alone until then.

  /// Returns true once the core has sent its first batch, which only says that it is ready, or has ended.
  bool Start(std::chrono::milliseconds timeout);
  /// Returns true once a core frame is complete and its messages are handled. Throws if the core reports an error.
  bool OnUpdate(std::chrono::milliseconds timeout);

  /// Asks the core to end. The next core can't start before this one has ended.
  void Dispose();
  bool IsFinished() const { return isFinished_; }
  bool IsCoreWorking() const { return core_.GetTurn() == CoreThread::Turn::Core; }
  bool HasCoreEnded(std::chrono::milliseconds timeout) {
    return core_.Wait(int(timeout.count())) == CoreThread::Turn::Over;
  }
  /// Waits until the core has saved and ended. `timeout` is only for a core that hung and couldn't be told to end.
  void WaitForEnd(std::chrono::milliseconds timeout) {
    core_.Wait(isTerminateSent_ ? CoreThread::TimeoutMilliseconds : int(timeout.count()));
  }
  /// Restarts the time-out for a silent core. Call this while something is being loaded for it.
  void ResetTimeout() { silence_ = {}; }
  /// Returns why the link has ended by itself, or an empty string.
  const std::string& GetFailure() const { return failure_; }
  void SetPaused(bool isPaused) { core_.SetPaused(isPaused); }

  struct Statistics {
    int Count = 0;
    int64_t Size = 0;
  };
  /// Returns the number and total size of the core's batches since the last call.
  Statistics GetStatistics() { return std::exchange(statistics_, {}); }

 private:
  using Clock = std::chrono::steady_clock;
  bool WaitForBatch(Clock::time_point deadline);
  void Answer();
  bool Dispatch();
  void Process(const AnyMessage& message);
  void Fail(std::string reason);

  CoreThread core_;
  bool isStarted_ = false, isFinished_ = false, isTerminateSent_ = false;
  std::string failure_;
  Clock::time_point silenceCheckedAt_;
  Clock::duration silence_{};  // how long the core has been silent since its last frame or step of the start
  Statistics statistics_;
};

}  // namespace Kas
