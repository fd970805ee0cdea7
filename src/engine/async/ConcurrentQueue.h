#pragma once

#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <vector>

namespace Kas {

struct TimeoutError : std::runtime_error {
  using runtime_error::runtime_error;
};

/// A first-in first-out queue between threads, which holds at most `limit` items if that is above 0. Time-outs are in
/// milliseconds; with a negative one, a call waits for as long as it takes.
template <class T>
class ConcurrentQueue {
 public:
  explicit ConcurrentQueue(int limit = 0) : limit_(limit) {}
  explicit ConcurrentQueue(std::vector<T> items) : queue_(items.begin(), items.end()) {}

  void Enqueue(T item, int timeout = -1) {
    std::unique_lock lock(mutex_);
    if (!WaitFor(lock, hasRoom_, timeout, [this] { return HasRoom(); })) throw TimeoutError("timeout enqueue");
    Append(std::move(item), lock);
  }
  T Dequeue(int timeout = -1) {
    if (auto item = DequeueWithin(timeout)) return std::move(*item);
    throw TimeoutError("timeout dequeue");
  }
  /// Waits for the next item. Returns none if it doesn't come in time.
  std::optional<T> DequeueWithin(int timeout) {
    std::unique_lock lock(mutex_);
    if (!WaitFor(lock, hasItem_, timeout, [this] { return !queue_.empty(); })) return std::nullopt;
    std::optional<T> item(std::move(queue_.front()));
    queue_.pop_front();
    hasRoom_.notify_one();
    return item;
  }

  bool TryEnqueue(T item) {
    std::unique_lock lock(mutex_);
    if (!HasRoom()) return false;
    Append(std::move(item), lock);
    return true;
  }
  std::optional<T> TryDequeue() { return DequeueWithin(0); }

  T Peek() const {
    std::lock_guard lock(mutex_);
    if (queue_.empty()) throw std::logic_error("the queue is empty");
    return queue_.front();
  }
  int Count() const {
    std::lock_guard lock(mutex_);
    return int(queue_.size());
  }
  void Clear() {
    std::lock_guard lock(mutex_);
    queue_.clear();
    hasRoom_.notify_all();
  }
  std::vector<T> CopyToArray() const {
    std::lock_guard lock(mutex_);
    return {queue_.begin(), queue_.end()};
  }

 private:
  bool HasRoom() const { return limit_ <= 0 || int(queue_.size()) < limit_; }
  /// Adds an item. Unlocks before it notifies a waiting thread, which needs the lock itself.
  void Append(T item, std::unique_lock<std::mutex>& lock) {
    queue_.push_back(std::move(item));
    lock.unlock();
    hasItem_.notify_one();
  }
  template <class Condition>
  static bool WaitFor(std::unique_lock<std::mutex>& lock, std::condition_variable& change, int timeout,
                      Condition isMet) {
    if (timeout >= 0) return change.wait_for(lock, std::chrono::milliseconds(timeout), isMet);
    change.wait(lock, isMet);
    return true;
  }

  const int limit_ = 0;
  mutable std::mutex mutex_;
  std::condition_variable hasItem_, hasRoom_;
  std::deque<T> queue_;
};

}  // namespace Kas
