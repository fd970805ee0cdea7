#pragma once

#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "protocol/AnyMessage.h"

namespace Kas {

/// The form in which messages cross the link: records back to back, each a name and a body with their lengths, which
/// are 32-bit and little-endian. Only what goes to the core has the length of the whole record in front.
namespace UnicomSerializer {

/// Writes the messages and returns the length used. One that has no room or can't be encoded is logged and left out.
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
  std::optional<std::string_view> ReadText();
  std::string_view rest_;
};

}  // namespace Kas
