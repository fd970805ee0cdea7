#pragma once

#include <utility>

namespace Kas {

/// Calls a function at the end of a scope. In a task, the scope also ends when the task's owner is disabled, so that no
/// lock is left behind:
///   Finally unlock([] { ScreenLocker::Unlock(); });
template <class Call>
class Finally {
 public:
  explicit Finally(Call call) : call_(std::move(call)) {}
  ~Finally() { call_(); }
  Finally(const Finally&) = delete;

 private:
  Call call_;
};

}  // namespace Kas
