#pragma once

#include <span>
#include <stdexcept>

#include "protocol/MessageType.h"

namespace Kas {

/// Input that isn't a valid message: truncated, too long or wrongly nested.
struct MessageError : std::runtime_error {
  using runtime_error::runtime_error;
};

/// Reads fields into a message. What was read before an error stays.
void MergeFrom(const MessageType& type, void* message, std::string_view input);

/// Returns the encoded message, valid until the thread's next call.
std::string_view Encode(const MessageType& type, const void* message);

/// Writes into a region and returns the length used. Throws if the region is too small.
size_t WriteTo(const MessageType& type, const void* message, std::span<char> region);

template <class M>
const M& DefaultInstance() {
  static const M instance{};
  return instance;
}
template <class M>
void MergeFrom(M& message, std::string_view input) {
  MergeFrom(M::GetMessageType(), &message, input);
}
template <class M>
M ParseFrom(std::string_view input) {
  M message{};
  MergeFrom(message, input);
  return message;
}
template <class M>
size_t WriteTo(const M& message, std::span<char> region) {
  return WriteTo(M::GetMessageType(), &message, region);
}
template <class M>
size_t SerializedSize(const M& message) {
  return Encode(M::GetMessageType(), &message).size();
}
template <class M>
std::string Dump(const M& message) {
  return std::string(Encode(M::GetMessageType(), &message));
}

}  // namespace Kas
