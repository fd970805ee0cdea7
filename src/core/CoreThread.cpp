#include "core/CoreThread.h"

#include <cxxabi.h>

#include <atomic>
#include <stdexcept>
#include <utility>

#include "core/LogOnce.h"
#include "engine/async/ConcurrentQueue.h"
#include "engine/async/Finally.h"

namespace Kas {

/// The data that both threads share. It outlives the CoreThread if the core does.
struct CoreThread::Exchange {
  static constexpr int32_t Over = -1;

  std::unique_ptr<uint8_t[]> Buffer{new uint8_t[BufferSize]};  // untouched pages cost nothing
  ConcurrentQueue<int32_t> NativeToMain, MainToNative;         // sizes of batches and answers
  std::atomic<bool> IsPaused = false;
  std::atomic<bool> IsClosed = false;
  std::string EndReason;

  static inline std::atomic<Exchange*> running = nullptr;
};

bool CoreThread::IsAnyRunning() { return Exchange::running; }

CoreThread::CoreThread(std::function<CoreEntry> core) : exchange_(std::make_shared<Exchange>()) {
  Exchange* expected = nullptr;
  if (!Exchange::running.compare_exchange_strong(expected, exchange_.get()))
    throw std::runtime_error("the core of the last run hasn't ended yet");
  LoggedOnce::Clear();

  try {
    thread_ = std::thread([core = std::move(core), exchange = exchange_] {
      Finally signalEnd([&] {
        Exchange::running = nullptr;
        exchange->NativeToMain.Enqueue(Exchange::Over);
      });
      try {
        int32_t result = core(exchange->Buffer.get(), BufferSize, Send, SpriteMemBlock, FontControlInfoMemBlock);
        exchange->EndReason = "KasDll finished, result = " + std::to_string(result);
      } catch (const std::exception& error) {
        exchange->EndReason = error.what();
      } catch (abi::__forced_unwind&) {
        exchange->EndReason = "the core ended its thread";
        throw;  // pthread_exit requires it
      } catch (...) {
        exchange->EndReason = "the core threw an unknown exception";
      }
    });
  } catch (...) {
    Exchange::running = nullptr;
    throw;
  }
}

CoreThread::~CoreThread() {
  Close();
  if (Wait(0) == Turn::Over) thread_.join();
  else thread_.detach();
}

/// Called by the core, from any thread of its own, but one call at a time.
int32_t CoreThread::Send(int32_t size) {
  auto* exchange = Exchange::running.load();
  if (!exchange || exchange->IsClosed) return -1;
  if (size < 0 || size > BufferSize) {
    LogOnce(LogLevel::Error,
            fmt::format("[Unicom] the core sent a batch of {} bytes; 0 to {} are allowed", size, BufferSize));
    return -1;
  }
  if (size == 0) return 0;

  exchange->NativeToMain.Enqueue(size);
  // Waits in short slices: if the whole program is suspended for long, only one slice counts as waiting.
  constexpr int slice = 1000;
  for (int waited = 0; waited < TimeoutMilliseconds;) {
    int wait = std::min(slice, TimeoutMilliseconds - waited);
    if (auto answer = exchange->MainToNative.DequeueWithin(wait)) return *answer;
    if (!exchange->IsPaused) waited += wait;
  }
  exchange->IsClosed = true;
  return -1;
}

CoreThread::Turn CoreThread::Wait(int milliseconds) {
  while (turn_ == Turn::Core) {
    auto size = exchange_->NativeToMain.DequeueWithin(milliseconds);
    if (!size) break;
    batchSize_ = *size;
    if (batchSize_ == Exchange::Over) turn_ = Turn::Over;
    else if (!exchange_->IsClosed) turn_ = Turn::Main;
  }
  return turn_;
}

std::span<const uint8_t> CoreThread::GetBatch() const { return {exchange_->Buffer.get(), size_t(batchSize_)}; }
std::span<uint8_t> CoreThread::GetBuffer() const { return {exchange_->Buffer.get(), size_t(BufferSize)}; }

void CoreThread::Answer(int32_t size) {
  if (turn_ != Turn::Main) throw std::logic_error("it is not the main thread's turn");
  turn_ = Turn::Core;
  exchange_->MainToNative.Enqueue(size);
}

void CoreThread::Close() {
  if (turn_ == Turn::Main) turn_ = Turn::Core;
  exchange_->IsClosed = true;
  exchange_->MainToNative.Enqueue(-1);
}

void CoreThread::SetPaused(bool isPaused) { exchange_->IsPaused = isPaused; }
const std::string& CoreThread::GetEndReason() const { return exchange_->EndReason; }

}  // namespace Kas
