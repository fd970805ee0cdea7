#pragma once

#include <string>
#include <string_view>

#include "protocol/AnyMessage.h"

namespace Kas::Standin {

/// Sets a field by its path in a message: "ScriptCtr.SelectMode", "ScriptCtr.FlashAnimCtr[5]", "Choice.Values[0].Name".
/// A list grows as far as needed; without an index, commas part its items. Text becomes character codes where the field
/// is a list of numbers. Throws when there is no such field or the text isn't one of its values.
void SetField(const MessageType& type, void* message, std::string_view path, std::string_view value);

/// The same for a value on its own. Whole numbers may be written as 0xFF80A0C0.
void SetValue(FieldKind kind, void* value, std::string_view text);

/// "Game.UpdateMessageRequest Selected=2 SuperSkip=true": what differs from an empty message.
std::string Describe(const AnyMessage& message);

}  // namespace Kas::Standin
