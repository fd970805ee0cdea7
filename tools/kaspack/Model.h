#pragma once

#include <string_view>

#include "Product.h"

namespace Kas {

/// Converts a binary glTF file to our own formats: a template for each top-level node, with meshes, materials, pictures
/// and clips, and a list of the templates for the core. README.md has the details. `file` has no extension.
Source ConvertModel(const std::string& file, std::string_view content);

}  // namespace Kas
