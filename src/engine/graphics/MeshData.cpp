#include "engine/graphics/MeshData.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <stdexcept>

namespace Kas {

namespace {

constexpr char mark[] = {'K', 'M', 'S', '1'};

/// The start of a file. The lists follow, each as long as it says here, then the indexes, parts and bones.
struct Head {
  char Mark[4];
  uint32_t Corners, Indexes, Parts, Bones, IsLines;
  uint32_t Lists;  // a bit for each that there is
};
static_assert(sizeof(Head) == MeshData::FirstList);

void Check(bool isGood, const char* what) {
  if (!isGood) throw std::runtime_error(std::string("a damaged mesh: ") + what);
}

template <class T>
void Take(std::string_view& from, std::vector<T>& list, size_t count) {
  Check(count <= from.size() / sizeof(T), "it is too short");
  list.resize(count);
  if (count) std::memcpy(list.data(), from.data(), count * sizeof(T));
  from.remove_prefix(count * sizeof(T));
}

template <class T>
void Put(std::string& to, const std::vector<T>& list) {
  to.append(reinterpret_cast<const char*>(list.data()), list.size() * sizeof(T));
}

bool IsFinite(const Vector3& point) {
  return std::isfinite(point.X) && std::isfinite(point.Y) && std::isfinite(point.Z);
}

void CheckValues(const MeshData& mesh) {
  Check(std::all_of(mesh.Positions.begin(), mesh.Positions.end(), IsFinite), "a place is no number");
  for (auto index : mesh.Indexes) Check(index < mesh.Positions.size(), "a triangle has no such corner");
  for (auto& part : mesh.Parts)
    Check(part.First <= mesh.Indexes.size() && part.Count <= mesh.Indexes.size() - part.First, "a part is too long");
  Check(mesh.Joints.size() == mesh.Weights.size() && mesh.Joints.empty() == mesh.Bones.empty(), "its bones don't fit");
  for (auto joints : mesh.Joints)
    for (int shift = 0; shift < 32; shift += 8)
      Check((joints >> shift & 255) < mesh.Bones.size(), "there is no such bone");
  for (auto& bone : mesh.Bones)
    for (int i = 0; i < 16; ++i) Check(std::isfinite(bone.FromMesh[i / 4][i % 4]), "a bone stands nowhere");
}

}  // namespace

Bounds Bounds::Between(Vector3 least, Vector3 most) { return {(least + most) * 0.5f, (most - least) * 0.5f}; }

MeshData MeshData::Read(std::string_view file) {
  std::vector<Head> heads;
  Take(file, heads, 1);
  auto& head = heads[0];
  Check(std::equal(mark, mark + 4, head.Mark), "it doesn't begin like one");
  Check(head.Corners <= MostCorners, "it has too many corners");
  Check(head.Bones <= MostBones, "it has too many bones");
  MeshData mesh;
  mesh.IsLines = head.IsLines;
  ForEachList(mesh, [&, bit = 0](auto& list) mutable {
    if (head.Lists >> bit++ & 1) Take(file, list, head.Corners);
  });
  Check(mesh.Positions.size() == head.Corners, "its corners have no places");
  Take(file, mesh.Indexes, head.Indexes);
  if (head.Indexes % 2) file.remove_prefix(std::min<size_t>(file.size(), 2));
  Take(file, mesh.Parts, head.Parts);
  Take(file, mesh.Bones, head.Bones);
  CheckValues(mesh);
  return mesh;
}

std::string MeshData::Write() const {
  Head head{
      {}, uint32_t(Positions.size()), uint32_t(Indexes.size()), uint32_t(Parts.size()), uint32_t(Bones.size()), IsLines,
      0};
  std::copy(mark, mark + 4, head.Mark);
  std::string lists;
  ForEachList(*this, [&, bit = 0](auto& list) mutable {
    bool isThere = HasList(list);
    head.Lists |= uint32_t(isThere) << bit++;
    if (isThere) Put(lists, list);
  });
  std::string file(reinterpret_cast<const char*>(&head), sizeof head);
  file += lists;
  Put(file, Indexes);
  if (Indexes.size() % 2) file.append(2, '\0');
  Put(file, Parts);
  Put(file, Bones);
  return file;
}

Bounds MeshData::GetBounds() const { return GetBounds(SIZE_MAX); }

Bounds MeshData::GetBounds(size_t bone) const {
  Vector3 least{INFINITY, INFINITY, INFINITY}, most{-INFINITY, -INFINITY, -INFINITY};
  for (size_t i = 0; i < Positions.size(); ++i) {
    bool counts = bone == SIZE_MAX;
    for (int shift = 0; !counts && shift < 32; shift += 8)
      counts = (Joints[i] >> shift & 255) == bone && (Weights[i] >> shift & 255) > 0;
    if (!counts) continue;
    auto& [x, y, z] = Positions[i];
    least = {std::min(least.X, x), std::min(least.Y, y), std::min(least.Z, z)};
    most = {std::max(most.X, x), std::max(most.Y, y), std::max(most.Z, z)};
  }
  return least.X <= most.X ? Bounds::Between(least, most) : Bounds();
}

}  // namespace Kas
