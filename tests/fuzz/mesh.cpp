#include "engine/graphics/MeshData.h"

/// Reads any bytes as a mesh, and measures and writes what it is.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  try {
    auto mesh = Kas::MeshData::Read({data, size});
    mesh.GetBounds();
    for (size_t i = 0; i < mesh.Bones.size(); ++i) mesh.GetBounds(i);
    Kas::MeshData::Read(mesh.Write());
  } catch (const std::exception&) {
  }
  return 0;
}
