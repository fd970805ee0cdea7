#include "engine/graphics/MeshData.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <stdexcept>

namespace Kas {

namespace {

constexpr char magic[] = {'K', 'M', 'S', '1'};

/// The start of a file. The lists follow, each as long as it says here, then the indexes, parts and bones.
struct Header {
  char Magic[4];
  uint32_t Vertices, Indexes, Parts, Bones, IsLines;
  uint32_t Lists;  // a bit for each list that the file has
};
static_assert(sizeof(Header) == MeshData::HeaderSize);

void Check(bool isGood, const char* problem) {
  if (!isGood) throw std::runtime_error(std::string("a damaged mesh: ") + problem);
}

template <class T>
void ReadList(std::string_view& from, std::vector<T>& list, size_t count) {
  Check(count <= from.size() / sizeof(T), "it is too short");
  list.resize(count);
  if (count) std::memcpy(list.data(), from.data(), count * sizeof(T));
  from.remove_prefix(count * sizeof(T));
}

template <class T>
void AppendList(std::string& to, const std::vector<T>& list) {
  to.append(reinterpret_cast<const char*>(list.data()), list.size() * sizeof(T));
}

bool IsFinite(const Vector3& point) {
  return std::isfinite(point.X) && std::isfinite(point.Y) && std::isfinite(point.Z);
}

void CheckValues(const MeshData& mesh) {
  Check(std::all_of(mesh.Positions.begin(), mesh.Positions.end(), IsFinite), "a position isn't finite");
  for (auto index : mesh.Indexes) Check(index < mesh.Positions.size(), "an index is beyond the last vertex");
  for (auto& part : mesh.Parts)
    Check(part.First <= mesh.Indexes.size() && part.Count <= mesh.Indexes.size() - part.First, "a part is too long");
  Check(mesh.Joints.size() == mesh.Weights.size() && mesh.Joints.empty() == mesh.Bones.empty(),
        "its joints, weights and bones don't match");
  for (auto joints : mesh.Joints)
    for (int shift = 0; shift < 32; shift += 8)
      Check((joints >> shift & 255) < mesh.Bones.size(), "a joint is beyond the last bone");
  for (auto& bone : mesh.Bones)
    for (int i = 0; i < 16; ++i) Check(std::isfinite(bone.FromMesh[i / 4][i % 4]), "a bone's matrix isn't finite");
}

}  // namespace

Bounds Bounds::Between(Vector3 min, Vector3 max) { return {(min + max) * 0.5f, (max - min) * 0.5f}; }

MeshData MeshData::Read(std::string_view file) {
  std::vector<Header> headers;
  ReadList(file, headers, 1);
  auto& header = headers[0];
  Check(std::equal(magic, magic + 4, header.Magic), "it doesn't begin with a mesh's header");
  Check(header.Vertices <= MaxVertices, "it has too many vertices");
  Check(header.Bones <= MaxBones, "it has too many bones");
  MeshData mesh;
  mesh.IsLines = header.IsLines;
  ForEachList(mesh, [&, bit = 0](auto& list) mutable {
    if (header.Lists >> bit++ & 1) ReadList(file, list, header.Vertices);
  });
  Check(mesh.Positions.size() == header.Vertices, "its vertices have no positions");
  ReadList(file, mesh.Indexes, header.Indexes);
  if (header.Indexes % 2) file.remove_prefix(std::min<size_t>(file.size(), 2));
  ReadList(file, mesh.Parts, header.Parts);
  ReadList(file, mesh.Bones, header.Bones);
  CheckValues(mesh);
  return mesh;
}

std::string MeshData::Write() const {
  Header header{
      {}, uint32_t(Positions.size()), uint32_t(Indexes.size()), uint32_t(Parts.size()), uint32_t(Bones.size()), IsLines,
      0};
  std::copy(magic, magic + 4, header.Magic);
  std::string lists;
  ForEachList(*this, [&, bit = 0](auto& list) mutable {
    bool hasList = HasList(list);
    header.Lists |= uint32_t(hasList) << bit++;
    if (hasList) AppendList(lists, list);
  });
  std::string file(reinterpret_cast<const char*>(&header), sizeof header);
  file += lists;
  AppendList(file, Indexes);
  if (Indexes.size() % 2) file.append(2, '\0');
  AppendList(file, Parts);
  AppendList(file, Bones);
  return file;
}

Bounds MeshData::GetBounds() const { return GetBounds(SIZE_MAX); }

Bounds MeshData::GetBounds(size_t bone) const {
  Vector3 min{INFINITY, INFINITY, INFINITY}, max{-INFINITY, -INFINITY, -INFINITY};
  for (size_t i = 0; i < Positions.size(); ++i) {
    bool isIncluded = bone == SIZE_MAX;
    for (int shift = 0; !isIncluded && shift < 32; shift += 8)
      isIncluded = (Joints[i] >> shift & 255) == bone && (Weights[i] >> shift & 255) > 0;
    if (!isIncluded) continue;
    auto& [x, y, z] = Positions[i];
    min = {std::min(min.X, x), std::min(min.Y, y), std::min(min.Z, z)};
    max = {std::max(max.X, x), std::max(max.Y, y), std::max(max.Z, z)};
  }
  return min.X <= max.X ? Bounds::Between(min, max) : Bounds();
}

}  // namespace Kas
