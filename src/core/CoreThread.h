#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <thread>

#include "core/SharedRecords.h"

namespace Kas {

/// Runs the whole game on the calling thread, and returns when it ends. It hands over each batch of messages by calling
/// `send` with the number of bytes it wrote to the buffer; the answer's size comes back, or -1 when it has to end.
using CoreEntry = int32_t(uint8_t* buffer, int32_t bufferSize, int32_t (*send)(int32_t size), SpriteMem* sprites,
                          FontControlInfoMem* controls);

/// The native core on a thread of its own. It and the main thread take turns: whoever has the turn may use the exchange
/// buffer and the shared record blocks.
class CoreThread {
 public:
  static constexpr int32_t BufferSize = 33'554'432;
  static inline int TimeoutMilliseconds = 60'000;  // how long each side waits for the other, pauses left out

  /// One core at a time: also one that was let go keeps its place until it returns.
  static bool IsAnyRunning();

  explicit CoreThread(std::function<CoreEntry> core);
  ~CoreThread();  // lets the core go

  enum class Turn { Core, Main, Over };
  /// Waits at most so long until it isn't the core's turn any more; once closed, until it is over.
  Turn Wait(int milliseconds);
  Turn GetTurn() const { return turn_; }

  /// In the main thread's turn: the core's batch, and the whole buffer for the answer.
  std::span<const uint8_t> GetBatch() const;
  std::span<uint8_t> GetBuffer() const;
  void Answer(int32_t size);

  /// Refuses all that the core sends from now on, so that it ends.
  void Close();
  /// While the program is paused, the core waits on.
  void SetPaused(bool isPaused);
  /// Once it is over.
  const std::string& GetEnd() const;

 private:
  struct Exchange;
  static int32_t Send(int32_t size);

  std::shared_ptr<Exchange> exchange_;
  std::thread thread_;
  Turn turn_ = Turn::Core;
  int32_t batchSize_ = 0;
};

}  // namespace Kas
