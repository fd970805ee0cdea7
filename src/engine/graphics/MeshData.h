#pragma once

#include <cstdint>
#include <glm/mat4x4.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Vector.h"

namespace Kas {

/// An upright box around something.
struct Bounds {
  Vector3 Middle, Half;

  static Bounds Between(Vector3 least, Vector3 most);
};

/// The corners of a shape, and the triangles or lines between them. kaspack writes it, one for each file NAME.mesh.
struct MeshData {
  static constexpr size_t MostBones = 128, MostCorners = 65535;

  std::vector<Vector3> Positions;
  std::vector<uint32_t> Colors;           // red in the lowest byte; white without any
  std::vector<Vector2> Uvs, SecondUvs;    // may be missing
  std::vector<Vector3> Normals;           // may be missing
  std::vector<uint32_t> Joints, Weights;  // four bones that a corner follows, a byte each, and how much: 255 in all
  std::vector<uint16_t> Indexes;          // clockwise triangles face the viewer
  bool IsLines = false;

  struct Part {
    uint32_t First = 0, Count = 0;  // of the indexes
  };
  std::vector<Part> Parts;  // each with a material of its own; without any, it is all one

  struct Bone {
    glm::mat4 FromMesh;  // from the mesh to the bone, when both were drawn
  };
  std::vector<Bone> Bones;

  /// Throws when the file is damaged.
  static MeshData Read(std::string_view file);
  std::string Write() const;

  /// In a file, the lists with a value for each corner come first, in this order.
  static constexpr size_t FirstList = 28;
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
  /// What follows a bone.
  Bounds GetBounds(size_t bone) const;
};

}  // namespace Kas
