#include "core/UnicomSerializer.h"

#include <bit>
#include <cstring>

#include "core/LogOnce.h"

namespace Kas {

static_assert(std::endian::native == std::endian::little);

static void WriteInt(std::span<char> buffer, size_t position, size_t value) {
  auto number = int32_t(value);
  std::memcpy(buffer.data() + position, &number, sizeof number);
}

static size_t SerializeMessage(std::span<char> buffer, const AnyMessage& message) {
  auto& name = message.GetType().Name;
  size_t bodyOffset = 12 + name.size();
  if (buffer.size() < bodyOffset) throw MessageError("no room left for the core's answer");
  size_t bodyLength = WriteTo(message.GetType(), message.Get(), buffer.subspan(bodyOffset));
  WriteInt(buffer, 0, name.size() + bodyLength + 8);
  WriteInt(buffer, 4, name.size());
  std::memcpy(buffer.data() + 8, name.data(), name.size());
  WriteInt(buffer, 8 + name.size(), bodyLength);
  return bodyOffset + bodyLength;
}

size_t UnicomSerializer::SerializeMessageList(std::span<char> buffer, const std::vector<AnyMessage>& messages) {
  size_t offset = 0;
  for (auto& message : messages) try {
      offset += SerializeMessage(buffer.subspan(offset), message);
    } catch (const std::exception& error) {
      Log::Error("[Unicom] {} isn't sent: {}", message.GetType().Name, error.what());
    }
  return offset;
}

AnyMessage BatchReader::Read() {
  while (!rest_.empty()) {
    auto name = ReadDelimited();
    auto body = name ? ReadDelimited() : std::nullopt;
    if (!body) {
      LogOnce(LogLevel::Error, fmt::format("[Unicom] the core's batch is damaged: {} bytes are skipped", rest_.size()));
      break;
    }
    auto* type = MessageType::Find(*name);
    if (!type) {
      LogOnce(LogLevel::Error, fmt::format("[Unicom] the core sent the unknown message '{}'", name->substr(0, 80)));
      continue;
    }
    try {
      if (body->size() > MaxLength) throw MessageError("it is too long");
      AnyMessage message(*type);
      MergeFrom(*type, message.Get(), *body);
      return message;
    } catch (const std::exception& error) {
      LogOnce(LogLevel::Error, fmt::format("[Unicom] {} is skipped: {}", type->Name, error.what()));
    }
  }
  return {};
}

std::optional<std::string_view> BatchReader::ReadDelimited() {
  int32_t length;
  if (rest_.size() < sizeof length) return std::nullopt;
  std::memcpy(&length, rest_.data(), sizeof length);
  if (length < 0 || size_t(length) > rest_.size() - sizeof length) return std::nullopt;
  auto bytes = rest_.substr(sizeof length, size_t(length));
  rest_.remove_prefix(sizeof length + bytes.size());
  return bytes;
}

}  // namespace Kas
