#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"

namespace Kas {

/// Shows the mesh of its object as lines. For other content: nothing here uses it.
class WireframeMesh : public Component {
 public:
  FIELD(int, MeshMode, 0);  // 0: it is made of squares, 1: its indexes are the ends of lines already

  void Start() override;

  /// Six lines for each two triangles, which are a square; what is left of the list leads to the first corner.
  static std::vector<uint16_t> MakeIndices(const std::vector<uint16_t>& triangles);
};

}  // namespace Kas
