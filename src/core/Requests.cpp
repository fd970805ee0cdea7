#include "core/Requests.h"

#include <utility>

namespace Kas {

void Requests::Open() {
  pending.clear();
  isOpen = true;
}

void Requests::Close() {
  pending.clear();
  isOpen = false;
}

void Requests::Write(AnyMessage request) {
  if (Watcher) Watcher(request);
  if (isOpen) pending.push_back(std::move(request));
}

std::vector<AnyMessage> Requests::TakeAll() { return std::exchange(pending, {}); }

}  // namespace Kas
