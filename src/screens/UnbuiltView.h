#pragma once

#include <memory>
#include <string>

#include "engine/scene/Object.h"

namespace Kas {

/// Stands for a screen that isn't there yet: a template with nothing in it but a component of its name, which follows
/// the core and shows nothing.
std::unique_ptr<Object> MakeUnbuiltView(const std::string& name);

}  // namespace Kas
