#include "protocol/Handlers.h"

#include <unordered_map>

namespace Kas {

static auto& GetHandlers() {
  static std::unordered_map<const MessageType*, Handlers::Handler> handlers;
  return handlers;
}

bool Handlers::Add(const MessageType& type, Handler handler) {
  GetHandlers().insert_or_assign(&type, std::move(handler));
  return true;
}

const Handlers::Handler* Handlers::Find(const MessageType& type) {
  auto handler = GetHandlers().find(&type);
  return handler == GetHandlers().end() ? nullptr : &handler->second;
}

}  // namespace Kas
