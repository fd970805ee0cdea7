#include "engine/graphics/WireframeMesh.h"

#include "engine/graphics/MeshRenderer.h"

namespace Kas {

REGISTER(WireframeMesh);

void WireframeMesh::Start() {
  auto renderer = GetObject().Get<MeshRenderer>();
  if (!renderer || !renderer->Mesh || MeshMode < 0 || MeshMode > 1) return;
  auto data = renderer->Mesh->Copy();
  if (MeshMode == 0) {
    data.Indexes = MakeIndices(data.Indexes);
  } else if (!data.Parts.empty()) {
    auto first = data.Indexes.begin() + data.Parts[0].First;
    data.Indexes = {first, first + data.Parts[0].Count};
  }
  data.Parts.clear();
  data.IsLines = true;
  renderer->Mesh = std::make_shared<Mesh>(std::move(data));
}

std::vector<uint16_t> WireframeMesh::MakeIndices(const std::vector<uint16_t>& triangles) {
  constexpr size_t square = 6, ends[] = {0, 1, 0, 3, 0, 5, 1, 3, 3, 5, 4, 5};
  std::vector<uint16_t> lines;
  for (size_t at = 0; at + square <= triangles.size(); at += square)
    for (size_t end : ends) lines.push_back(triangles[at + end]);
  lines.resize(triangles.size() * 2);
  return lines;
}

}  // namespace Kas
