#include "engine/async/Promise.h"

#include "engine/Log.h"

namespace Kas {

std::exception_ptr MakeError(std::string message) { return std::make_exception_ptr(std::runtime_error(message)); }

PromiseState::~PromiseState() {
  if (!error_ || isErrorTaken_) return;
  try {
    std::rethrow_exception(error_);
  } catch (const std::exception& error) {
    Log::Exception(error);
  }
}

void PromiseState::Resolve() {
  if (!IsPending()) return;
  isResolved_ = true;
  Settle();
}

void PromiseState::Reject(std::exception_ptr error) {
  if (!IsPending()) return;
  error_ = std::move(error);
  Settle();
}

void PromiseState::Handle(std::function<void()> resolved, std::function<void(std::exception_ptr)> rejected) {
  auto self = shared_from_this();
  if (isResolved_) resolved();
  else if (error_) rejected(TakeError());
  else handlers_.push_back({std::move(resolved), std::move(rejected)});
}

void PromiseState::Settle() {
  auto self = shared_from_this();
  for (auto& handler : std::exchange(handlers_, {})) isResolved_ ? handler.Resolved() : handler.Rejected(TakeError());
}

}  // namespace Kas
