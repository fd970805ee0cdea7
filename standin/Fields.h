#pragma once

#include <string>
#include <string_view>

#include "protocol/AnyMessage.h"

namespace Kas::Standin {

/// Sets a field by its path in a message: `ScriptCtr.SelectMode`, `ScriptCtr.FlashAnimCtr[5]`, `Choice.Values[0].Name`.
/// A list grows as far as needed; without an index, commas separate its items. A string becomes character codes where
/// the field is a list of numbers. Throws if there is no such field or the string isn't one of its values.
void SetField(const MessageType& type, void* message, std::string_view path, std::string_view value);

/// Sets a single value in the same way. Integers may be written as 0xFF80A0C0.
void SetValue(FieldKind kind, void* value, std::string_view text);

/// Returns a message's name, and its fields that aren't 0, false or empty: `Game.UpdateMessageRequest Selected=2
/// SuperSkip=true`.
std::string Describe(const AnyMessage& message);

}  // namespace Kas::Standin
