#include "protocol/Codec.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace Kas {

namespace {

enum WireType { Varint, Fixed64, Delimited, StartGroup, EndGroup, Fixed32 };

constexpr int maxDepth = 64;

constexpr WireType wireTypes[] = {Varint, Varint, Fixed32, Varint, Delimited, Delimited};  // by FieldKind
constexpr uint32_t TagOf(int number, WireType type) { return uint32_t(number) << 3 | type; }
constexpr uint32_t TagOf(const MessageField& field) { return TagOf(field.Number, wireTypes[int(field.Kind)]); }

template <class T>
T Load(const void* from) {
  T value;
  std::memcpy(&value, from, sizeof value);
  return value;
}
template <class T>
void Store(void* to, T value) {
  std::memcpy(to, &value, sizeof value);
}

class Reader {
 public:
  explicit Reader(std::string_view input) : at_(input.data()), end_(at_ + input.size()) {}

  void ReadMessage(const MessageType& type, void* message, int depth = 0);

 private:
  uint64_t ReadVarint();
  std::string_view Read(size_t length);
  std::string_view ReadDelimited();
  const MessageField* FindField(const MessageType& type, uint32_t tag, size_t& next);
  void ReadField(const MessageField& field, void* value, int depth);
  void ReadElement(const MessageField& field, void* list, int depth);
  void Skip(uint32_t tag, int depth);
  void SkipGroup(uint32_t endTag, int depth);

  const char *at_, *end_;
};

uint64_t Reader::ReadVarint() {
  if (at_ != end_ && *at_ >= 0) return uint64_t(*at_++);  // most are short
  uint64_t value = 0;
  for (int shift = 0; shift < 70; shift += 7) {
    if (at_ == end_) throw MessageError("the message is cut off");
    auto byte = uint8_t(*at_++);
    value |= uint64_t(byte & 0x7F) << shift;
    if (byte < 0x80) return value;
  }
  throw MessageError("a number in the message is too long");
}

std::string_view Reader::Read(size_t length) {
  if (length > size_t(end_ - at_)) throw MessageError("the message is cut off");
  return {std::exchange(at_, at_ + length), length};
}

std::string_view Reader::ReadDelimited() {
  auto length = int32_t(ReadVarint());
  if (length < 0) throw MessageError("a length in the message is negative");
  return Read(size_t(length));
}

/// Fields mostly come in their order, so the search goes on from the last one found.
const MessageField* Reader::FindField(const MessageType& type, uint32_t tag, size_t& next) {
  auto fits = [&](const MessageField& field) {
    return TagOf(field) == tag || (field.IsList && TagOf(field.Number, Delimited) == tag);
  };
  for (size_t count = type.Fields.size(), i = 0; i < count; ++i, ++next) {
    if (next >= count) next = 0;
    if (fits(type.Fields[next])) return &type.Fields[next];
  }
  return nullptr;
}

void Reader::ReadMessage(const MessageType& type, void* message, int depth) {
  size_t next = 0;
  while (at_ != end_) {
    auto tag = uint32_t(ReadVarint());
    if (tag == 0) throw MessageError("the message has an invalid tag");
    if ((tag & 7) == EndGroup) {
      if (depth == 0) return;
      throw MessageError("the message has an invalid end tag");
    }
    auto* field = FindField(type, tag, next);
    if (!field) Skip(tag, depth);
    else if (!field->IsList) ReadField(*field, field->In(message), depth);
    else if (tag == TagOf(*field)) ReadElement(*field, field->In(message), depth);
    else
      for (Reader packed(ReadDelimited()); packed.at_ != packed.end_;)
        packed.ReadElement(*field, field->In(message), depth);
  }
}

void Reader::ReadField(const MessageField& field, void* value, int depth) {
  switch (field.Kind) {
    case FieldKind::Int32:
      return Store(value, int32_t(ReadVarint()));
    case FieldKind::Int64:
      return Store(value, ReadVarint());
    case FieldKind::Float:
      return Store(value, Load<float>(Read(4).data()));
    case FieldKind::Bool:
      return Store(value, ReadVarint() != 0);
    case FieldKind::Text:
      static_cast<std::string*>(value)->assign(ReadDelimited());
      return;
    case FieldKind::Message:
      return Reader(ReadDelimited()).ReadMessage(*field.Type, value, depth + 1);
  }
}

void Reader::ReadElement(const MessageField& field, void* list, int depth) {
  switch (field.Kind) {
    case FieldKind::Int32:
      static_cast<std::vector<int32_t>*>(list)->push_back(int32_t(ReadVarint()));
      return;
    case FieldKind::Float:
      static_cast<std::vector<float>*>(list)->push_back(Load<float>(Read(4).data()));
      return;
    case FieldKind::Bool:
      static_cast<std::vector<bool>*>(list)->push_back(ReadVarint() != 0);
      return;
    default:
      return ReadField(field, field.List->Append(list), depth);
  }
}

void Reader::Skip(uint32_t tag, int depth) {
  switch (tag & 7) {
    case Varint:
      ReadVarint();
      return;
    case Fixed64:
      Read(8);
      return;
    case Delimited:
      ReadDelimited();
      return;
    case StartGroup:
      return SkipGroup(tag - StartGroup + EndGroup, depth + 1);
    case Fixed32:
      Read(4);
      return;
    default:
      throw MessageError("the message has an invalid wire type");
  }
}

void Reader::SkipGroup(uint32_t endTag, int depth) {
  if (depth > maxDepth) throw MessageError("the message is nested too deeply");
  for (;;) {
    auto tag = uint32_t(ReadVarint());
    if (tag == endTag) return;
    if (tag == 0) throw MessageError("the message has an invalid tag");
    if ((tag & 7) == EndGroup) throw MessageError("the message has an invalid end tag");
    Skip(tag, depth);
  }
}

/// Writes from back to front, so that each part's length is known when its turn comes.
class Writer {
 public:
  std::string_view Write(const MessageType& type, const void* message) {
    at_ = buffer_.size();
    WriteMessage(type, message);
    return std::string_view(buffer_).substr(at_);
  }

