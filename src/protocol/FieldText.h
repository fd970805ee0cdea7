#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "protocol/MessageType.h"

namespace Kas {

/// Returns a field's value as a string, by its path: "Position.X", "CtrlList.22". Returns none if a list is too short.
/// Throws if there is no such field.
std::optional<std::string> GetFieldText(const MessageType& type, const void* message, std::string_view path);

}  // namespace Kas
