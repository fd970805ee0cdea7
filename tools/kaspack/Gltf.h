#pragma once

#include <tiny_gltf.h>

#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <span>

namespace Kas {

/// A model as modelling tools write it: right-handed. The program's x grows the other way.
struct Gltf : tinygltf::Model {
  explicit Gltf(std::string_view file);  // a binary file that includes all of its data

  /// The numbers of an accessor, one row after the other. Normalised integers are scaled to at most 1.
  struct Values {
    size_t Width = 0;
    std::vector<float> Numbers;
    size_t GetCount() const { return Width ? Numbers.size() / Width : 0; }
    std::span<const float> operator[](size_t row) const { return {&Numbers.at(row * Width), Width}; }
  };
  /// Throws if a row has fewer numbers than are needed.
  Values Read(int accessor, size_t minWidth = 1) const;
  std::vector<uint32_t> ReadIndexes(int accessor) const;

  struct Transform {
    glm::vec3 Position{0}, Scale{1};
    glm::quat Rotation{1, 0, 0, 0};
    glm::mat4 GetMatrix() const;
  };
  Transform GetTransform(int node) const;

  static glm::vec3 Mirror(glm::vec3 point) { return {-point.x, point.y, point.z}; }
  static glm::quat Mirror(glm::quat turn) { return {turn.w, turn.x, -turn.y, -turn.z}; }
  static glm::mat4 Mirror(const glm::mat4& matrix);
};

}  // namespace Kas
