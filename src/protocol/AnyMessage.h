#pragma once

#include "protocol/Codec.h"

namespace Kas {

/// A message whose class is known only at run time. Copies share it.
class AnyMessage {
 public:
  AnyMessage() = default;
  explicit AnyMessage(const MessageType& type) : type_(&type), message_(type.Create()) {}
  template <class M>
  AnyMessage(std::shared_ptr<M> message) : type_(&M::GetMessageType()), message_(std::move(message)) {}

  template <class M>
  static AnyMessage Copy(const M& message) {
    return std::make_shared<M>(message);
  }

  explicit operator bool() const { return type_; }
  const MessageType& GetType() const { return *type_; }
  void* Get() const { return message_.get(); }

  /// Returns the message as an M, or none if it is of another class.
  template <class M>
  std::shared_ptr<M> As() const {
    return type_ == &M::GetMessageType() ? std::static_pointer_cast<M>(message_) : nullptr;
  }

 private:
  const MessageType* type_ = nullptr;
  std::shared_ptr<void> message_;
};

}  // namespace Kas
