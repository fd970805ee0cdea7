#pragma once

#include <string>
#include <string_view>

namespace Kas {

/// A UI text in the current language, from the master data; the id itself where there is none.
std::string ResolveMessage(std::string_view id, std::string_view variant = "");

}  // namespace Kas
