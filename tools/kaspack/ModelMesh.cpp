#include "ModelMesh.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <glm/gtc/type_ptr.hpp>
#include <map>
#include <numeric>

namespace Kas {
namespace {

uint32_t Pack(const std::array<uint32_t, 4>& bytes) {
  return bytes[0] | bytes[1] << 8 | bytes[2] << 16 | bytes[3] << 24;
}
uint32_t ToByte(float share) { return uint32_t(std::lround(std::clamp(share, 0.f, 1.f) * 255)); }

/// The lists of one primitive of a mesh, as the file has them.
class Corners {
 public:
  Corners(const Gltf& gltf, const tinygltf::Primitive& primitive) {
    auto read = [&](const char* name, size_t width) {
      auto found = primitive.attributes.find(name);
      return found == primitive.attributes.end() ? Gltf::Values() : gltf.Read(found->second, width);
    };
    positions_ = read("POSITION", 3);
    normals_ = read("NORMAL", 3);
    colors_ = read("COLOR_0", 3);
    uvs_ = read("TEXCOORD_0", 2);
    secondUvs_ = read("TEXCOORD_1", 2);
    joints_ = read("JOINTS_0", 4);
    weights_ = read("WEIGHTS_0", 4);
  }
  size_t GetCount() const { return positions_.GetCount(); }

  void AddTo(MeshData& mesh, size_t corner) const {
    auto place = positions_[corner];
    mesh.Positions.push_back({-place[0], place[1], place[2]});
    mesh.Colors.push_back(GetColor(corner));
    mesh.Uvs.push_back(GetUv(uvs_, corner));
    mesh.SecondUvs.push_back(GetUv(secondUvs_, corner));
    auto normal = normals_.Width ? normals_[corner] : std::span<const float>();
    mesh.Normals.push_back(normal.empty() ? Vector3() : Vector3{-normal[0], normal[1], normal[2]});
    AddJoints(mesh, corner);
  }
  /// Notes which lists this primitive has. Lists that no primitive has are left out of the mesh.
  void NoteLists(bool (&has)[5]) const {
    const Gltf::Values* lists[] = {&colors_, &uvs_, &secondUvs_, &normals_, &joints_};
    for (size_t i = 0; i < 5; ++i) has[i] |= lists[i]->Width > 0;
  }

 private:
  uint32_t GetColor(size_t corner) const {
    if (!colors_.Width) return 0xFFFFFFFF;
    auto color = colors_[corner];
    return Pack({ToByte(ToSrgb(color[0])), ToByte(ToSrgb(color[1])), ToByte(ToSrgb(color[2])),
                 color.size() > 3 ? ToByte(color[3]) : 255});
  }
  static Vector2 GetUv(const Gltf::Values& list, size_t corner) {
    return list.Width ? Vector2{list[corner][0], 1 - list[corner][1]} : Vector2();
  }
  void AddJoints(MeshData& mesh, size_t corner) const {
    std::array<uint32_t, 4> joints{}, weights{255, 0, 0, 0};
    if (joints_.Width && weights_.Width) {
      auto share = weights_[corner];
      float sum = std::max(std::accumulate(share.begin(), share.end(), 0.f), 1e-6f);
      for (size_t i = 0; i < 4; ++i) {
        joints[i] = share[i] > 0 ? uint32_t(std::clamp(joints_[corner][i], 0.f, 255.f)) : 0;
        weights[i] = ToByte(share[i] / sum);
      }
      auto& largest = *std::max_element(weights.begin(), weights.end());
      largest += 255 - std::accumulate(weights.begin(), weights.end(), 0u);  // what rounding has lost
    }
    mesh.Joints.push_back(Pack(joints));
    mesh.Weights.push_back(Pack(weights));
  }

  Gltf::Values positions_, normals_, colors_, uvs_, secondUvs_, joints_, weights_;
};

void DropUnused(MeshData& mesh, const bool (&has)[5]) {
  if (!has[0]) mesh.Colors.clear();
  if (!has[1]) mesh.Uvs.clear();
  if (!has[2]) mesh.SecondUvs.clear();
  if (!has[3]) mesh.Normals.clear();
  if (mesh.Bones.empty()) mesh.Joints.clear(), mesh.Weights.clear();
}

std::vector<MeshData::Bone> ReadBones(const Gltf& gltf, int skin) {
  std::vector<MeshData::Bone> bones;
  if (skin < 0) return bones;
  auto& source = gltf.skins.at(size_t(skin));
  if (source.joints.size() > MeshData::MaxBones)
    throw std::runtime_error(fmt::format("it has {} bones; {} are possible", source.joints.size(), MeshData::MaxBones));
  bones.resize(source.joints.size(), {glm::mat4(1)});
  if (source.inverseBindMatrices < 0) return bones;
  auto matrices = gltf.Read(source.inverseBindMatrices, 16);
  for (size_t i = 0; i < bones.size(); ++i) bones[i].FromMesh = Gltf::Mirror(glm::make_mat4(matrices[i].data()));
  return bones;
}

}  // namespace

float ToSrgb(float linear) {
  return linear <= 0.0031308f ? linear * 12.92f : 1.055f * std::pow(linear, 1 / 2.4f) - 0.055f;
}

std::vector<ModelMesh> ConvertMesh(const Gltf& gltf, int number, int skin) {
  std::vector<ModelMesh> meshes;
  bool has[5] = {};
  auto bones = ReadBones(gltf, skin);
  for (auto& primitive : gltf.meshes.at(size_t(number)).primitives) {
    bool isLines = primitive.mode == TINYGLTF_MODE_LINE;
    if (!isLines && primitive.mode != TINYGLTF_MODE_TRIANGLES && primitive.mode >= 0)
      throw std::runtime_error("it has other shapes than triangles and lines");
    Corners corners(gltf, primitive);
    corners.NoteLists(has);
    std::vector<uint32_t> indexes(corners.GetCount());
    std::iota(indexes.begin(), indexes.end(), 0);
    if (primitive.indices >= 0) indexes = gltf.ReadIndexes(primitive.indices);

    std::map<uint32_t, uint16_t> places;  // of the primitive's vertices in our mesh
    size_t step = isLines ? 2 : 3;
    for (size_t i = 0; i + step <= indexes.size(); i += step) {
      bool isFull = meshes.empty() || meshes.back().Mesh.Positions.size() + step > MeshData::MaxVertices ||
                    meshes.back().Mesh.IsLines != isLines;
      if (isFull) {
        meshes.emplace_back().Mesh.Bones = bones;
        meshes.back().Mesh.IsLines = isLines;
      }
      auto& mesh = meshes.back().Mesh;
      if (isFull || i == 0) {
        places.clear();
        mesh.Parts.push_back({uint32_t(mesh.Indexes.size()), 0});
        meshes.back().Materials.push_back(primitive.material);
      }
      for (size_t k = step; k-- > 0;) {  // in reverse, since our front faces are clockwise
        auto corner = indexes[i + k];
        auto [place, isNew] = places.try_emplace(corner, uint16_t(mesh.Positions.size()));
        if (isNew) corners.AddTo(mesh, corner);
        mesh.Indexes.push_back(place->second);
      }
      mesh.Parts.back().Count += uint32_t(step);
    }
  }
  for (auto& mesh : meshes) DropUnused(mesh.Mesh, has);
  return meshes;
}

}  // namespace Kas
