#pragma once

#include <memory>
#include <string>

#include "engine/scene/Object.h"

namespace Kas {

/// Stands for a screen that isn't there yet, or whose template is damaged: follows the core and shows nothing.
std::unique_ptr<Object> MakeUnbuiltView(const std::string& name);

}  // namespace Kas
