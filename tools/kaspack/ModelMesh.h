#pragma once

#include "Gltf.h"
#include "engine/graphics/MeshData.h"

namespace Kas {

/// A mesh in the program's own format, and for each of its parts the number of the glTF material. A glTF mesh is
/// converted to as few of these as it fits into.
struct ModelMesh {
  MeshData Mesh;
  std::vector<int> Materials;
};
std::vector<ModelMesh> ConvertMesh(const Gltf& gltf, int mesh, int skin);

/// Converts a channel of a linear colour to sRGB, as pictures store it.
float ToSrgb(float linear);

}  // namespace Kas