 private:
  void WriteMessage(const MessageType& type, const void* message);
  void WriteField(const MessageField& field, const void* value);
  void WriteList(const MessageField& field, const void* list);
  void WriteNumber(const MessageField& field, uint64_t value);
  void WriteFloat(const MessageField& field, float value);
  void WriteSubMessage(const MessageField& field, const void* message);
  void WriteVarint(uint64_t value);
  void Write(std::string_view bytes);
  void MakeRoom(size_t length);

  std::string buffer_;
  size_t at_ = 0;  // where the message begins so far
};

void Writer::MakeRoom(size_t length) {
  if (length <= at_) return;
  size_t used = buffer_.size() - at_;
  std::string larger(std::max<size_t>(4096, 2 * (used + length)), 0);
  std::copy_n(buffer_.end() - ptrdiff_t(used), used, larger.end() - ptrdiff_t(used));
  buffer_ = std::move(larger);
  at_ = buffer_.size() - used;
}

void Writer::Write(std::string_view bytes) {
  MakeRoom(bytes.size());
  at_ -= bytes.size();
  std::copy(bytes.begin(), bytes.end(), buffer_.begin() + ptrdiff_t(at_));
}

void Writer::WriteVarint(uint64_t value) {
  char bytes[10];
  size_t count = 0;
  for (; value >= 0x80; value >>= 7) bytes[count++] = char(value | 0x80);
  bytes[count++] = char(value);
  Write({bytes, count});
}

void Writer::WriteNumber(const MessageField& field, uint64_t value) {
  WriteVarint(value);
  WriteVarint(TagOf(field));
}

void Writer::WriteFloat(const MessageField& field, float value) {
  char bytes[4];
  Store(bytes, value);
  Write({bytes, 4});
  WriteVarint(TagOf(field));
}

void Writer::WriteSubMessage(const MessageField& field, const void* message) {
  size_t end = buffer_.size() - at_;
  WriteMessage(*field.Type, message);
  WriteVarint(buffer_.size() - at_ - end);
  WriteVarint(TagOf(field));
}

void Writer::WriteMessage(const MessageType& type, const void* message) {
  for (auto field = type.Fields.rbegin(); field != type.Fields.rend(); ++field) {
    if (field->IsList) WriteList(*field, field->In(message));
    else WriteField(*field, field->In(message));
  }
}

/// Numbers at 0 and empty texts are left out; messages are always written.
void Writer::WriteField(const MessageField& field, const void* value) {
  switch (field.Kind) {
    case FieldKind::Int32:
      if (auto number = Load<int32_t>(value)) WriteNumber(field, uint64_t(int64_t(number)));
      break;
    case FieldKind::Int64:
      if (auto number = Load<uint64_t>(value)) WriteNumber(field, number);
      break;
    case FieldKind::Float:
      if (auto number = Load<float>(value); number != 0) WriteFloat(field, number);
      break;
    case FieldKind::Bool:
      if (Load<bool>(value)) WriteNumber(field, 1);
      break;
    case FieldKind::Text:
      if (auto& text = *static_cast<const std::string*>(value); !text.empty()) {
        Write(text);
        WriteNumber(field, text.size());
      }
      break;
    case FieldKind::Message:
      WriteSubMessage(field, value);
      break;
  }
}

/// Every element is written with its own tag, zeros too.
void Writer::WriteList(const MessageField& field, const void* list) {
  auto writeAll = [](auto& elements, auto&& write) { std::for_each(elements.rbegin(), elements.rend(), write); };
  switch (field.Kind) {
    case FieldKind::Int32:
      return writeAll(*static_cast<const std::vector<int32_t>*>(list),
                      [&](int32_t value) { WriteNumber(field, uint64_t(int64_t(value))); });
    case FieldKind::Bool:
      return writeAll(*static_cast<const std::vector<bool>*>(list), [&](bool value) { WriteNumber(field, value); });
    case FieldKind::Float:
      return writeAll(*static_cast<const std::vector<float>*>(list), [&](float value) { WriteFloat(field, value); });
    default: {
      auto* elements = field.List->Data(list);
      for (size_t i = field.List->Count(list); i-- > 0;) WriteSubMessage(field, elements + i * field.Type->Size);
    }
  }
}

}  // namespace

void MergeFrom(const MessageType& type, void* message, std::string_view input) {
  Reader(input).ReadMessage(type, message);
}

std::string_view Encode(const MessageType& type, const void* message) {
  thread_local Writer writer;
  return writer.Write(type, message);
}

size_t WriteTo(const MessageType& type, const void* message, std::span<char> region) {
  auto bytes = Encode(type, message);
  if (bytes.size() > region.size()) throw MessageError("there is too little room for a message");
  std::copy(bytes.begin(), bytes.end(), region.begin());
  return bytes.size();
}

}  // namespace Kas
