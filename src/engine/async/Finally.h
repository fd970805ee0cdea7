#pragma once

#include <utility>

namespace Kas {

/// Runs a call at the end of a scope. In a task that is also when its owner goes off, so what the task took is given
/// back:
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
