#pragma once

#include <memory>

#include "engine/graphics/MeshData.h"
#include "engine/scene/Type.h"

namespace Kas {

/// A shape on the GPU. To draw one that changes, fill its lists and call Changed. One from a file is shared by all who
/// name it and stays as it is: its lists leave main memory when it is first drawn.
class Mesh : public MeshData {
 public:
  Mesh() = default;
  explicit Mesh(MeshData data);  // for good
  Mesh(const Mesh&) = delete;
  ~Mesh();

  /// meshes/NAME.mesh, or one of the bundle that is being read.
  static std::shared_ptr<Mesh> Get(std::string_view name);

  void Changed() { isUploaded_ = hasBounds_ = false; }
  const Kas::Bounds& GetBounds() const;
  const std::vector<Kas::Bounds>& GetBoneBounds() const { return boneBounds_; }

  size_t GetPartCount() const { return Parts.empty() ? 1 : Parts.size(); }
  void Draw(size_t part = 0);
  /// The lists, wherever they are by now: for making another mesh out of them.
  MeshData Copy() const;

 private:
  void Upload();
  bool isFixed_ = false, isUploaded_ = false;
  std::vector<Kas::Bounds> boneBounds_;
  mutable Kas::Bounds bounds_;
  mutable bool hasBounds_ = false;
  size_t size_ = 0, firstIndex_ = 0, indexCount_ = 0;  // on the GPU, where it lies as in a file
  unsigned array_ = 0, buffer_ = 0;
};

/// Templates name the file.
const Type& TypeOf(const std::shared_ptr<Mesh>*);

}  // namespace Kas
