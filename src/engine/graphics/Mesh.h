#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Vector.h"

namespace Kas {

/// A shape of triangles or lines. Change its lists, then call Changed.
class Mesh {
 public:
  Mesh() = default;
  Mesh(const Mesh&) = delete;
  ~Mesh();

  std::vector<Vector3> Positions;
  std::vector<uint32_t> Colors;         // red in the lowest byte; white without any
  std::vector<Vector2> Uvs, SecondUvs;  // may be missing
  std::vector<Vector3> Normals;         // may be missing
  std::vector<uint16_t> Indexes;        // clockwise triangles face the viewer
  bool IsLines = false;

  void Changed() { isUploaded_ = false; }
  void MakeNormals();
  void Draw() const;

 private:
  void Upload() const;
  mutable bool isUploaded_ = false;
  mutable unsigned array_ = 0, buffers_[2] = {};
};

}  // namespace Kas
