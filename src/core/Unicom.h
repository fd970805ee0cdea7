#pragma once

#include <chrono>
#include <string>
#include <utility>

#include "core/KasDll.h"
#include "protocol/AnyMessage.h"

namespace Kas {

/// The link to the game's core for one run of it, in lock step: the core works on a frame, sends its messages, and
/// waits for the answer, which holds all requests that were written until then.
class Unicom {
 public:
  explicit Unicom(std::function<CoreEntry> core = KasDll::DllTest);
  ~Unicom() { Dispose(); }

  /// All wait no longer than the given time, and are called again in the next frame while the core still works. In the
  /// meantime nobody may read the shared records.

  /// True once the core has sent its first batch, which only wakes us, or once it has ended.
  bool Start(std::chrono::milliseconds patience);
  /// True once a core frame is complete, its messages handled. Throws when the core reports an error.
  bool OnUpdate(std::chrono::milliseconds patience);

  /// Tells the core to end. The next one can't start before it has done so.
  void Dispose();
  bool IsFinished() const { return isFinished_; }
  bool IsCoreWorking() const { return core_.GetTurn() == CoreThread::Turn::Core; }
  bool HasCoreEnded(std::chrono::milliseconds patience) {
    return core_.Wait(int(patience.count())) == CoreThread::Turn::Over;
  }
  /// Leaves it the time to save. The patience is for one that hangs, and never heard that it has to end.
  void WaitForEnd(std::chrono::milliseconds patience) {
    core_.Wait(isToldToEnd_ ? CoreThread::TimeoutMilliseconds : int(patience.count()));
  }
  /// Something is being loaded for the core: its silence until now doesn't count.
  void ExcuseSilence() { silence_ = {}; }
  /// Why the link has ended without being told to; empty otherwise.
  const std::string& GetFailure() const { return failure_; }
  void SetPaused(bool isPaused) { core_.SetPaused(isPaused); }

  struct Statistics {
    int Count = 0;
    int64_t Size = 0;
  };
  /// Of the core's batches since the last call.
  Statistics GetStatistics() { return std::exchange(statistics_, {}); }

 private:
  using Clock = std::chrono::steady_clock;
  bool WaitForBatch(Clock::time_point end);
  void Answer();
  bool Dispatch();
  void Process(const AnyMessage& message);
  void Fail(std::string reason);

  CoreThread core_;
  bool isStarted_ = false, isFinished_ = false, isToldToEnd_ = false;
  std::string failure_;
  Clock::time_point askedAt_;
  Clock::duration silence_{};  // of the core, since its last frame or step of the start
  Statistics statistics_;
};

}  // namespace Kas
