#pragma once

#include <string_view>

#include "Product.h"

namespace Kas {

/// Turns a binary glTF file into our own: a template for each node at its top, with meshes, materials, pictures and
/// clips, and a list of them for the core. README.md tells how. The file's name has no ending.
Source ConvertModel(const std::string& file, std::string_view content);

}  // namespace Kas
