#include "protocol/Codec.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <utility>

namespace Kas {

namespace {

constexpr int maxDepth = 64;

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

/// Whether a varint has more bytes behind this one.
constexpr bool HasContinuation(char byte) { return byte & 0x80; }

/// The bytes that are left to read. They are passed by value, so that they stay in registers.
struct Input {
  const char *Begin, *End;

  Input(std::string_view bytes) : Begin(bytes.data()), End(Begin + bytes.size()) {}
  bool IsEmpty() const { return Begin == End; }

  uint64_t ReadVarint() {
    if (!IsEmpty() && !HasContinuation(*Begin)) return uint64_t(*Begin++);  // most are short
    if (End - Begin >= 3 && (!HasContinuation(Begin[1]) || !HasContinuation(Begin[2]))) return ReadShortVarint();
    auto [value, after] = ReadLongVarint(Begin, End);
    Begin = after;
    return value;
  }
  std::string_view Read(size_t length) {
    if (length > size_t(End - Begin)) throw MessageError("the message is cut off");
    return {std::exchange(Begin, Begin + length), length};
  }
  std::string_view ReadDelimited() {
    auto length = int32_t(ReadVarint());
    if (length < 0) throw MessageError("a length in the message is negative");
    return Read(size_t(length));
  }
  /// Skips a tag if it comes next. Returns whether it did.
  bool ConsumeTag(uint32_t tag) {
    auto rest = *this;
    if (IsEmpty() || uint32_t(rest.ReadVarint()) != tag) return false;
    *this = rest;
    return true;
  }

