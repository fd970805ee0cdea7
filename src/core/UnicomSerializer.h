#pragma once

#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "protocol/AnyMessage.h"

namespace Kas {

/// The format of the messages between the program and the core: records one after the other, each with the length and
/// bytes of its name, and the length and bytes of its body. Lengths are 32-bit and little-endian. Only records that go
/// to the core begin with the length of the whole record.
namespace UnicomSerializer {

/// Writes the messages, and returns the length used. A message that doesn't fit or can't be encoded is logged and left
/// out.
size_t SerializeMessageList(std::span<char> buffer, const std::vector<AnyMessage>& messages);

}  // namespace UnicomSerializer

/// Reads what the core sent. A record that can't be decoded is logged and skipped.
class BatchReader {
 public:
  static constexpr int32_t MaxLength = 1 << 20;  // of a name or a body

  explicit BatchReader(std::string_view batch) : rest_(batch) {}
  /// The next message, or none at the end.
  AnyMessage Read();

 private:
  std::optional<std::string_view> ReadDelimited();
  std::string_view rest_;
};

}  // namespace Kas
