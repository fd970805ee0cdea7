#pragma once

#include <cstdint>
#include <glm/mat4x4.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Vector.h"

namespace Kas {

/// An axis-aligned box around something.
struct Bounds {
  Vector3 Center, HalfSize;

  static Bounds Between(Vector3 min, Vector3 max);
};

/// The vertices of a mesh, and the triangles or lines between them. kaspack writes each mesh to a file NAME.mesh.
struct MeshData {
  static constexpr size_t MaxBones = 128, MaxVertices = 65535;

  std::vector<Vector3> Positions;
  std::vector<uint32_t> Colors;           // red in the lowest byte; if empty, all is white
  std::vector<Vector2> Uvs, SecondUvs;    // may be missing
  std::vector<Vector3> Normals;           // may be missing
  std::vector<uint32_t> Joints, Weights;  // each vertex's four bones, a byte each, and their weights: 255 in all
  std::vector<uint16_t> Indexes;          // clockwise triangles face the viewer
  bool IsLines = false;

  struct Part {
    uint32_t First = 0, Count = 0;  // of the indexes
  };
  std::vector<Part> Parts;  // each has its own material; if empty, the mesh is a single part

  struct Bone {
    glm::mat4 FromMesh;  // from the mesh's space to the bone's, in the bind pose
  };
  std::vector<Bone> Bones;

  /// Throws if the file is damaged.
  static MeshData Read(std::string_view file);
  std::string Write() const;

  static constexpr size_t HeaderSize = 28;  // of a file, in bytes; the first list follows
  /// Calls a function for each list that has a value per vertex, empty ones included, in the order of the file.
  template <class Data, class Call>
  static void ForEachList(Data& data, Call call) {
    call(data.Positions);
    call(data.Colors);
    call(data.Uvs);
    call(data.SecondUvs);
    call(data.Normals);
    call(data.Joints);
    call(data.Weights);
  }
  template <class T>
  bool HasList(const std::vector<T>& list) const {
    return !list.empty() && list.size() == Positions.size();
  }

  Bounds GetBounds() const;
  /// Returns the bounds of the vertices that a bone moves.
  Bounds GetBounds(size_t bone) const;
};

}  // namespace Kas
