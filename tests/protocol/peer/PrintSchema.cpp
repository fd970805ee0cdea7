#include <fmt/format.h>

#include <algorithm>

#include "protocol/MessageType.h"

using namespace Kas;

/// Returns "Game_Choice_Value" for "Game.Choice.Value": a name that clashes with no field.
static std::string GetPeerName(const MessageType& type) {
  auto name = type.Name;
  std::replace(name.begin(), name.end(), '.', '_');
  return name;
}

static std::string GetPeerType(const MessageField& field) {
  constexpr const char* names[] = {"int32", "int64", "float", "bool", "bytes"};  // by FieldKind
  return field.Kind == FieldKind::Message ? GetPeerName(*field.Type) : names[int(field.Kind)];
}

/// Prints all messages as a schema for protoc. The argument is what protoc optimizes its code for: CODE_SIZE or SPEED.
int main(int, char** arguments) {
  fmt::print("syntax = \"proto3\";\npackage Peer;\noption optimize_for = {};\n", arguments[1]);
  for (auto* type : MessageType::All()) {
    fmt::print("message {} {{\n", GetPeerName(*type));
    for (auto& field : type->Fields)
      fmt::print("  {}{} f{} = {}{};\n", field.IsList ? "repeated " : "", GetPeerType(field), field.Number,
                 field.Number, field.IsList && field.Kind != FieldKind::Message ? " [packed = false]" : "");
    fmt::print("}}\n");
  }
}
