#pragma once

#include "Gltf.h"
#include "engine/graphics/MeshData.h"

namespace Kas {

/// A mesh, as few of ours as it fits in, and the glTF numbers of the materials for the parts of each.
struct ModelMesh {
  MeshData Mesh;
  std::vector<int> Materials;
};
std::vector<ModelMesh> ConvertMesh(const Gltf& gltf, int mesh, int skin);

/// A linear colour as pictures store it.
float ToStored(float linear);

}  // namespace Kas
