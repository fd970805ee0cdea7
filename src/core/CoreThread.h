#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <thread>

#include "core/SharedRecords.h"

namespace Kas {

/// Runs the whole game on the calling thread, and returns when it ends. It hands over each batch of messages by calling
/// `send` with the number of bytes it wrote to the buffer; `send` returns the size of the answer, or -1 when the game
/// has to end.
using CoreEntry = int32_t(uint8_t* buffer, int32_t bufferSize, int32_t (*send)(int32_t size), SpriteMem* sprites,
                          FontControlInfoMem* controls);

/// The native core on a thread of its own. It and the main thread take turns: only the thread whose turn it is may use
/// the exchange buffer and the shared record blocks.
class CoreThread {
 public:
  static constexpr int32_t BufferSize = 33'554'432;
  static inline int TimeoutMilliseconds = 60'000;  // how long each side waits for the other, not counting pauses

  /// Whether a core still runs, even one whose CoreThread has gone. Only one can run at a time.
  static bool IsAnyRunning();

  explicit CoreThread(std::function<CoreEntry> core);
  ~CoreThread();  // doesn't wait for a core that still runs

  enum class Turn { Core, Main, Over };
  /// Waits until it is no longer the core's turn or, after Close, until the core has ended; at most for the given time.
  Turn Wait(int milliseconds);
  Turn GetTurn() const { return turn_; }

  /// These three are for the main thread's turn. GetBatch returns what the core has sent. The answer is written to
  /// GetBuffer(), over the batch, and sent by Answer.
  std::span<const uint8_t> GetBatch() const;
  std::span<uint8_t> GetBuffer() const;
  void Answer(int32_t size);

  /// Answers the core with -1 from now on, so that it ends.
  void Close();
  /// While the program is paused, the core waits for its answer without a time-out.
  void SetPaused(bool isPaused);
  /// Returns why the core has ended; valid once GetTurn() is Turn::Over.
  const std::string& GetEndReason() const;

 private:
  struct Exchange;
  static int32_t Send(int32_t size);

  std::shared_ptr<Exchange> exchange_;
  std::thread thread_;
  Turn turn_ = Turn::Core;
  int32_t batchSize_ = 0;
};

}  // namespace Kas
