#pragma once

#include <array>
#include <bit>
#include <span>
#include <type_traits>

#include "protocol/MessageType.h"

/// Registers a message. Use it once for each, in the source file of its namespace.
#define REGISTER_MESSAGE(T)                                        \
  template const MessageType& Message<struct T>::GetMessageType(); \
  static const MessageEntry JOINED(entry, __LINE__)(T::GetMessageType)
#define JOINED(a, b) JOINED_TEXT(a, b)
#define JOINED_TEXT(a, b) a##b

namespace Kas {

/// Adds a message class to the list of all.
class MessageEntry {
 public:
  explicit MessageEntry(const MessageType& (*get)());

 private:
  friend MessageType;
  const MessageType& (*get_)();
  MessageEntry* next_;
  static inline constinit MessageEntry* first = nullptr;
};

// Separate code for each message class would take long to compile. Instead, constants describe the classes, and
// functions that are compiled only once read these.

struct FieldEntry {
  MessageField Field;  // without its offset and type
  const MessageType& (*GetType)() = nullptr;
};
MessageType DescribeMessage(std::string_view signature, size_t size, std::shared_ptr<void> (*create)(),
                            std::span<const FieldEntry> entries, const size_t* offsets);
std::shared_ptr<void> Share(void* message, void (*destroy)(void*));

template <class T>
const char* GetSignature() {
  return __PRETTY_FUNCTION__;
}

template <class T>
inline constexpr bool isList = false;
template <class T>
inline constexpr bool isList<std::vector<T>> = true;

template <class T>
constexpr FieldKind KindOf(const T*) {
  if constexpr (std::is_same_v<T, bool>) return FieldKind::Bool;
  else if constexpr (std::is_same_v<T, float>) return FieldKind::Float;
  else if constexpr (std::is_same_v<T, int64_t>) return FieldKind::Int64;
  else if constexpr (std::is_same_v<T, std::string>) return FieldKind::Text;
  else if constexpr (std::is_same_v<T, int32_t> || std::is_enum_v<T>) return FieldKind::Int32;
  else return FieldKind::Message;
}
template <class T>
constexpr FieldKind KindOf(const std::vector<T>*) {
  return KindOf(static_cast<const T*>(nullptr));
}

template <class T, class List = std::vector<T>>
inline constexpr ListAccess listAccess{
    [](void* list, size_t count) { static_cast<List*>(list)->reserve(count); },
    [](void* list) -> void* { return &static_cast<List*>(list)->emplace_back(); },
    [](const void* list) { return reinterpret_cast<const char*>(static_cast<const List*>(list)->data()); },
    [](const void* list) { return static_cast<const List*>(list)->size(); }};

template <class Member, class T, class Value>
constexpr FieldEntry DescribeField(Value T::*) {
  static_assert(!std::is_enum_v<Value> || sizeof(Value) == 4);
  constexpr auto kind = KindOf(static_cast<const Value*>(nullptr));
  MessageField field{Member::Name, Member::Number, kind, isList<Value>, 0};
  if constexpr (kind != FieldKind::Message) return {field};
  else if constexpr (isList<Value>) {
    field.List = &listAccess<typename Value::value_type>;
    return {field, &Value::value_type::GetMessageType};
  } else return {field, &Value::GetMessageType};
}

template <class T>
std::shared_ptr<void> CreateShared() {
  return Share(new T{}, [](void* message) { delete static_cast<T*>(message); });
}

template <class T, class... Members>
MessageType DescribeMessage(MemberList<Members...>) {
  static constexpr std::array<FieldEntry, sizeof...(Members)> fields{
      DescribeField<Members>(Members::template Pointer<T>)...};
  // GCC and Clang store a pointer to a member as its offset.
  const std::array<size_t, sizeof...(Members)> offsets{std::bit_cast<size_t>(Members::template Pointer<T>)...};
  return DescribeMessage(GetSignature<T>(), sizeof(T), &CreateShared<T>, fields, offsets.data());
}

template <class T>
const MessageType& Message<T>::GetMessageType() {
  static const auto type = DescribeMessage<T>(decltype(std::declval<T>().ListedMembers(lastLine))());
  return type;
}

}  // namespace Kas
