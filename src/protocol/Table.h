#pragma once

#include <type_traits>

#include "protocol/MessageType.h"

/// Stands once for every message, in the source file of its namespace.
#define REGISTER_MESSAGE(T)                                        \
  template const MessageType& Message<struct T>::GetMessageType(); \
  static const MessageEntry JOINED(entry, __LINE__)(T::GetMessageType)
#define JOINED(a, b) JOINED_TEXT(a, b)
#define JOINED_TEXT(a, b) a##b

namespace Kas {

/// Links a message class into the list of all.
class MessageEntry {
 public:
  explicit MessageEntry(const MessageType& (*get)());

 private:
  friend MessageType;
  const MessageType& (*get_)();
  MessageEntry* next_;
  static inline constinit MessageEntry* first = nullptr;
};

template <class T>
const char* FunctionText() {
  return __PRETTY_FUNCTION__;
}
std::string GetMessageName(std::string_view function);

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

template <class T>
const ListAccess& AccessTo() {
  using List = std::vector<T>;
  static constexpr ListAccess access{
      [](void* list, size_t count) { static_cast<List*>(list)->reserve(count); },
      [](void* list) -> void* { return &static_cast<List*>(list)->emplace_back(); },
      [](const void* list) { return reinterpret_cast<const char*>(static_cast<const List*>(list)->data()); },
      [](const void* list) { return static_cast<const List*>(list)->size(); }};
  return access;
}

template <class T>
MessageField DescribeField(std::string_view name, int number, size_t offset) {
  static_assert(!std::is_enum_v<T> || sizeof(T) == 4);
  MessageField field{name, number, KindOf(static_cast<const T*>(nullptr)), isList<T>, offset};
  if constexpr (KindOf(static_cast<const T*>(nullptr)) != FieldKind::Message) return field;
  else if constexpr (isList<T>) {
    field.Type = &T::value_type::GetMessageType();
    field.List = &AccessTo<typename T::value_type>();
  } else field.Type = &T::GetMessageType();
  return field;
}

template <class T, class Member>
MessageField DescribeMember(const T& blank) {
  auto& value = blank.*Member::template Pointer<T>;
  auto offset = size_t(reinterpret_cast<const char*>(&value) - reinterpret_cast<const char*>(&blank));
  return DescribeField<std::remove_cvref_t<decltype(value)>>(Member::Name, Member::Detail, offset);
}

template <class T, class... Members>
std::vector<MessageField> DescribeFields(MemberList<Members...>) {
  [[maybe_unused]] const T blank{};
  return {DescribeMember<T, Members>(blank)...};
}

/// As std::make_shared, but compiled sooner for so many classes.
template <class T>
std::shared_ptr<void> CreateShared() {
  void (*destroy)(void*) = [](void* message) { delete static_cast<T*>(message); };
  return {static_cast<void*>(new T{}), destroy};
}

template <class T>
MessageType DescribeMessage() {
  return {GetMessageName(FunctionText<T>()), sizeof(T), &CreateShared<T>,
          DescribeFields<T>(decltype(std::declval<T>().ListedMembers(lastLine))())};
}

template <class T>
const MessageType& Message<T>::GetMessageType() {
  static const auto type = DescribeMessage<T>();
  return type;
}

}  // namespace Kas
