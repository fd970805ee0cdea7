#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "protocol/MessageType.h"

namespace Kas {

/// A field's value as text, by its path: "Position.X", "CtrlList.22". None where a list is too short.
/// Throws when there is no such field.
std::optional<std::string> GetFieldText(const MessageType& type, const void* message, std::string_view path);

}  // namespace Kas
