#include "engine/graphics/Mesh.h"

#include <GLES3/gl3.h>

#include <cstring>
#include <glm/geometric.hpp>
#include <glm/vec3.hpp>

namespace Kas {

Mesh::~Mesh() {
  if (!array_) return;
  glDeleteVertexArrays(1, &array_);
  glDeleteBuffers(2, buffers_);
}

void Mesh::MakeNormals() {
  std::vector<glm::vec3> sums(Positions.size());
  auto at = [&](size_t i) {
    return glm::vec3(Positions[Indexes[i]].X, Positions[Indexes[i]].Y, Positions[Indexes[i]].Z);
  };
  for (size_t i = 0; i + 2 < Indexes.size(); i += 3) {
    auto normal = glm::cross(at(i + 1) - at(i), at(i + 2) - at(i));  // longer for larger triangles
    for (size_t corner = 0; corner < 3; ++corner) sums[Indexes[i + corner]] += normal;
  }
  Normals.clear();
  for (auto& sum : sums) {
    float length = glm::length(sum);
    auto normal = length > 0 ? sum / length : glm::vec3(0, 0, -1);
    Normals.push_back({normal.x, normal.y, normal.z});
  }
}

void Mesh::Upload() const {
  if (!array_) {
    glGenVertexArrays(1, &array_);
    glGenBuffers(2, buffers_);
  }
  glBindVertexArray(array_);
  glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
  std::vector<char> bytes;
  std::vector<std::pair<size_t, size_t>> places;  // offset and count of each list
  auto add = [&](const auto& list) {
    places.emplace_back(bytes.size(), list.size() == Positions.size() ? list.size() : 0);
    size_t size = places.back().second * sizeof(list[0]);
    bytes.resize(bytes.size() + size);
    if (size) std::memcpy(bytes.data() + places.back().first, list.data(), size);
  };
  add(Positions);
  add(Colors);
  add(Uvs);
  add(SecondUvs);
  add(Normals);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(bytes.size()), bytes.data(), GL_DYNAMIC_DRAW);
  constexpr struct {
    int Count;
    GLenum Type;
  } kinds[] = {{3, GL_FLOAT}, {4, GL_UNSIGNED_BYTE}, {2, GL_FLOAT}, {2, GL_FLOAT}, {3, GL_FLOAT}};
  for (unsigned i = 0; i < 5; ++i) {
    if (places[i].second) {
      glEnableVertexAttribArray(i);
      glVertexAttribPointer(i, kinds[i].Count, kinds[i].Type, i == 1, 0, reinterpret_cast<void*>(places[i].first));
    } else {
      glDisableVertexAttribArray(i);
    }
  }
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(Indexes.size() * 2), Indexes.data(), GL_DYNAMIC_DRAW);
  isUploaded_ = true;
}

void Mesh::Draw() const {
  if (Indexes.empty()) return;
  if (isUploaded_) glBindVertexArray(array_);
  else Upload();
  glVertexAttrib4f(1, 1, 1, 1, 1);  // for a mesh without colours
  glDrawElements(IsLines ? GL_LINES : GL_TRIANGLES, GLsizei(Indexes.size()), GL_UNSIGNED_SHORT, nullptr);
  glBindVertexArray(0);
}

}  // namespace Kas
