#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "protocol/Message.h"

namespace Kas {

enum class FieldKind : uint8_t {
  Int32,
  Int64,
  Float,
  Bool,
  Text,
  Message
};  // enumerations count as Int32, bytes as Text

enum WireType { Varint, Fixed64, Delimited, StartGroup, EndGroup, Fixed32 };  // the lowest bits of a tag

/// Functions that access a list of messages without knowing their type.
struct ListAccess {
  void (*Reserve)(void* list, size_t count);
  void* (*Append)(void* list);
  const char* (*Data)(const void* list);
  size_t (*Count)(const void* list);
};

struct MessageField {
  std::string_view Name;
  int Number;
  FieldKind Kind;
  bool IsList;
  size_t Offset;
  const MessageType* Type = nullptr;  // of a message or of a list's messages
  const ListAccess* List = nullptr;   // for a list of messages
  uint32_t Tag = 0;                   // precedes each value in the encoded message

  void* GetPointer(void* message) const { return static_cast<char*>(message) + Offset; }
  const void* GetPointer(const void* message) const { return static_cast<const char*>(message) + Offset; }
};

/// A message class as the codec sees it.
struct MessageType {
  MessageType(std::string name, size_t size, std::shared_ptr<void> (*create)(), std::vector<MessageField> fields);

  std::string Name;  // as it is sent: "Game.UpdateFrame"
  size_t Size;       // in memory
  std::shared_ptr<void> (*Create)();
  std::vector<MessageField> Fields;  // in the order in which they are written

  const MessageField* FindField(std::string_view name) const;
  const MessageField* FindField(uint32_t number) const {
    return number < byNumber_.size() && byNumber_[number] ? &Fields[byNumber_[number] - 1u] : nullptr;
  }
  static const MessageType* Find(std::string_view name);
  static std::vector<const MessageType*> All();

 private:
  std::vector<uint16_t> byNumber_;  // each field's position, from 1; 0: there is no such field
};

}  // namespace Kas
