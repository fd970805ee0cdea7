#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"

namespace Kas {

/// Shows the mesh of its object as lines. Kept for other content; nothing here uses it.
class WireframeMesh : public Component {
 public:
  FIELD(int, MeshMode, 0);  // 0: the mesh is made of squares; 1: its indexes already are the ends of lines

  void Start() override;

  /// Returns lines as pairs of vertex indexes: six lines for every two triangles, which have to form a square. A
  /// triangle that is left over only gets lines from vertex 0 to itself.
  static std::vector<uint16_t> MakeIndices(const std::vector<uint16_t>& triangles);
};

}  // namespace Kas
