#include "protocol/MessageType.h"

#include <algorithm>
#include <unordered_map>
#include <utility>

#include "protocol/Table.h"

namespace Kas {

MessageEntry::MessageEntry(const MessageType& (*get)()) : get_(get), next_(std::exchange(first, this)) {}

MessageType::MessageType(std::string name, size_t size, std::shared_ptr<void> (*create)(),
                         std::vector<MessageField> fields)
    : Name(std::move(name)), Size(size), Create(create), Fields(std::move(fields)) {
  constexpr WireType wireTypes[] = {Varint, Varint, Fixed32, Varint, Delimited, Delimited};  // by FieldKind
  for (auto& field : Fields) {
    field.Tag = uint32_t(field.Number) << 3 | wireTypes[int(field.Kind)];
    byNumber_.resize(std::max(byNumber_.size(), size_t(field.Number) + 1));
    byNumber_[size_t(field.Number)] = uint16_t(&field - Fields.data() + 1);
  }
}

const MessageField* MessageType::FindField(std::string_view name) const {
  auto field = std::find_if(Fields.begin(), Fields.end(), [&](auto& f) { return f.Name == name; });
  return field == Fields.end() ? nullptr : &*field;
}

std::vector<const MessageType*> MessageType::All() {
  std::vector<const MessageType*> types;
  for (auto* entry = MessageEntry::first; entry; entry = entry->next_) types.push_back(&entry->get_());
  std::sort(types.begin(), types.end(), [](auto* a, auto* b) { return a->Name < b->Name; });
  return types;
}

const MessageType* MessageType::Find(std::string_view name) {
  static const auto types = [] {
    std::unordered_map<std::string_view, const MessageType*> byName;
    for (auto* type : All()) byName.emplace(type->Name, type);
    return byName;
  }();
  auto type = types.find(name);
  return type == types.end() ? nullptr : type->second;
}

/// "... [with T = Kas::Game::Choice::Value]" becomes "Game.Choice.Value".
static std::string GetMessageName(std::string_view signature) {
  signature.remove_prefix(signature.find("T = ") + 4);
  if (signature.starts_with("Kas::")) signature.remove_prefix(5);  // GCC leaves it out
  std::string name;
  for (char c : signature.substr(0, signature.find_first_of("];")))
    if (c != ':') name += c;
    else if (name.back() != '.') name += '.';
  return name;
}

std::shared_ptr<void> Share(void* message, void (*destroy)(void*)) { return {message, destroy}; }

MessageType DescribeMessage(std::string_view signature, size_t size, std::shared_ptr<void> (*create)(),
                            std::span<const FieldEntry> entries, const size_t* offsets) {
  std::vector<MessageField> fields;
  for (auto& [field, getType] : entries) {
    fields.push_back(field);
    fields.back().Offset = *offsets++;
    if (getType) fields.back().Type = &getType();
  }
  return {GetMessageName(signature), size, create, std::move(fields)};
}

}  // namespace Kas