 private:
  struct LongVarint {
    uint64_t Value;
    const char* After;
  };
  static LongVarint ReadLongVarint(const char* at, const char* end);
  uint64_t ReadShortVarint() {  // of two or three bytes
    uint64_t value = uint64_t(Begin[0] & 0x7F) | uint64_t(Begin[1] & 0x7F) << 7;
    if (HasContinuation(Begin[1])) value |= uint64_t(Begin[2]) << 14;
    Begin += HasContinuation(Begin[1]) ? 3 : 2;
    return value;
  }
};

Input::LongVarint Input::ReadLongVarint(const char* at, const char* end) {
  uint64_t value = 0;
  for (int shift = 0; shift < 70; shift += 7) {
    if (at == end) throw MessageError("the message is cut off");
    auto byte = uint8_t(*at++);
    value |= uint64_t(byte & 0x7F) << shift;
    if (byte < 0x80) return {value, at};
  }
  throw MessageError("a number in the message is too long");
}

Input Skip(Input input, uint32_t tag, int depth);

Input SkipGroup(Input input, uint32_t endTag, int depth) {
  if (depth > maxDepth) throw MessageError("the message is nested too deeply");
  for (;;) {
    auto tag = uint32_t(input.ReadVarint());
    if (tag == endTag) return input;
    if (tag == 0) throw MessageError("the message has an invalid tag");
    if ((tag & 7) == EndGroup) throw MessageError("the message has an invalid end tag");
    input = Skip(input, tag, depth);
  }
}

Input Skip(Input input, uint32_t tag, int depth) {
  switch (tag & 7) {
    case Varint:
      input.ReadVarint();
      return input;
    case Fixed64:
      input.Read(8);
      return input;
    case Delimited:
      input.ReadDelimited();
      return input;
    case StartGroup:
      return SkipGroup(input, tag - StartGroup + EndGroup, depth + 1);
    case Fixed32:
      input.Read(4);
      return input;
    default:
      throw MessageError("the message has an invalid wire type");
  }
}

void ReadMessage(const MessageType& type, void* message, Input input, int depth);

int32_t ReadInt(Input& input) { return int32_t(input.ReadVarint()); }
bool ReadBool(Input& input) { return input.ReadVarint() != 0; }
float ReadFloat(Input& input) { return Load<float>(input.Read(4).data()); }

[[gnu::always_inline]] inline void ReadValue(const MessageField& field, void* value, Input& input, int depth) {
  switch (field.Kind) {
    case FieldKind::Int32:
      return Store(value, ReadInt(input));
    case FieldKind::Int64:
      return Store(value, input.ReadVarint());
    case FieldKind::Float:
      return Store(value, ReadFloat(input));
    case FieldKind::Bool:
      return Store(value, ReadBool(input));
    case FieldKind::Text:
      static_cast<std::string*>(value)->assign(input.ReadDelimited());
      return;
    case FieldKind::Message:
      if (auto bytes = input.ReadDelimited(); !bytes.empty()) ReadMessage(*field.Type, value, bytes, depth + 1);
      return;
  }
}

/// Reads an element and all that directly follow it with the same tag, or packed elements up to the input's end.
template <class T, class Read>
Input ReadNumbers(void* list, Input input, uint32_t tag, bool isPacked, Read read) {
  auto& numbers = *static_cast<std::vector<T>*>(list);
  if constexpr (!std::is_same_v<T, bool>)  // bools start with room for 64; GCC 14 wrongly warns about their reserve()
    if (numbers.empty()) numbers.reserve(16);
  do numbers.push_back(read(input));
  while (isPacked ? !input.IsEmpty() : input.ConsumeTag(tag));
  return input;
}

Input ReadNumbers(const MessageField& field, void* list, Input input, bool isPacked) {
  if (field.Kind == FieldKind::Int32) return ReadNumbers<int32_t>(list, input, field.Tag, isPacked, ReadInt);
  if (field.Kind == FieldKind::Float) return ReadNumbers<float>(list, input, field.Tag, isPacked, ReadFloat);
  return ReadNumbers<bool>(list, input, field.Tag, isPacked, ReadBool);
}

/// Counts the elements that directly follow one another.
size_t CountMessages(Input input, uint32_t tag) {
  size_t count = 0;
  try {
    do input.ReadDelimited();
    while (++count, input.ConsumeTag(tag));
  } catch (const MessageError&) {  // thrown again when the elements are read
  }
  return count;
}

Input ReadMessages(const MessageField& field, void* list, Input input, int depth) {
  if (field.List->Count(list) == 0) field.List->Reserve(list, CountMessages(input, field.Tag));
  do ReadValue(field, field.List->Append(list), input, depth);
  while (input.ConsumeTag(field.Tag));
  return input;
}

void ReadMessage(const MessageType& type, void* message, Input input, int depth) {
  while (!input.IsEmpty()) {
    auto tag = uint32_t(input.ReadVarint());
    auto* field = type.FindField(tag >> 3);
    if (field && field->Tag == tag) {
      auto* value = field->GetPointer(message);
      if (!field->IsList) ReadValue(*field, value, input, depth);
      else if (field->Kind == FieldKind::Message) input = ReadMessages(*field, value, input, depth);
      else input = ReadNumbers(*field, value, input, false);
    } else if (field && field->IsList && (tag & 7) == Delimited) {
      if (auto packed = input.ReadDelimited(); !packed.empty())
        ReadNumbers(*field, field->GetPointer(message), packed, true);
    } else if (tag == 0) {
      throw MessageError("the message has an invalid tag");
    } else if ((tag & 7) == EndGroup) {
      if (depth == 0) return;
      throw MessageError("the message has an invalid end tag");
    } else {
      input = Skip(input, tag, depth);
    }
  }
}

/// Writes from back to front, so that each part's length is already known when it has to be written.
class Writer {
 public:
  std::string_view Write(const MessageType& type, const void* message) {
    start_ = buffer_.size();
    WriteMessage(type, message);
    return std::string_view(buffer_).substr(start_);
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
  char* Prepend(size_t length) {
    if (length > start_) MakeRoom(length);
    return buffer_.data() + (start_ -= length);
  }
  void MakeRoom(size_t length);

  std::string buffer_;
  size_t start_ = 0;  // where the message begins so far
};

void Writer::MakeRoom(size_t length) {
  size_t used = buffer_.size() - start_;
  std::string larger(std::max<size_t>(4096, 2 * (used + length)), 0);
  std::copy_n(buffer_.end() - ptrdiff_t(used), used, larger.end() - ptrdiff_t(used));
  buffer_ = std::move(larger);
  start_ = buffer_.size() - used;
}

void Writer::Write(std::string_view bytes) { std::copy(bytes.begin(), bytes.end(), Prepend(bytes.size())); }

void Writer::WriteVarint(uint64_t value) {
  if (value < 0x80) {
    *Prepend(1) = char(value);
    return;
  }
  auto* at = Prepend(size_t(std::bit_width(value) + 6) / 7);
  for (; value >= 0x80; value >>= 7) *at++ = char(value | 0x80);
  *at = char(value);
}

void Writer::WriteNumber(const MessageField& field, uint64_t value) {
  WriteVarint(value);
  WriteVarint(field.Tag);
}

void Writer::WriteFloat(const MessageField& field, float value) {
  Store(Prepend(4), value);
  WriteVarint(field.Tag);
}

void Writer::WriteSubMessage(const MessageField& field, const void* message) {
  size_t sizeBefore = buffer_.size() - start_;
  WriteMessage(*field.Type, message);
  WriteVarint(buffer_.size() - start_ - sizeBefore);
  WriteVarint(field.Tag);
}

void Writer::WriteMessage(const MessageType& type, const void* message) {
  for (auto field = type.Fields.rbegin(); field != type.Fields.rend(); ++field) {
    if (field->IsList) WriteList(*field, field->GetPointer(message));
    else WriteField(*field, field->GetPointer(message));
  }
}

/// Numbers at 0 and empty strings are left out; messages are always written.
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

void MergeFrom(const MessageType& type, void* message, std::string_view input) { ReadMessage(type, message, input, 0); }

std::string_view Encode(const MessageType& type, const void* message) {
  // The writer is on the heap, since code in a shared library looks up a thread-local object at every access.
  thread_local auto writer = std::make_unique<Writer>();
  return writer->Write(type, message);
}

size_t WriteTo(const MessageType& type, const void* message, std::span<char> region) {
  auto bytes = Encode(type, message);
  if (bytes.size() > region.size()) throw MessageError("there is too little room for a message");
  std::copy(bytes.begin(), bytes.end(), region.begin());
  return bytes.size();
}

}  // namespace Kas
