#include "engine/graphics/MeshData.h"

/// Reads any bytes as a mesh, then measures it and writes it again.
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
