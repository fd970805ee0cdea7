#include "Gltf.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstring>
#include <set>
#include <stdexcept>

namespace Kas {

/// Pictures stay as they are.
static bool KeepImage(tinygltf::Image* image, int, std::string*, std::string*, int, int, const unsigned char* bytes,
                      int size, void*) {
  image->image.assign(bytes, bytes + size);
  return true;
}

/// Whoever goes down from the top comes to an end.
static void CheckTree(const tinygltf::Model& model) {
  std::set<int> placed;
  auto place = [&](const std::vector<int>& nodes) {
    for (int node : nodes)
      if (!placed.insert(node).second) throw std::runtime_error("a node stands in two places");
  };
  for (auto& node : model.nodes) place(node.children);
  place(model.scenes.at(size_t(std::max(model.defaultScene, 0))).nodes);
}

/// A model may name other files, and what it names would go into the packs, whatever it is. The library takes all of
/// these functions or none; its newer versions have one more.
template <class Callbacks>
static Callbacks FindNoFiles() {
  Callbacks files{};
  files.FileExists = [](const std::string&, void*) { return false; };
  files.ExpandFilePath = [](const std::string& path, void*) { return path; };
  files.ReadWholeFile = [](std::vector<unsigned char>*, std::string*, const std::string&, void*) { return false; };
  files.WriteWholeFile = [](std::string*, const std::string&, const std::vector<unsigned char>&, void*) {
    return false;
  };
  if constexpr (requires { files.GetFileSizeInBytes; })
    files.GetFileSizeInBytes = [](size_t*, std::string*, const std::string&, void*) { return false; };
  return files;
}

Gltf::Gltf(std::string_view file) {
  tinygltf::TinyGLTF reader;
  reader.SetFsCallbacks(FindNoFiles<tinygltf::FsCallbacks>());
  reader.SetImageLoader(KeepImage, nullptr);
  std::string error, warning;
  if (!reader.LoadBinaryFromMemory(this, &error, &warning, reinterpret_cast<const unsigned char*>(file.data()),
                                   unsigned(file.size())))
    throw std::runtime_error(error.empty() ? "it isn't binary glTF" : error);
  if (scenes.empty()) throw std::runtime_error("it has no scene");
  CheckTree(*this);
}

namespace {

template <class T>
float Get(const unsigned char* from, float largest) {
  T value;
  std::memcpy(&value, from, sizeof value);
  return float(value) / largest;
}

float ReadNumber(const unsigned char* from, int kind, bool isShare) {
  switch (kind) {
    case TINYGLTF_COMPONENT_TYPE_FLOAT:
      return Get<float>(from, 1);
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
      return Get<uint8_t>(from, isShare ? 255 : 1);
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
      return Get<uint16_t>(from, isShare ? 65535 : 1);
    case TINYGLTF_COMPONENT_TYPE_BYTE:
      return Get<int8_t>(from, isShare ? 127 : 1);
    case TINYGLTF_COMPONENT_TYPE_SHORT:
      return Get<int16_t>(from, isShare ? 32767 : 1);
    default:
      throw std::runtime_error("it has numbers of an unknown kind");
  }
}

struct Range {
  const unsigned char* First;
  size_t Step, Count;
};

/// Where the rows of an accessor lie. Throws when they don't lie in the file.
Range Find(const Gltf& gltf, const tinygltf::Accessor& accessor, size_t rowSize) {
  if (accessor.sparse.isSparse || accessor.bufferView < 0) throw std::runtime_error("it has sparse lists");
  auto& view = gltf.bufferViews.at(size_t(accessor.bufferView));
  auto& bytes = gltf.buffers.at(size_t(view.buffer)).data;
  size_t step = view.byteStride ? view.byteStride : rowSize, first = view.byteOffset + accessor.byteOffset;
  if (accessor.count && first + step * (accessor.count - 1) + rowSize > bytes.size())
    throw std::runtime_error("a list reaches beyond the file");
  return {bytes.data() + first, step, accessor.count};
}

}  // namespace

Gltf::Values Gltf::Read(int number) const {
  auto& accessor = accessors.at(size_t(number));
  size_t width = size_t(tinygltf::GetNumComponentsInType(uint32_t(accessor.type)));
  size_t size = size_t(tinygltf::GetComponentSizeInBytes(uint32_t(accessor.componentType)));
  Values values{width, {}};
  auto range = Find(*this, accessor, width * size);
  for (size_t row = 0; row < range.Count; ++row)
    for (size_t i = 0; i < width; ++i)
      values.Numbers.push_back(
          ReadNumber(range.First + row * range.Step + i * size, accessor.componentType, accessor.normalized));
  return values;
}

std::vector<uint32_t> Gltf::ReadIndexes(int number) const {
  auto& accessor = accessors.at(size_t(number));
  size_t size = size_t(tinygltf::GetComponentSizeInBytes(uint32_t(accessor.componentType)));
  auto range = Find(*this, accessor, size);
  std::vector<uint32_t> indexes(range.Count);
  for (size_t i = 0; i < range.Count; ++i) std::memcpy(&indexes[i], range.First + i * range.Step, size);
  return indexes;
}

glm::mat4 Gltf::Place::GetMatrix() const {
  auto matrix = glm::mat4_cast(Rotation);
  for (int i = 0; i < 3; ++i) matrix[i] *= Scale[i];
  matrix[3] = glm::vec4(Position, 1);
  return matrix;
}

Gltf::Place Gltf::GetPlace(int number) const {
  auto& node = nodes.at(size_t(number));
  Place place;
  if (node.matrix.size() == 16) {
    glm::mat4 matrix;
    for (int i = 0; i < 16; ++i) matrix[i / 4][i % 4] = float(node.matrix[size_t(i)]);
    place.Position = matrix[3];
    for (int i = 0; i < 3; ++i) {
      place.Scale[i] = glm::length(glm::vec3(matrix[i]));
      matrix[i] /= place.Scale[i];
    }
    place.Rotation = glm::quat_cast(matrix);
    return place;
  }
  auto take = [](auto& to, const std::vector<double>& from) {
    for (size_t i = 0; i < from.size(); ++i) to[int(i)] = float(from[i]);
  };
  take(place.Position, node.translation);
  take(place.Scale, node.scale);
  take(place.Rotation, node.rotation);  // x, y, z, w in both
  return place;
}

glm::mat4 Gltf::Mirror(const glm::mat4& matrix) {
  auto mirrored = matrix;
  for (int column = 0; column < 4; ++column)
    for (int row = 0; row < 4; ++row)
      if ((column == 0) != (row == 0)) mirrored[column][row] *= -1;
  return mirrored;
}

}  // namespace Kas
