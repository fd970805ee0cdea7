#pragma once

#include <cstring>

#include "protocol/Codec.h"

namespace Kas {

/// Returns a message as a core writes it.
inline std::string MakeRecord(const std::string& name, std::string_view body) {
  std::string record(8 + name.size() + body.size(), 0);
  auto put = [&](size_t at, size_t length) {
    auto number = int32_t(length);
    std::memcpy(record.data() + at, &number, sizeof number);
  };
  put(0, name.size());
  name.copy(record.data() + 4, name.size());
  put(4 + name.size(), body.size());
  body.copy(record.data() + 8 + name.size(), body.size());
  return record;
}
template <class M>
std::string MakeRecord(const M& message) {
  return MakeRecord(M::GetMessageType().Name, Dump(message));
}

struct AnswerRecord {
  std::string Name, Body;
};

/// Returns the records that a core finds in its buffer.
inline std::vector<AnswerRecord> ReadAnswer(const void* buffer, int32_t size) {
  std::vector<AnswerRecord> records;
  auto* start = static_cast<const char*>(buffer);
  auto readLength = [](const char* at) {
    int32_t number;
    std::memcpy(&number, at, sizeof number);
    return size_t(number);
  };
  for (auto* at = start; at < start + size; at += 4 + readLength(at)) {
    auto nameLength = readLength(at + 4), bodyLength = readLength(at + 8 + nameLength);
    if (readLength(at) != 8 + nameLength + bodyLength) throw std::runtime_error("the record has a wrong length");
    records.push_back({{at + 8, nameLength}, {at + 12 + nameLength, bodyLength}});
  }
  return records;
}

}  // namespace Kas
