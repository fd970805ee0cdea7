#include "Gltf.h"

#include <algorithm>
#include <cstring>
#include <glm/gtc/type_ptr.hpp>
#include <stdexcept>
#include <utility>

namespace Kas {

/// Returns the bytes from a position in a view to the end of the whole buffer. Throws if the position isn't in it.
static std::span<const unsigned char> GetBytes(const tinygltf::Model& model, int number, size_t from) {
  auto& view = model.bufferViews.at(size_t(number));
  auto& bytes = model.buffers.at(size_t(view.buffer)).data;
  if (view.byteOffset > bytes.size() || from > bytes.size() - view.byteOffset)
    throw std::runtime_error("a list begins beyond the file");
  return std::span(bytes).subspan(view.byteOffset + from);
}

/// Keeps pictures as they are. Those in a view are read later: the library doesn't check where they end.
static bool KeepImage(tinygltf::Image* image, int, std::string*, std::string*, int, int, const unsigned char* bytes,
                      int size, void*) {
  if (image->bufferView < 0) image->image.assign(bytes, bytes + size);
  return true;
}
static void CopyImages(tinygltf::Model& model) {
  for (auto& image : model.images) {
    if (image.bufferView < 0) continue;
    auto bytes = GetBytes(model, image.bufferView, 0);
    size_t size = model.bufferViews[size_t(image.bufferView)].byteLength;
    if (size > bytes.size()) throw std::runtime_error("a picture reaches beyond the file");
    image.image.assign(bytes.begin(), bytes.begin() + ptrdiff_t(size));
  }
}

/// Checks that the nodes are a tree, and not too deep a one, so that every walk through them ends soon.
static void CheckTree(const tinygltf::Model& model) {
  constexpr int nowhere = -2, top = -1, maxDepth = 200;
  std::vector<int> parents(model.nodes.size(), nowhere);
  auto setParent = [&](const std::vector<int>& nodes, int parent) {
    for (int node : nodes)
      if (std::exchange(parents.at(size_t(node)), parent) != nowhere)
        throw std::runtime_error("a node is in the tree twice");
  };
  for (size_t i = 0; i < model.nodes.size(); ++i) setParent(model.nodes[i].children, int(i));
  setParent(model.scenes.at(size_t(std::max(model.defaultScene, 0))).nodes, top);
  for (int node : parents)
    for (int depth = 1; node >= 0; node = parents[size_t(node)])
      if (++depth > maxDepth) throw std::runtime_error("its nodes are nested too deeply, or contain themselves");
}

/// Refuses to read other files: a model could name any file, which would go into the packs. The library takes all of
/// these functions or none; its newer versions have one more.
template <class Callbacks>
static Callbacks MakeRefusingCallbacks() {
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

/// Refuses lists that are nested too deeply: the library reads them recursively.
static void CheckDepth(std::string_view file) {
  constexpr size_t headerSize = 20;
  constexpr int maxDepth = 200;
  uint32_t length = 0;
  if (file.size() < headerSize) return;
  std::memcpy(&length, &file[12], sizeof length);
  int depth = 0;
  bool isText = false;
  for (size_t i = headerSize; i < std::min(file.size(), headerSize + length); ++i) {
    if (file[i] == '"') isText = !isText;
    else if (isText) i += file[i] == '\\';
    else if (file[i] == '[' || file[i] == '{') ++depth;
    else if (file[i] == ']' || file[i] == '}') --depth;
    if (depth > maxDepth) throw std::runtime_error("its JSON is nested too deeply");
  }
}

Gltf::Gltf(std::string_view file) {
  CheckDepth(file);
  tinygltf::TinyGLTF reader;
  reader.SetFsCallbacks(MakeRefusingCallbacks<tinygltf::FsCallbacks>());
  reader.SetImageLoader(KeepImage, nullptr);
  constexpr size_t maxOverread = 8;  // how far the library may read beyond the end of a damaged file
  std::string error, warning, copy(file);
  copy.resize(file.size() + maxOverread);
  if (!reader.LoadBinaryFromMemory(this, &error, &warning, reinterpret_cast<const unsigned char*>(copy.data()),
                                   unsigned(file.size())))
    throw std::runtime_error(error.empty() ? "it isn't binary glTF" : error);
  if (scenes.empty()) throw std::runtime_error("it has no scene");
  CheckTree(*this);
  CopyImages(*this);
}

namespace {

template <class T>
float Get(const unsigned char* from, float largest) {
  T value;
  std::memcpy(&value, from, sizeof value);
  return float(value) / largest;
}

float ReadNumber(const unsigned char* from, int kind, bool isNormalized) {
  switch (kind) {
    case TINYGLTF_COMPONENT_TYPE_FLOAT:
      return Get<float>(from, 1);
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
      return Get<uint8_t>(from, isNormalized ? 255 : 1);
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
      return Get<uint16_t>(from, isNormalized ? 65535 : 1);
    case TINYGLTF_COMPONENT_TYPE_BYTE:
      return Get<int8_t>(from, isNormalized ? 127 : 1);
    case TINYGLTF_COMPONENT_TYPE_SHORT:
      return Get<int16_t>(from, isNormalized ? 32767 : 1);
    default:
      throw std::runtime_error("it has numbers of an unsupported type");
  }
}

size_t GetNumberSize(const tinygltf::Accessor& accessor) {
  int size = tinygltf::GetComponentSizeInBytes(uint32_t(accessor.componentType));
  if (size <= 0 || size > 4) throw std::runtime_error("it has numbers of an unsupported type");
  return size_t(size);
}

struct Range {
  const unsigned char* First;
  size_t Step, Count;
};

/// Returns where the rows of an accessor are. Throws if they aren't in the file.
Range Find(const Gltf& gltf, const tinygltf::Accessor& accessor, size_t rowSize) {
  if (accessor.sparse.isSparse || accessor.bufferView < 0)
    throw std::runtime_error("accessors that are sparse or have no buffer view aren't supported");
  auto bytes = GetBytes(gltf, accessor.bufferView, accessor.byteOffset);
  size_t step = gltf.bufferViews[size_t(accessor.bufferView)].byteStride;
  if (step == 0) step = rowSize;
  if (accessor.count && (rowSize > bytes.size() || accessor.count - 1 > (bytes.size() - rowSize) / step))
    throw std::runtime_error("a list reaches beyond the file");
  return {bytes.data(), step, accessor.count};
}

}  // namespace

Gltf::Values Gltf::Read(int number, size_t minWidth) const {
  auto& accessor = accessors.at(size_t(number));
  auto width = size_t(std::max(tinygltf::GetNumComponentsInType(uint32_t(accessor.type)), 0));
  size_t size = GetNumberSize(accessor);
  if (width < minWidth) throw std::runtime_error("a list has too few numbers in a row");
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
  size_t size = GetNumberSize(accessor);
  auto range = Find(*this, accessor, size);
  std::vector<uint32_t> indexes(range.Count);
  for (size_t i = 0; i < range.Count; ++i) std::memcpy(&indexes[i], range.First + i * range.Step, size);
  return indexes;
}

glm::mat4 Gltf::Transform::GetMatrix() const {
  auto matrix = glm::mat4_cast(Rotation);
  for (int i = 0; i < 3; ++i) matrix[i] *= Scale[i];
  matrix[3] = glm::vec4(Position, 1);
  return matrix;
}

Gltf::Transform Gltf::GetTransform(int number) const {
  auto& node = nodes.at(size_t(number));
  Transform transform;
  if (node.matrix.size() == 16) {
    glm::mat4 matrix(glm::make_mat4(node.matrix.data()));
    transform.Position = matrix[3];
    for (int i = 0; i < 3; ++i) {
      transform.Scale[i] = glm::length(glm::vec3(matrix[i]));
      matrix[i] /= transform.Scale[i];
    }
    transform.Rotation = glm::quat_cast(matrix);
    return transform;
  }
  auto copy = [](auto& to, const std::vector<double>& from) {
    if (!from.empty() && from.size() != size_t(to.length()))
      throw std::runtime_error("a node's position, rotation or scale has the wrong length");
    for (size_t i = 0; i < from.size(); ++i) to[int(i)] = float(from[i]);
  };
  copy(transform.Position, node.translation);
  copy(transform.Scale, node.scale);
  copy(transform.Rotation, node.rotation);  // x, y, z, w in both
  return transform;
}

glm::mat4 Gltf::Mirror(const glm::mat4& matrix) {
  auto mirrored = matrix;
  for (int column = 0; column < 4; ++column)
    for (int row = 0; row < 4; ++row)
      if ((column == 0) != (row == 0)) mirrored[column][row] *= -1;
  return mirrored;
}

}  // namespace Kas
